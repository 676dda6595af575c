#pragma once
#include "game/data/table/GameTables.h"

/// What the client and the practice server must compute alike for the endless dungeon and the world boss.
namespace TrialRules {

/// The numbers go over the wire.
enum class Chest { normal, silver, gold };

/// What the quests of the kind `endlessDungeon` count, as their parameter.
enum EndlessCount { floorsEntered, resets, floorsCleared = 3, pointsScored, chestsOpened };

/// The setting that holds the gems for one such chest; empty for the free one.
constexpr std::string_view PriceSettingOf(Chest chest) {
    return chest == Chest::gold ? "EndlessGoldRewardCost" : chest == Chest::silver ? "EndlessSliverRewardCost" : "";
}

/// The floors up to and with `lastFloor` that hold chests in place of a fight.
inline List<int> RewardFloorsUpTo(GameTables& tables, int lastFloor) {
    List<int> floors = tables.mEndlessLevelTable.GetIDList();
    floors.removeIf(
        [&](int floor) { return floor > lastFloor || tables.mEndlessLevelTable.GetValue(floor, "LevelID", 0) != 0; });
    return floors;
}

inline int ScoreOf(GameTables& tables, const List<int>& rewardFloors) {
    int score = 0;
    for (const int floor : rewardFloors) score += tables.mEndlessLevelTable.GetValue(floor, "GainScore", 0);
    return score;
}

/// A boss comes back stronger the more often it has fallen. The first row that it has reached counts; 0 without one.
inline std::int64_t FullBossHP(GameTables& tables, int bossID, int defeatCount) {
    for (const TableRow& row : tables.mBossWorldBossSetting.GetDataList(bossID)) {
        const int defeatsSince = defeatCount - row.Get("Time", 0), defeatsPerStep = row.Get("HPAddPerTime", 0);
        if (defeatsSince < 0) continue;
        const std::int64_t steps = defeatsPerStep > 0 ? defeatsSince / defeatsPerStep : 0;
        return row.Get<std::int64_t>("HP", 0) + steps * row.Get<std::int64_t>("HPAdd", 0);
    }
    return 0;
}

} // namespace TrialRules
