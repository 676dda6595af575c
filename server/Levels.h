#pragma once
#include "game/data/table/TableRow.h"
#include "server/Call.h"

// What battles and sweeps have in common: whether a level may be played, what it drops, and how a clear is counted.
//
// A handler checks first, then takes the stamina, and counts and pays at the end; `Battles.cpp` and `Sweeps.cpp` are
// the two that do. Nothing here pays or takes by itself. Modes with rules of their own, such as the expedition, keep
// their progress in their own part of the ledger, and use the drops alone.
namespace server {

/// The column "Type" of the table "LevelGroup".
enum StageType {
    storyStage = 10,
    eliteStage = 11,
    caveStage = 20,
    bondStage = 30,
    expeditionStage = 40,
    guildStage = 50,
    laneStoryStage = 60,
    endlessStage = 80,
    festivalStage = 90
};

inline constexpr int levelsPerStage = 100;

int stageTypeOf(int levelId);
bool hasCleared(Call& call, int levelId);
/// Refuses unless the level is open, and has that many of today's plays left.
void checkPlays(Call& call, int levelId, int plays = 1);
/// More are sold once today's have been used up. Whoever asks earlier has still seen yesterday's.
void checkPlayedOut(Call& call, int levelId);
/// Adds to the level's record and today's plays, and tells the quests. Answers the record.
Sheet countClears(Call& call, int levelId, int clears = 1);
/// The sum of one of today's counters, such as "DailyClear", over the levels of a stage.
int countedToday(Call& call, int stageId, std::string_view counter);

/// The level's column "Coins", with the bonus of the running activities.
int coinsOfLevel(Call& call, int levelId);
/// A list of {itemID, Amount}, with the ids that drops have in a battle.
ValueList drawDrops(int dropId);
/// A single one of them, by their chances; none from an empty set.
ValueList drawOneDrop(int dropId);
/// What a battle's monsters and boss would drop, with the level's coins, as amounts by the ids of the bag.
ValueMap drawSweptLoot(Call& call, int levelId);
inline constexpr std::string_view goldDrop = "100";
std::string bagIdOf(const std::string& dropId);

/// The reply with "stamina" and "staminatimer" added.
ValueMap withStamina(Call& call, ValueMap reply);

} // namespace server
