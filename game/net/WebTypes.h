#pragma once
#include "game/foundation/Engine.h"

/// HTTP headers by name.
using HeaderMap = Dictionary<std::string, std::string>;

/// What a time-out or a lost network does to a request.
enum class ReconnectType {
    NoReconnect,     ///< nothing: no handler is called
    ReconnectWithUI, ///< the reconnect prompt, then it is sent again
    AutoReconnect,   ///< it is sent again without asking
    Logout,          ///< the reconnect prompt, then the player is logged out
};

namespace WebService {

enum class Option {
    None,
    Portal, ///< the request goes to the portal instead of the game server
    Unread, ///< nobody reads the reply, so a blank one is an answer too
};
using Options = List<Option>;

class CWebServiceResult;
using ResultHandler = Callback<void(const CWebServiceResult&)>;

/// The parameters of a request as JSON text. Give the text, a map, or the members in place: `{{"name", name}}`.
struct PostJson {
    PostJson() = default;
    PostJson(std::string json) : text(std::move(json)) {}
    PostJson(const char* json) : text(json) {}
    PostJson(const ValueMap& post) : text(toJson(post)) {}
    PostJson(std::initializer_list<ValueMap::Entry> post) : PostJson(ValueMap(post)) {}
    PostJson(const Dictionary<std::string, std::string>& post) : text(toJson(toValue(post))) {}

    std::string text = "{}";
};

} // namespace WebService
