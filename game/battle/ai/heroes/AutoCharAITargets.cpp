#include "game/battle/ai/heroes/AutoCharAI.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/contents/chests/ChestController.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/tutorial/ZephTutorialState.h"
#include "game/battle/session/rules/ARAM.h"
#include "game/fx/cameras/SmoothFollow.h"

void AutoCharAI::GetTarget() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (battle->IsTutorial() && battle->TutorialState->WaitTaskWalk) return SetTarget(nullptr);
    SetTarget(DefaultTarget && !DefaultTarget->IsDead() ? DefaultTarget : NearestEnemy());
    if (HasTeamSlot()) ChooseObject();
}

Ref<IController> AutoCharAI::NearestEnemy() const {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const CampType camp = m_CharControl->Camp();
    const ActorList* opponents = battle->iCtrlManager->GetGroupByCamp(camp, false);
    if (!opponents || battle->IsAllMonstersDead()) return nullptr;

    // The side that is losing its towers turns on whoever is nearest to home.
    Vec3 origin = m_CharControl->Position();
    if (battle->ARAMInstance && battle->ARAMInstance->TowerLose(camp)) battle->ARAMInstance->GetDefPos(camp, origin);
    const bool isMelee = !IsLongAttacker;
    return battle->SelectNearestTarget(*m_CharControl, origin, false, *opponents, ZephMainController::AnyRange, true,
                                       true, isMelee, isMelee);
}

// With nobody to fight, it goes for heal balls and chests. It keeps to one all the way, since others come into view as
// it walks; between two legs, only the short path is empty.
void AutoCharAI::ChooseObject() {
    if (vRoute.empty() && tempLong.empty()) {
        SetPrioritySceneObject(nullptr);
        SelectNearestTargetTimer = -1;
        haveObstacle = false;
    } else if (!Target()) {
        SetTarget(PrioritySceneObject());
    }
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle->VIPautoPickItem || (Target() && !haveObstacle)) return;

    ActorList& candidates = battle->iCtrlManager->Temporary;
    candidates.clear();
    battle->iCtrlManager->AddHealBall(candidates, m_CharControl->Camp());
    battle->iCtrlManager->AddChest(candidates);
    if (IsLongAttacker) {
        const Ref<IController> seen = battle->GetNearestSee(*m_CharControl, candidates);
        SetTarget(!seen && haveObstacle ? PrioritySceneObject() : seen);
        haveObstacle = haveObstacle && !seen;
        Prefer(seen);
    }
    if (!Target() && (!PrioritySceneObject() || Clocks::scaled.now() > SelectNearestTargetTimer)) {
        SetTarget(battle->GetNearest(*m_CharControl, candidates));
        haveObstacle = IsLongAttacker && Target() && Target()->eICtrlType == EICtrlType::DObjects;
        Prefer(Target());
    }
    candidates.clear();
}

void AutoCharAI::Prefer(const Ref<IController>& object) {
    if (!object) return;
    SetPrioritySceneObject(object);
    SelectNearestTargetTimer = Clocks::scaled.now() + SelectNearestTargetTime;
}

bool AutoCharAI::IsAnyObjectTarget() const {
    const ICtrlManager& actors = *ZephMainController::Instance()->iCtrlManager;
    return actors.Treasure().size() + actors.DObjects().size() + actors.CanBeAttackTrap().size() +
               actors.Chest().size() >
           0;
}

bool AutoCharAI::IsObjectMode() const {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const EICtrlType kind = Target()->eICtrlType;
    return !battle->IsPVPmode() && IsAnyObjectTarget() &&
           (kind == EICtrlType::CanBeAttackTrap || kind == EICtrlType::DObjects || battle->IsAllMonstersDead());
}

float AutoCharAI::ReachFor(EICtrlType kind) const {
    constexpr float leastForBlows = 2, touching = 0.1f;
    switch (kind) {
    case EICtrlType::DObjects:
    case EICtrlType::CanBeAttackTrap: return std::max(leastForBlows, AttackRange());
    case EICtrlType::Treasure: return pc ? pc->GetTreasurePickRange() : touching;
    case EICtrlType::Chest: return AIOpenChestDistance;
    default: return touching;
    }
}

void AutoCharAI::FindObject() {
    constexpr float strikingDegrees = 1, openingDegrees = 45;
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    // The camera has a parent during a cut-in.
    if (battle->MainCameraCtrl->object().parent()) return;
    battle->SelectedChest = nullptr;

    const Ref<IController> sought = Target();
    const EICtrlType kind = sought->eICtrlType;
    const float gap = MathFormula::Magnitude2D(m_CharControl->Position(), sought->FindTargetPosition(*m_CharControl));
    if (gap > ReachFor(kind) || (haveObstacle && IsLongAttacker)) return stateMachine.ChangeState("findobject");

    const float degrees = DegreesOffFacing(sought->object().position());
    if ((kind == EICtrlType::DObjects || kind == EICtrlType::CanBeAttackTrap) && degrees < strikingDegrees)
        return stateMachine.ChangeState("attack");
    if (pc && kind == EICtrlType::Chest && degrees < openingDegrees) {
        battle->SelectedChest = sought.as<ChestController>();
        pc->DoOpenChest();
        // A hero who went on striking, as it did at its last enemy, would never have its hands free for the lid.
        if (AIAction() == "attack") stateMachine.ChangeState("wait");
        return;
    }
    if (pc && kind == EICtrlType::Treasure) pc->PickTreasure();
    stateMachine.ChangeState("focus");
}
