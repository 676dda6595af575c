#include "game/battle/characters/actors/IController.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/session/Scene3D.h"
#include "game/battle/session/rules/ARAM.h"

namespace FightingBehavior {

bool ARAM::TowerLose(CampType camp) const {
    return (camp == CampType::PcCamp && pcTowerIndex > enemyTowerIndex) ||
           (camp == CampType::EnemyCamp && enemyTowerIndex > pcTowerIndex);
}

void ARAM::GetDefPos(CampType camp, Vec3& position) {
    const ICtrlManager& actors = *Scene3D::Scene3DInstance()->iCtrlManager;
    const auto isExposed = [camp](const Ref<IController>& actor) {
        return actor->Camp() == camp && actor->CanInterAct();
    };
    const Ref<IController>* building = actors.CanBeAttackTrap().findIf(isExposed);
    if (!building) building = actors.DObjects().findIf(isExposed);
    if (building) position = (*building)->Position();
}

} // namespace FightingBehavior
