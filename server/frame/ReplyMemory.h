#pragma once
#include "server/frame/Exchange.h"
#include "server/frame/Store.h"

namespace server {

/// The replies to each account's latest requests that changed something. A request that is sent again because its
/// reply was lost gets the same reply, and its work isn't done twice. One that is older than the replies is refused.
class ReplyMemory {
public:
    struct Request {
        std::int64_t accountId = 0; ///< 0 before the login
        std::string id;             ///< the action with the request's id
        Value params;
    };

    explicit ReplyMemory(Store& store) : store(store) {}

    std::optional<Outgoing> find(const Request& request) const;
    /// Becomes a part of the changes that the store commits next.
    void save(const Request& request, const Outgoing& reply);
    /// For a reply that holds a secret. Anyone can repeat a login's id, so only the same parameters get it again.
    void keepUntilRestart(const Request& request, const Outgoing& reply);

private:
    Store& store;
    Dictionary<std::int64_t, Dictionary<std::string, Outgoing>> unsaved;
};

} // namespace server
