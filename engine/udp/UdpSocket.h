#pragma once
#include "engine/core/Result.h"

#include <cstdint>
#include <string_view>

namespace engine {

/// An IPv4 address with a port.
struct Endpoint {
    static constexpr std::uint32_t anyAddress = 0, loopbackAddress = 0x7f000001;

    /// Nothing unless the address is four numbers with dots, and the port is from 1 to 65535.
    static std::optional<Endpoint> parse(std::string_view address, int port);
    static Endpoint loopback(int port) { return {loopbackAddress, port}; }
    /// Of the interface by which this device reaches others; without one, the loopback address.
    static std::uint32_t ownAddress();

    std::string addressText() const;
    /// "127.0.0.1:25000".
    std::string text() const;
    /// Not of the loopback, a private or a link-local range.
    bool isPublic() const;
    friend bool operator==(const Endpoint&, const Endpoint&) = default;

    std::uint32_t address = anyAddress;
    int port = 0;
};

struct Datagram {
    Endpoint source;
    std::string bytes;
};

/// A UDP socket, closed with the object. This layer needs only the core, so the practice server has it too.
class UdpSocket {
public:
    /// With port 0 the system chooses one.
    static Result<UdpSocket> open(Endpoint local);

    UdpSocket(UdpSocket&& other) noexcept;
    UdpSocket& operator=(UdpSocket&& other) noexcept;
    ~UdpSocket();

    int port() const;
    /// What can't be sent is lost, as any datagram may be.
    void send(Endpoint receiver, std::string_view bytes) const;
    /// The next that has arrived, or arrives within that time.
    std::optional<Datagram> receive(int waitMilliseconds = 0) const;

private:
    friend struct Endpoint;
    explicit UdpSocket(int descriptor) : descriptor(descriptor) {}

    Endpoint local() const;

    int descriptor;
};

} // namespace engine
