#include "game/ui/screens/relic/notes/UIRelicApproach.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/heroes/sources/UIHeroApproach.h"

DESCRIBE(UIRelicApproach, approach, itemslot, itemNamelb)

void UIRelicApproach::Init(const Ref<Item>& item) {
    approach->Init(item, {this, &CUIWindow::Hide});
    itemslot->SetItem(item, false, ItemSlotType::Info);
    itemNamelb->setText(item->Name);
}
