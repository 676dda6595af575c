#pragma once
#include "game/battle/session/rules/Manager.h"

namespace FightingBehavior {

/// The rules of the fight between formations, whose heroes come in one after the other.
// Unfinished: nobody comes in after the first; no battle has these rules yet.
class PVP3 : public Manager {
public:
    /// Whether the hero in that slot has come in.
    bool CanChangePC(int teamIndex) const { return teamIndex == 0; }
    void StartPopPC() {}
};

} // namespace FightingBehavior
