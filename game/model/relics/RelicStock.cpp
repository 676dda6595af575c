#include "game/model/relics/RelicStock.h"

#include "game/data/CommonData.h"
#include "game/foundation/containers/Algorithms.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/relics/RelicRecord.h"

List<Ref<Item>> RelicStock::Stacks() {
    List<Ref<Item>> stacks = The<PlayerBag>().GetItemLists();
    stacks.removeIf([](const Ref<Item>& stack) { return stack->Type != ItemType::Relic || stack->Amount < 1; });
    Algorithms::SortList::Sort(stacks,
                               [](const Ref<Item>& stack) { return std::pair(-stack->iRank, stack->iNewEquipType); });
    return stacks;
}

bool RelicStock::WouldImprove(const Item& relicItem) {
    const Ref<Relic> equipped = ThePlayer().relicRecord->record.valueOr(relicItem.iNewEquipType);
    return !equipped || TheTables().mItemTable.GetValue(equipped->itemID, "Item_Rank", 0) < relicItem.iRank;
}

Dictionary<int, int> RelicStock::Improvements() {
    Dictionary<int, int> best;
    for (const Ref<Item>& stack : Stacks())
        if (WouldImprove(*stack)) best.tryAdd(stack->iNewEquipType, stack->tableID);
    return best;
}
