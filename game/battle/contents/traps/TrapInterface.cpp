#include "game/battle/contents/traps/TrapInterface.h"

#include "game/battle/dungeon/placements/DungeonTrap.h"

DESCRIBE_ENUM(TrapController::EAttackMode, None, Auto, Trigger)
DESCRIBE(TrapInterface, canBeAttackIndex, roadNumber, canBeAttack, monsterID, camp, eAttackMode, delayTime, perTime,
         atkCount)

void TrapInterface::SetData(const Ref<DungeonTrap>& placement) {
    canBeAttackIndex = placement->canBeAttackIndex;
    roadNumber = placement->roadNumber;
    canBeAttack = placement->canBeAttack;
    monsterID = placement->monsterID;
    camp = placement->camp;
    eAttackMode = placement->eAttackMode;
    delayTime = placement->delayTime;
    perTime = placement->perTime;
    atkCount = placement->atkCount;
    placement->destroy();
}
