#pragma once
#include "engine/core/Core.h"

/// What it takes to hire a hero whom a member of the guild has lent.
namespace Mercenaries {

/// A member's heroes can be hired once a day for each kind of battle. The kinds count from 0.
inline constexpr int kindCount = 7;

/// By the number of a `Game::BattleType`: the lanes, their story, the guild's instances, caves and the expedition each
/// have a kind of their own, and all other battles share kind 0.
inline int KindOf(int battleType) { return engine::List{90021, 60, 50, 20, 40}.indexOf(battleType) + 1; }

/// In coins. `rate` is the text of the setting "MercenaryBeUseRatePower"; a float would be off by one now and then.
inline int Fee(int power, std::string_view rate) {
    return std::max(0, engine::truncateToInt(power * engine::parseNumber(rate).value_or(0)));
}

} // namespace Mercenaries
