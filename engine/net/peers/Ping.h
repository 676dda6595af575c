#pragma once
#include "engine/scene/Scene.h"
#include "engine/udp/UdpSocket.h"

namespace engine {

/// Measures the way to the host of a session and back, once. The answer is noticed when it is asked for, so ask in
/// every frame.
class Ping : public Object {
public:
    /// Without a host it never finishes.
    explicit Ping(std::optional<Endpoint> host);

    /// Nothing until the answer has come.
    std::optional<int> milliseconds();

private:
    std::optional<UdpSocket> socket;
    double sendTime = Clocks::real();
    std::optional<int> measured;
};

} // namespace engine
