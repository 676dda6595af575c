#include "game/ui/framework/rewards/RewardItem.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(RewardItem, Big_Name, Small_Name, item_Father, ("private"), itemslot)
DESCRIBE(RewardItemPrefab, amount_Text, Item_Father)

void RewardItem::init(const Ref<Item>& item) {
    constexpr int longName = 6;
    if (!itemslot) itemslot = ItemSlot::Create(item_Father);
    itemslot->SetItem(item, true, ItemSlotType::None, true);
    itemslot->ItemAmount->setText(concat("x [FFFF00]", item->Amount, "[-]"));

    const bool isLong = Translations::language() != "en-US" && unitCount(item->Name) >= longName;
    Big_Name->object().setActive(isLong);
    Small_Name->object().setActive(!isLong);
    (isLong ? Big_Name : Small_Name)->setText(item->ColorName());
}

void RewardItemPrefab::SettingUI(const Ref<Item>& item, int type) {
    Item_Father->destroyChildren();
    const Ref<ItemSlot> cell = ItemSlot::Create(Item_Father);
    cell->object().setLocalScale(Vec3::one * 0.5f);
    cell->SetItem(item, false, ItemSlotType::Info);
    cell->Itemgrade->object().setActive(type != 0);
    amount_Text->setText(concat(type != 0 ? "x" : "", item->Amount));
}
