#include "game/ui/screens/pvp/arena/UIPVPExplain.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(PVPRewardItem, Amount)
DESCRIBE(UIPVPExplain, historyRanklb, nowRanklb, cugrid)

void PVPRewardItem::Init(const Ref<Item>& item) {
    const Ref<ItemSlot> slot = ItemSlot::Create(&object());
    slot->object().setLocalScale({0.5f, 0.5f, 1});
    slot->SetItem(item, false, ItemSlotType::Info);
    if (item->Type == ItemType::None) slot->Itemgrade->object().setActive(false);
    Amount->setText(concat("x [FFFF00]", item->Amount, "[-]"));
}

void UIPVPExplain::Init(List<Ref<Item>> rewards) {
    sortStably(rewards, [](const Ref<Item>& a, const Ref<Item>& b) { return a->Type < b->Type; });
    for (const Ref<Item>& item : rewards)
        instantiate("UILocal/Prefabs/PVP/PVPRewardItem", &cugrid->object())->get<PVPRewardItem>()->Init(item);
    cugrid->arrange();
}
