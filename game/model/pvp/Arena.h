#pragma once
#include "game/foundation/Completion.h"

class CJsonValue;
class Hero;

/// A player whom the arena offers to fight, as far as the screens show them.
struct ArenaOpponent {
    ArenaOpponent() = default;
    explicit ArenaOpponent(const CJsonValue& entry);

    int opponentID = 0; ///< negative for a bot
    std::string name, iconName, guildName;
    std::string rank; ///< the player's level
    std::string pvpRank, winCount;
    List<Ref<Hero>> team;
    int power = 0;
};

/// The arena's daily counters, and what can be bought there. The fights themselves are `BattleInfo`'s.
namespace Arena {

inline constexpr int levelID = 90013;

int FightsLeft();
/// The gems for today's next purchase.
int FightsCost();
int CooldownCost();

/// A new set of fights, which also ends the cool-down.
void BuyFights(const Completion& done);
void BuyOffCooldown(const Completion& done);

} // namespace Arena
