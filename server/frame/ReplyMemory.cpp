#include "server/frame/ReplyMemory.h"

namespace server {

namespace {

constexpr int repliesPerAccount = 128;

template<class V> void addDroppingOldest(Dictionary<std::string, V>& replies, const std::string& key, V reply) {
    if (replies.size() >= repliesPerAccount) replies.erase(std::string(replies.begin()->key));
    replies[key] = std::move(reply);
}

std::string repliesDocumentOf(const ReplyMemory::Request& request) { return concat("replies/", request.accountId); }

std::string idWithParams(const ReplyMemory::Request& request) {
    return concat(request.id, ' ', toJson(request.params));
}

} // namespace

std::optional<Outgoing> ReplyMemory::find(const Request& request) const {
    if (const auto* secrets = unsaved.find(request.accountId))
        if (const Outgoing* reply = secrets->find(idWithParams(request))) return *reply;
    const Value& body = store.read(repliesDocumentOf(request))[request.id];
    return body.isText() ? std::optional(Outgoing{.body = body.text()}) : std::nullopt;
}

void ReplyMemory::save(const Request& request, const Outgoing& reply) {
    addDroppingOldest(store.open(repliesDocumentOf(request)).entries(), request.id, Value(reply.body));
}

void ReplyMemory::keepUntilRestart(const Request& request, const Outgoing& reply) {
    addDroppingOldest(unsaved[request.accountId], idWithParams(request), reply);
}

} // namespace server
