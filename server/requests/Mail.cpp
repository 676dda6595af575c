#include "server/Ledger.h"
#include "server/Mailbox.h"
#include "server/Routes.h"
#include "server/Tables.h"

namespace server::mail {

namespace {

constexpr int unknownGiftCode = 1030;
constexpr int usedGiftCode = 1031;

/// The mails by index, without those that have expired.
Sheet mailbox(Call& call) {
    const Sheet mails = partOf(call, "mail");
    for (const std::string& index : mails.entries().keys()) {
        const std::int64_t endTime = mails.section(index).number("endTime");
        if (endTime != 0 && endTime < call.now()) mails.erase(index);
    }
    return mails;
}

Sheet mailAt(const Sheet& mails, std::string_view index) {
    if (!mails.has(index)) refuseWithMessage("MailGone");
    return mails.section(index);
}

/// Credits the attachments and drops their mails. Answers the amounts by item id.
Value takeAttachments(Call& call, const ValueList& indexes) {
    const Sheet mails = mailbox(call), taken{ValueMap()};
    for (const Value& index : indexes) {
        const ValueList attachments = mailAt(mails, index.text()).list("itemList");
        if (attachments.empty()) refuse(notAllowed);
        for (const Value& item : attachments) taken.add(item["AttachmentID"].text(), item["Amount"].integer());
        mails.erase(index.text());
    }
    const std::int64_t staminaBefore = resourceOf(call, Resource::stamina).amount;
    giveAll(call, taken.entries());
    // The reply has no other place for the stamina that a level-up brings.
    const std::int64_t staminaGained = resourceOf(call, Resource::stamina).amount - staminaBefore;
    if (staminaGained > 0) taken[concat(ItemIds::stamina)] = staminaGained;
    return taken.value();
}

Value inbox(Call& call) {
    sendDueMail(call);
    return ValueMap{{"inbox", mailbox(call).entries().values()}};
}

Value read(Call& call) {
    mailAt(mailbox(call), call.text("index"))["timeRead"] = call.now();
    return ValueMap();
}

Value attach(Call& call) { return takeAttachments(call, {call.text("index")}); }

Value attachAll(Call& call) { return takeAttachments(call, call.json("ids").list()); }

Value redeemGiftCode(Call& call) {
    const std::string code = toUpper(trim(call.text("promocode")));
    const Value& gift = samples()["giftCodes"][code];
    if (gift.isNone()) refuse(unknownGiftCode);
    if (partOf(call, "giftCodes").add(code, 1) > 1) refuse(usedGiftCode);
    sendMail(call, call.ledger(), Letter::fromSample(gift));
    return ValueMap();
}

/// The items are "ID:AMOUNT,ID:AMOUNT", or "-" for none.
Value orderMail(Call& call) {
    Letter letter{.title = call.text("title"), .text = call.text("title"), .sender = "Practice"};
    if (call.text("items") != "-")
        for (const std::string& item : split(call.text("items"), ",")) {
            const List<std::string> idAndAmount = split(item, ":");
            letter.items[idAndAmount[0]] = valueAs<int>(idAndAmount[1]);
        }
    return sendMail(call, call.ledger(), letter);
}

const Routes routes{
    {"mail/inbox", inbox},
    {"mail/read", read},
    {"mail/attach", attach},
    {"mail/attachall", attachAll},
    {"promo/PromoCode", redeemGiftCode, Service::portal},
};
const Orders orders{{"mail items title", orderMail}};

} // namespace

} // namespace server::mail
