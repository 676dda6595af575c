#pragma once
#include "game/battle/contents/traps/TrapController.h"

class DungeonTrap;

/// Marks a template as a trap, and says how it behaves unless its room says otherwise. `DungeonTrap` explains the
/// fields.
class TrapInterface : public Component {
public:
    /// Takes over all of the room's settings, and destroys them.
    void SetData(const Ref<DungeonTrap>& placement);

    int canBeAttackIndex = 0, roadNumber = 0;
    bool canBeAttack = false;
    int monsterID = 0;
    CampType camp = CampType::None;
    TrapController::EAttackMode eAttackMode = TrapController::EAttackMode::None;
    float delayTime = 0, perTime = 0;
    int atkCount = 0;

private:
    static const Type description;
};
