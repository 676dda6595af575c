#pragma once
#include "engine/core/Core.h"

namespace engine {

/// Gives an order to the practice server at `address` and answers what it has to say; docs/server.md lists the orders.
/// "offline" and "online" stay here: they take the device off the network and bring it back.
Result<std::string> orderServer(const std::string& address, std::string_view order);

/// Stops the clock of the practice server at `address`, and moves it with this game's from then on: with "--fast" a
/// minute of play takes a second of the machine's time, and an account would grow on one side only.
class ServerPace {
public:
    explicit ServerPace(std::string address);
    /// To be called in every frame.
    void keep();

private:
    const std::string address;
    std::int64_t second;
};

} // namespace engine
