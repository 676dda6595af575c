#pragma once
#include "engine/core/Result.h"

#include <memory>

namespace server {

class Dispatcher;

/// Speaks HTTP on 127.0.0.1, a thread for each connection, and lets the mishaps happen that belong on the wire.
/// "POST /order" carries an order as its body; everything else is a request.
class Listener {
public:
    Listener();
    ~Listener();

    /// Answers the port; 0 takes any that is free.
    engine::Result<int> bind(int port);
    /// Serves on other threads until the process ends.
    void start(Dispatcher& dispatcher);

private:
    class HttpServer;

    std::unique_ptr<HttpServer> http;
};

} // namespace server
