#include "game/ui/screens/quests/activities/UIActivityShopItem.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/activities/ActivityShop.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/rules/Currency.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UIActivityShopItem, ItemName, AmountText, ItemIcon, MoneyItem, MoneyLabel, Button, GemPrice, Hint, SellOut)

void UIActivityShopItem::Init(const ActivityShopData& offer, int remaining, const Action& onConfirm) {
    ItemName->setText(offer.m_Item->ColorName());
    AmountText->setText(FillText("UI62001", {{"%amount", remaining}}));
    ItemIcon->SetItem(offer.m_Item, true, ItemSlotType::None, true);
    ShowPrice(offer.m_Price);

    Button->object().setActive(remaining > 0);
    Button->setUsable(offer.IsItemEnough());
    Button->onClick.set(onConfirm);
    Hint->setActive(remaining > 0 && offer.IsItemEnough());
    SellOut->setActive(remaining == 0);
}

void UIActivityShopItem::ShowPrice(const Dictionary<std::string, int>& price) {
    const std::string gems = concat(ItemIds::gem);
    const bool isInGems = price.size() == 1 && price.contains(gems);
    GemPrice->setActive(isInGems);
    MoneyLabel->setText(concat(price.valueOr(gems)));

    const List<std::string> parts = isInGems ? List<std::string>() : price.keys();
    for (int i = 0; i < MoneyItem.size(); ++i) {
        MoneyItem[i]->setActive(i < parts.size());
        if (i >= parts.size()) continue;
        const int owned = ThePlayer().GetItemAmountByID(parts[i]), asked = price.at(parts[i]);
        MoneyItem[i]->find("ItemSlot")->get<ItemSlot>()->SetItem(make<Item>(parts[i]), true, ItemSlotType::Info, true);
        const Ref<Label> label = MoneyItem[i]->find("Label")->get<Label>();
        label->setText(concat(owned, '/', asked));
        label->setColor(owned < asked ? Color::fromBytes(255, 148, 132) : Color::fromBytes(185, 242, 145));
    }
}
