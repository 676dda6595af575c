#include "server/frame/ReplyMemory.h"

#include "server/Ledger.h"

namespace server {

namespace {

/// A client may keep a request for hours, behind its reconnect prompt, while others go on in the background.
constexpr int repliesPerAccount = 128, idsPerAccount = 4096;

/// For a request whose work was done so long ago that its reply is gone.
Outgoing forgottenReply() { return {.body = toJson(ValueMap{{"error_id", notAllowed}})}; }

template<class V>
void addDroppingOldest(Dictionary<std::string, V>& entries, const std::string& key, V added, int most) {
    if (entries.size() >= most) entries.erase(std::string(entries.begin()->key));
    entries[key] = std::move(added);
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
    if (body.isNone()) return std::nullopt;
    return body.isText() ? Outgoing{.body = body.text()} : forgottenReply();
}

void ReplyMemory::save(const Request& request, const Outgoing& reply) {
    ValueMap& kept = store.open(repliesDocumentOf(request)).entries();
    addDroppingOldest(kept, request.id, Value(reply.body), idsPerAccount);
    if (kept.size() > repliesPerAccount) (kept.end() - repliesPerAccount - 1)->value = false;
}

void ReplyMemory::keepUntilRestart(const Request& request, const Outgoing& reply) {
    addDroppingOldest(unsaved[request.accountId], idWithParams(request), reply, repliesPerAccount);
}

} // namespace server
