#pragma once
#include "server/frame/Exchange.h"
#include "server/frame/ServerState.h"

namespace server {

/// A file of the server's folders. Area files that aren't there are made up to lead to this server.
Outgoing download(const ServerState& state, const std::string& path);

} // namespace server
