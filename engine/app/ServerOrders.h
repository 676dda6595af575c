#pragma once
#include "engine/core/Core.h"

namespace engine {

/// Gives an order to the practice server at `address` and answers what it has to say; docs/server.md lists the orders.
/// "offline" and "online" stay here: they take the device off the network and bring it back.
Result<std::string> orderServer(const std::string& address, std::string_view order);

} // namespace engine
