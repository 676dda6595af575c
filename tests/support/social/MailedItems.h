#pragma once
#include "game/net/CJsonValue.h"

/// What the mails in a ledger carry, by item id.
inline Dictionary<std::string, int> mailedItems(const Value& ledger) {
    Dictionary<std::string, int> items;
    for (const CJsonValue& mail : CJsonValue::CreateFromObject(ledger).Entries("mail"))
        for (const CJsonValue& item : mail.Entries("itemList"))
            items[item.Get("AttachmentID", "")] += item.Get<int>("Amount");
    return items;
}
