#include "game/battle/characters/actors/IController.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/contents/objects/DObjectController.h"
#include "game/battle/contents/traps/TrapController.h"
#include "game/battle/hud/world/BarTypes.h"
#include "game/battle/session/Scene3D.h"
#include "game/battle/session/rules/ARAM.h"

namespace FightingBehavior {

namespace {

void Expose(auto& building, ARAM_Bar_Type bar) {
    building.SetCanInterAct(true);
    building.Add_ARAM_Type_Bar(bar);
    building.Update_ARAM_Type_MaxHp();
}

} // namespace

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

// A tower opens the next of its lane; the last of a lane opens the guards of the nexus, and these open it together.
void ARAM::OnTowerFallen(const TrapController& tower) {
    constexpr int guardIndex = 3;
    const bool isOurs = tower.Camp() == CampType::PcCamp;
    if (!isOurs && tower.Camp() != CampType::EnemyCamp) return;
    TriggerLessons(isOurs ? pcTowerIndex : enemyIDOffset + enemyTowerIndex, {});
    ++(isOurs ? pcTowerIndex : enemyTowerIndex);

    const int next = tower.canBeAttackIndex + 1;
    List<Ref<TrapController>> opening;
    for (const Ref<IController>& actor : main->iCtrlManager->CanBeAttackTrap()) {
        const Ref<TrapController> other = actor.as<TrapController>();
        if (other.get() == &tower || other->Camp() != tower.Camp() || other->IsDead()) continue;
        if (tower.canBeAttackIndex == guardIndex && other->canBeAttackIndex == guardIndex) return;
        if (other->canBeAttackIndex == next && (next >= guardIndex || other->AramRoadNumber == tower.AramRoadNumber))
            opening.add(other);
    }
    for (const Ref<TrapController>& each : opening) Expose(*each, ARAM_Bar_Type::TOWER);
    if (!opening.empty()) return;
    for (const Ref<IController>& nexus : main->iCtrlManager->DObjects())
        if (nexus->Camp() == tower.Camp()) Expose(*nexus.as<DObjectController>(), ARAM_Bar_Type::DOBJECT);
}

} // namespace FightingBehavior
