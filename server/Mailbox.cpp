#include "server/Mailbox.h"

#include "server/Tables.h"

namespace server {

namespace {

List<void (*)(Call&)>& dueMails() {
    static List<void (*)(Call&)> mails;
    return mails;
}

std::string plainOrJson(const Value& text) { return text.isMap() ? toJson(text) : text.text(); }

} // namespace

Letter Letter::fromSample(const Value& sample) {
    return {.title = plainOrJson(sample["title"]),
            .text = plainOrJson(sample["context"]),
            .sender = plainOrJson(sample["senderID"]),
            .icon = sample["iconName"].text(),
            .items = sample["items"].isMap() ? sample["items"].map() : ValueMap(),
            .days = static_cast<int>(sample["days"].toInteger().value_or(0))};
}

Letter Letter::fromSample(const Value& sample, ValueMap items, std::optional<int> rank) {
    Letter letter = fromSample(sample);
    letter.items = std::move(items);
    if (rank) letter.text = replaceAll(letter.text, "%rank", concat(*rank));
    return letter;
}

int sendMail(const Call& call, const Sheet& ledger, const Letter& letter) {
    ValueList attachments;
    for (const auto& [id, amount] : letter.items)
        attachments.add(ValueMap{{"AttachmentID", id}, {"Amount", amount.text()}});

    // The client counts a begun day as a whole one, and its clock may be a little behind.
    constexpr int clockMarginSeconds = 60;
    const int index = ledger.add("lastMailIndex", 1);
    ledger.section("mail")[concat(index)] = ValueMap{
        {"mailIndex", index},
        {"title", letter.title},
        {"context", letter.text},
        {"senderID", letter.sender},
        {"iconName", letter.icon},
        {"timeSend", call.now()},
        {"timeRead", 0},
        {"timeDelete", 0},
        {"endTime", letter.days > 0 ? call.now() + letter.days * secondsPerDay - clockMarginSeconds : 0},
        {"receiverID", 0},
        {"systemID", 0},
        {"attachmentID", 0},
        {"itemList", attachments},
        {"isAttachmentGot", attachments.empty()},
    };
    return index;
}

void sendWelcomeMail(const Call& call) {
    for (const Value& sample : samples()["welcomeMail"].list())
        sendMail(call, call.ledger(), Letter::fromSample(sample));
}

DueMail::DueMail(void (*send)(Call&)) { dueMails().add(send); }

void sendDueMail(Call& call) {
    for (const auto send : dueMails()) send(call);
}

} // namespace server
