#pragma once
#include "game/battle/contents/traps/TrapController.h"

/// How a trap or a tower behaves.
struct TrapSettings {
    /// A tower's place in its camp's order of defence, and its lane.
    int canBeAttackIndex = 0, roadNumber = 0;
    bool canBeAttack = false;
    /// Its row of the object table.
    int monsterID = 0;
    CampType camp = CampType::None;
    TrapController::EAttackMode eAttackMode = TrapController::EAttackMode::None;
    /// The seconds before an automatic trap's first attack, and between its attacks.
    float delayTime = 0, perTime = 0;
    /// The most attacks of a triggered trap; 0 for no limit.
    int atkCount = 0;
};
