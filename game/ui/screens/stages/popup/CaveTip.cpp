#include "game/ui/screens/stages/popup/CaveTip.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(CaveTip, activityName, activityTime, itemgrid)

void CaveTip::Init(const Dictionary<int, Ref<Item>>& itemlist) {
    for (const auto& [key, item] : itemlist) {
        const Ref<ItemSlot> slot = ItemSlot::Create(&itemgrid->object());
        slot->SetItem(item, false, ItemSlotType::Info);
        slot->object().get<TouchArea>()->setEnabled(false);
    }
    itemgrid->arrange();
}
