#pragma once
#include "game/foundation/Engine.h"

/// The template of the chest that a league's reward comes in, copper first; empty for a number without a league.
constexpr std::string_view LeagueChestPath(int league) {
    constexpr std::string_view paths[] = {"UILocal/SFX/sfx_copperrReward", "UILocal/SFX/sfx_sliverReward",
                                          "UILocal/SFX/sfx_glodReward", "UILocal/SFX/sfx_diamondReward"};
    return league >= 0 && league < std::ssize(paths) ? paths[league] : "";
}
