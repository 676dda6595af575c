#pragma once
#include "game/data/TeamTypes.h"
#include "game/foundation/Engine.h"
#include "game/ui/screens/heroes/guide/GrowthRating.h"

class Hero;

/// A level's demands on each hero, in the order in which they are tested.
using LevelLimits = Dictionary<Game::LevelLimitType, int>;

/// What the formation screen decides without looking at a widget: who may fight, and in which order heroes are listed.
namespace TeamRules {

/// What the table "Level" demands there. Of two limits of one type, heroes need to meet the first.
LevelLimits LimitsOf(int levelID);
/// The heroes whom the level names, both when there are two.
List<int> HeroesNamedBy(int levelID);
/// Why the limits keep the hero out, in the player's words; empty when they don't.
std::string LimitObjection(Hero& hero, const LevelLimits& limits);
/// A sentence for each limit, for the player to read beforehand; empty for a level without any.
std::string DescribeLimits(const LevelLimits& limits);

/// The stronger hero first.
bool ComesFirst(Hero& hero, Hero& other);
/// The player's heroes of a main attribute, or for 0 all, in that order.
List<Ref<Hero>> OwnHeroes(int mainAttribute);

/// A respect in which the power-up guide finds heroes lagging.
struct Growth {
    eGoddnessType type;
    /// The text of a hero who has reached the target.
    const char* reachedKey;
};
/// None for a purpose that isn't about one.
const Growth* GrowthOf(TeamPurpose purpose);

/// The rest that a mode imposes on a hero who has fought there.
struct Rest {
    std::int64_t secondsLeft = 0, secondsInAll = 1;
};
Rest RestOf(int heroID, TeamPurpose purpose);
/// The hero has fallen on the expedition that the team is for.
bool HasFallen(int heroID, TeamPurpose purpose);
/// The hero holds a mine or a place, and the team is for another.
bool IsOnGuard(int heroID, TeamPurpose purpose);

inline bool IsExpedition(TeamPurpose purpose) {
    return purpose == TeamPurpose::Expedition || purpose == TeamPurpose::RaidsExpedition;
}
inline bool IsMining(TeamPurpose purpose) {
    return purpose == TeamPurpose::Runes || purpose == TeamPurpose::RunesWolrd;
}
inline bool IsWar(TeamPurpose purpose) {
    return purpose == TeamPurpose::NationalWars || purpose == TeamPurpose::NationalWarsForFight;
}

} // namespace TeamRules
