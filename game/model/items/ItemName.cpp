#include "game/model/items/ItemName.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/rules/ItemId.h"

ItemName::ItemName(std::string id) : ID(std::move(id)) {
    ItemId fields;
    fields.Read(ID);
    tableID = fields.tableID;
    const TableRow row = TheTables().mItemTable.Row(tableID);
    const bool ranksByTable = ID.size() >= ItemId::tableLength && ID.size() < ItemId::rankedLength;
    iRank = ranksByTable ? row.Get("Item_Rank", 1) : fields.rank;
    oriName = Translations::text(row.Get("Item_Name", ""));
}

std::string ItemName::GetRankColorString(int rank) {
    return rank >= 1 && rank <= 5 ? Item::GetRankColorString(rank) : "";
}
