#pragma once
#include "engine/core/Core.h"

namespace engine {

/// An absolute URL, taken apart. Nothing in it is unescaped.
struct WebAddress {
    static Result<WebAddress> parse(const std::string& url);

    /// The host, followed by ":" and the port unless that is the scheme's usual one.
    std::string authority() const;
    bool isThisMachine() const;
    bool isOnTheWeb() const { return scheme == "http" || scheme == "https"; }

    std::string scheme; ///< in lower case, as the host is
    std::string host;
    int port = 0; ///< 0 for the scheme's usual one
    std::string path;
    std::string query; ///< without the "?"
};

/// As forms escape their values: a space becomes "+", reserved and non-ASCII bytes "%" and two hexadecimal digits.
std::string escapeFormValue(std::string_view text);
std::string unescapeFormValue(std::string_view text);

/// The Unix seconds of a date such as "Sun, 06 Nov 1994 08:49:37 GMT".
std::optional<std::int64_t> parseHttpDate(const std::string& text);

} // namespace engine
