#include "game/ui/screens/shops/lottery/UIShopLowPowerItem.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UIShopLowPowerItem, m_SelectLight, m_ItemSlot, Lb_Get)

void UIShopLowPowerItem::setItem(const Ref<Item>& prize) {
    const bool isEquipment = prize->Type == ItemType::Equip || prize->Type == ItemType::NewEquip;
    m_ItemSlot->SetItem(prize, isEquipment, isEquipment ? ItemSlotType::Info : ItemSlotType::None, !isEquipment);
    const bool isDrawn = prize->Amount == 0;
    m_ItemSlot->Gray(isDrawn);
    m_ItemSlot->ItemIcon->setAlpha(isDrawn ? 0.35f : 1);
    Lb_Get->object().setActive(isDrawn);
    if (isDrawn) SetItemSoldOut();
}

void UIShopLowPowerItem::SetItemSoldOut() {
    m_ItemSlot->Itemgrade->setSprite("iconframe_1_1");
    m_ItemSlot->IsChip->object().setActive(false);
}
