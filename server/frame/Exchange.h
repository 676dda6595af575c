#pragma once
#include "server/frame/Mishaps.h"

namespace server {

// These pass between the connections' threads and the lock, so they hold plain data and no `Value`.

/// An HTTP request.
struct Incoming {
    std::string method;
    std::string path;                            ///< without the leading "/"
    Dictionary<std::string, std::string> fields; ///< of the form or the query
    std::string token, version;
};

/// Its reply.
struct Outgoing {
    int status = 200;
    std::string body;
    std::string contentType = "application/json";
    std::string token; ///< a new one, if any
    std::int64_t unixSeconds = 0;
    Mishap mishap;    ///< what is to happen on the way
    int releases = 0; ///< `Mishaps::releases` when the request came
};

} // namespace server
