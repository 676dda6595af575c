#pragma once
#include "server/frame/Exchange.h"
#include "server/frame/Store.h"

namespace server {

/// The replies to the latest requests that changed something, by request id. A request that is sent again because its
/// reply was lost gets the same reply, and its work isn't done twice.
class ReplyMemory {
public:
    explicit ReplyMemory(Store& store) : store(store) {}

    std::optional<Outgoing> find(const std::string& key) const;
    /// Becomes a part of the changes that the store commits next.
    void save(const std::string& key, const Outgoing& reply);
    /// For a reply that holds a secret.
    void keepUntilRestart(const std::string& key, const Outgoing& reply);

private:
    Store& store;
    Dictionary<std::string, Outgoing> unsaved;
};

} // namespace server
