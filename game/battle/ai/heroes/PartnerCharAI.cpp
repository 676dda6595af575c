#include "game/battle/ai/heroes/PartnerCharAI.h"

#include "game/battle/ai/states/CombatStates.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/session/Scene3D.h"

DESCRIBE(PartnerCharAI, ("private"), movement, combat, isFighting, _stopTime, stopTime)

namespace {

/// It sets out at the first gap and stops at the second.
constexpr float followStartGap = 2, followEndGap = 1.5f;

Ref<IController> PartnersLeader() { return Scene3D::Scene3DInstance()->MainPC_ICtrl(); }

} // namespace

void PartnerCharAI::Init() {
    using namespace States;
    CharAI::Init();
    ResetAttackRangeToOwners();
    isFighting = false;

    const auto stop = make<StateWait>(Action{this, &PartnerCharAI::StopCondition});
    stop->enter = {this, [this] { stopTime = Random::shared().range(0.f, 1.f) + 0.5f; }};
    movement = {};
    movement.Add("follow", make<StateSeekStatic>(Action{this, &PartnerCharAI::FollowCondition}, *this,
                                                 Destination{this, &PartnerCharAI::GetParterPositionFollow}));
    movement.Add("flee", make<StateSeekStatic>(Action{this, &PartnerCharAI::FleeCondition}, *this,
                                               Destination{this, &PartnerCharAI::GetParterPositionFlee}));
    movement.Add("stop", stop);
    movement.Add("wait", make<StateWait>(Action{this, &PartnerCharAI::WaitCondition}));
    movement.InitState("wait");

    combat = FightingMachine({this, &PartnerCharAI::WaitConditionB});
}

void PartnerCharAI::Reset() {
    CharAI::Reset();
    movement.Reset();
    combat.Reset();
}

void PartnerCharAI::update() {
    if (Target() && Target()->IsDead()) SetTarget(nullptr);
    if (isFighting != static_cast<bool>(Target())) {
        CorrectMachine().Reset();
        isFighting = !isFighting;
    }
    CorrectMachine().Update();
}

float PartnerCharAI::GapToLeader() const {
    const Ref<IController> leader = PartnersLeader();
    if (!leader) return 0;
    return distance(leader->Position(), m_CharControl->Position()) - leader->ColliderRadius() -
           m_CharControl->ColliderRadius();
}

Vec3 PartnerCharAI::GetParterPosition_(int from, int to, float room) const {
    constexpr float stepDegrees = 10;
    const Ref<IController> leader = PartnersLeader();
    const Grid* ownCell = m_CharControl->grid();
    for (int step = from; step != to && leader && ownCell; step += to > from ? 1 : -1) {
        const Vec3 direction = Quat::aroundAxis(Vec3::up, stepDegrees * step) * -leader->Face();
        const float radius = leader->ColliderRadius() + m_CharControl->ColliderRadius() + room;
        const Vec3 place = leader->Position() + direction * radius;
        if (Scene3D::Scene3DInstance()->GridSystem()->GetGrid(place, ownCell->zone)) return place;
    }
    return m_CharControl->Position();
}

void PartnerCharAI::WaitCondition() {
    if (GapToLeader() > followStartGap) movement.ChangeState("follow");
    else if (HavePC()) movement.ChangeState("flee");
}

void PartnerCharAI::FollowCondition() {
    if (GapToLeader() < followEndGap) movement.ChangeState("stop");
}

void PartnerCharAI::FleeCondition() {
    if (!HavePC()) movement.ChangeState("stop");
}

void PartnerCharAI::StopCondition() {
    _stopTime += Clocks::scaled.delta();
    if (_stopTime < stopTime) return;
    _stopTime = 0;
    movement.ChangeState("wait");
}

void PartnerCharAI::WaitConditionB() {
    constexpr float strikingDegrees = 10;
    const Vec3 approach = Target()->TargetPosition(*m_CharControl);
    if (distance(approach, m_CharControl->Position()) > AttackRange()) combat.ChangeState("track");
    else combat.ChangeState(DegreesOffFacing(approach) < strikingDegrees ? "attack" : "focus");
}
