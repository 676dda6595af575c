#pragma once
#include "game/battle/session/rules/Manager.h"

namespace FightingBehavior {

/// The rules of the fight in three duels.
// Unfinished: all but what the battle tells them; no battle has these rules yet.
class PVP2 : public Manager {
public:
    void OnPCDead(const Ref<PCController>& /*hero*/) {}
};

} // namespace FightingBehavior
