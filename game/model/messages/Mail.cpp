#include "game/model/messages/Mail.h"

#include "game/net/CJsonValue.h"

Mail::Mail(const CJsonValue& entry)
    : MailIndex(entry.Get<int>("mailIndex")), isRead(entry.Get<std::int64_t>("timeRead") != 0) {
    for (const CJsonValue& attachment : entry.Entries("itemList")) ItemList.add(CJsonValue::Texts(attachment.Root()));
}
