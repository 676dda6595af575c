#pragma once
#include "engine/core/Core.h"
#include "game/data/table/GameTables.h"

/// What the client and the server both work out about guilds.
namespace GuildRules {

/// The settings for the free respect, the one for coins and the one for gems.
inline constexpr const char* respectStamina[] = {"RespectFree", "RespectCoin", "RespectGem"};
inline constexpr const char* respectPrice[] = {"", "RespectCoinCost", "RespectGemCost"};

inline constexpr int shortestLendingSeconds = 30 * 60;
/// The best score of one battle in an instance.
inline constexpr int fullScore = 1000;

/// The coins that a lent hero has earned by being away.
inline int LendingPay(double seconds, int power, float ratePerMinute) {
    return engine::roundHalfToEven(seconds / 60 * power * ratePerMinute);
}

/// What an instance can drop for the guild: each is an item's table id with two digits of rank.
inline engine::List<std::string> DropsOf(GameTables& tables, int levelID) {
    engine::List<std::string> drops;
    for (const TableRow& row : tables.mTreasureListTable.GetDataList(levelID))
        if (const int itemID = row.Get("Drop_ItemID", 0); itemID > 0)
            drops.add(engine::concat(itemID, 0, row.Get("DropMaxQuality", 0)));
    return drops;
}

} // namespace GuildRules
