#include "game/model/items/SentItems.h"

#include "game/model/items/Item.h"
#include "game/net/CJsonValue.h"

List<Ref<Item>> SentItems::FromAttachments(const CJsonValue& list) {
    List<Ref<Item>> items;
    for (const CJsonValue& entry : list.Entries())
        if (entry.ContainsAll({"AttachmentID", "Amount"}))
            items.add(make<Item>(entry.Get<std::string>("AttachmentID"), entry.Get<int>("Amount")));
    return items;
}

List<Ref<Item>> SentItems::FromAmounts(const Value& amounts) {
    List<Ref<Item>> items;
    for (const auto& [id, amount] : CJsonValue::NamedIntegers(amounts)) items.add(make<Item>(id, amount));
    return items;
}
