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

void SentItems::AddUp(Dictionary<std::string, Ref<Item>>& sums, const List<Ref<Item>>& items) {
    for (const Ref<Item>& item : items) {
        Ref<Item>& sum = sums[item->ID];
        sum = make<Item>(item->ID, item->Amount + (sum ? sum->Amount : 0));
    }
}
