#include "game/model/messages/Mail.h"

#include "game/foundation/time/GUtTime.h"
#include "game/model/Feedback.h"
#include "game/model/items/Item.h"
#include "game/net/CJsonValue.h"

namespace {

/// False for a time that isn't set. One beyond the calendar reads as its last years.
bool ReadMailTime(const CJsonValue& entry, std::string_view member, DateTime& time) {
    constexpr std::int64_t year9000 = 221'845'392'000;
    const auto seconds = entry.Get<std::int64_t>(member);
    GLib::GUtTime::CTimeToLocalTime(std::min(seconds, year9000), time);
    return seconds != 0;
}

} // namespace

Mail::Mail(const CJsonValue& entry)
    : Context(Present::ServerText(entry.Get("context", ""))), IconName(entry.Get("iconName", "")),
      Title(Present::ServerText(entry.Get("title", ""))), SenderID(entry.Get("senderID", "")),
      ReceiverID(entry.Get<int>("receiverID")), SystemID(entry.Get<int>("systemID")),
      MailIndex(entry.Get<int>("mailIndex")), AttachmentID(entry.Get<int>("attachmentID")) {
    isRead = ReadMailTime(entry, "timeRead", ReadTime);
    isDelete = ReadMailTime(entry, "timeDelete", DeleteTime);
    hasEndTime = ReadMailTime(entry, "endTime", EndTime);
    ReadMailTime(entry, "timeSend", SendTime);

    for (const CJsonValue& attachment : entry.Entries("itemList")) ItemList.add(CJsonValue::Texts(attachment.Root()));
    isAttachmentGot = ItemList.empty() || entry.Get<bool>("isAttachmentGot");
}

bool Mail::IsComplete(const CJsonValue& entry) {
    for (const char* text : {"context", "iconName", "title", "senderID"})
        if (entry[text].isNone()) return false;
    const List<CJsonValue> attachments = entry.Entries("itemList");
    for (const CJsonValue& attachment : attachments)
        if (attachment["AttachmentID"].isNone() || attachment["Amount"].isNone()) return false;
    return entry.ContainsAll({"receiverID", "systemID", "mailIndex", "attachmentID", "timeSend", "timeRead",
                              "timeDelete", "endTime", "itemList"}) &&
           (attachments.empty() || entry.Contains("isAttachmentGot"));
}

List<Ref<Item>> Mail::Attachments() const {
    List<Ref<Item>> items;
    for (const auto& attachment : ItemList)
        items.add(make<Item>(attachment.valueOr("AttachmentID"),
                             truncateToInt(parseInteger(attachment.valueOr("Amount")).value_or(0))));
    return items;
}
