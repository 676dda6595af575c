#include "game/ui/framework/items/CurrencySlot.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(CurrencySlot, icon, value)

void CurrencySlot::Init(const Ref<Item>& item) {
    icon->destroyChildren();
    const Ref<ItemSlot> cell = ItemSlot::Create(icon);
    cell->object().setLocalScale({0.4f, 0.4f, 1});
    cell->SetItem(item, false, ItemSlotType::Info);
    cell->Itemgrade->object().setActive(false);
    value->setText(concat("x [FCE630]", item->Amount));
}
