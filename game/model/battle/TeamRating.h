#pragma once
#include "game/data/BattleType.h"
#include "game/data/table/GUtTable.h"

/// How a team compares with the power that a level advises. Whatever tells the player whether a team is strong enough
/// asks here, and so does the battle, whose enemies grow with a team's weakness.
namespace TeamRating {

/// The row for it: "Rate" is the enemies' strength in percent, "Color" that of the advised power.
TableContent Row(int levelID, Game::BattleType type, int advisedPower, int teamPower);

/// The enemies grow stronger against such a team.
bool IsTooWeak(int levelID, int teamPower);

} // namespace TeamRating
