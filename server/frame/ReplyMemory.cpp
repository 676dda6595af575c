#include "server/frame/ReplyMemory.h"

namespace server {

namespace {

constexpr int rememberedReplies = 128;

template<class V> void addDroppingOldest(Dictionary<std::string, V>& replies, const std::string& key, V reply) {
    if (replies.size() >= rememberedReplies) replies.erase(std::string(replies.begin()->key));
    replies[key] = std::move(reply);
}

} // namespace

std::optional<Outgoing> ReplyMemory::find(const std::string& key) const {
    if (const Outgoing* reply = unsaved.find(key)) return *reply;
    if (const Value& body = store.read("replies")[key]; body.isText()) return Outgoing{.body = body.text()};
    return std::nullopt;
}

void ReplyMemory::save(const std::string& key, const Outgoing& reply) {
    addDroppingOldest(store.open("replies").entries(), key, Value(reply.body));
}

void ReplyMemory::keepUntilRestart(const std::string& key, const Outgoing& reply) {
    addDroppingOldest(unsaved, key, reply);
}

} // namespace server
