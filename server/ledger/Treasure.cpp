#include "server/Treasure.h"

#include "game/data/DataTypes.h"
#include "game/rules/ItemId.h"
#include "server/Ledger.h"

namespace server {

int drawTreasurePlace(const List<TableRow>& treasures, Random& chance) {
    int totalWeight = 0;
    for (const TableRow& treasure : treasures) totalWeight += treasure.Get("DropWeight", 0);
    int lot = chance.range(0, totalWeight);
    for (int place = 0; place < treasures.size(); ++place)
        if ((lot -= treasures[place].Get("DropWeight", 0)) < 0) return place;
    throw Fault("A list of treasures has nothing to draw.");
}

std::string idWithRank(int tableId, int rank) {
    const bool isRanked = rank > 0 && itemRow(tableId).Get("Item_Type", ItemType::None) == ItemType::NewEquip;
    return isRanked ? ItemId{.tableID = tableId, .rank = rank}.ToText() : concat(tableId);
}

} // namespace server
