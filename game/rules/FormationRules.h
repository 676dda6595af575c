#pragma once
#include "game/data/table/GameTables.h"

/// The groups and the boxes of formation PvP, for the client and the practice server.
namespace FormationRules {

inline constexpr int formationCount = 3, heroesPerFormation = 3;

/// The name of the setting that holds the score which reaches a group. Groups count from 0, and that one has none.
inline std::string ThresholdSetting(int group) { return concat("FormationPVP", group, "TO", group + 1); }

/// The list in "TreasureList" from which the boxes that are won in a group are filled.
inline int TreasureOf(GameTables& tables, int group) {
    return tables.mFormationGiftData.GetValue(0, group, "Treasure", 0);
}

inline int UnlockSeconds(GameTables& tables, int kind) {
    return tables.mFormationGiftData.GetValue(kind, 1, "CDTime", 0);
}

/// What the quests of the type `formationPvP` count, by their parameter.
enum Counted { pointsMoved, pointsWon, chests, fights };

/// The values of a box's "IsOpen".
enum BoxState { locked, unlocking, opened };

/// The gems that open a box before its time: the settings "FormationGiftTime" and "FormationGiftCost".
struct BoxPrices {
    int secondsPerStep, gemsPerStep;

    /// Only whole steps count.
    int OfLocked(int unlockSeconds) const { return unlockSeconds / std::max(secondsPerStep, 1) * gemsPerStep; }
    /// A begun step counts.
    int OfUnlocking(int secondsLeft) const { return OfLocked(secondsLeft + secondsPerStep - 1); }
};

} // namespace FormationRules
