#include "game/ui/screens/inventory/popups/UIBlock_Item.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(UIBlock_Item, ItemSlot, ItemName)

void UIBlock_Item::SetItem(int tableID, int amount) { SetItem(make<Item>(tableID, amount)); }

void UIBlock_Item::SetItem(const Ref<Item>& item) {
    ItemSlot->SetItem(item);
    ItemName->setText(item->Name);
}

void UIBlock_Item::SetPartsShown(bool shown) {
    SetShown(ItemSlot, shown);
    SetShown(ItemName, shown);
}
