#pragma once
#include "game/data/table/TableRow.h"
#include "server/Sheet.h"

// Drawing from a list of the table "TreasureList".
namespace server {

/// The place of one of the rows, chosen by their "DropWeight". Raises a `Fault` when none has a weight.
int drawTreasurePlace(const List<TableRow>& treasures, Random& chance);
inline TableRow drawTreasure(const List<TableRow>& treasures) {
    return treasures[drawTreasurePlace(treasures, Random::shared())];
}

/// The id under which an item lies in the bag: equipment carries its rank in it.
std::string idWithRank(int tableId, int rank);
inline std::string idOfTreasure(const TableRow& treasure) {
    return idWithRank(treasure.Get("Drop_ItemID", 0), treasure.Get("DropMaxQuality", 0));
}

} // namespace server
