#include "game/battle/ai/states/CombatStates.h"

#include "game/battle/ai/core/CharAI.h"
#include "game/battle/ai/path/Pathfind.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/battle/session/Scene3D.h"

namespace States {

CharController& CharState::Fighter() const { return *data.m_CharControl; }

void CharState::StandAndFace(Vec3 point) const {
    data.SetAIDirectionVec({});
    Fighter().LookTarget((point - Fighter().Position()).normalized());
}

void StateAttack::Behavior() {
    if (!data.Target()) return;
    StandAndFace(data.Target()->Position());
    Fighter().DoAttack();
}

bool StateAttack::IsTargetInSkillRange(int index) const {
    CharController& fighter = Fighter();
    if (!data.Target() || !fighter.IsSkillReadyByIndex(index)) return false;
    return distance(fighter.Position(), data.Target()->TargetPosition(fighter)) <
               fighter.GetSkillHitRangeByIndex(index) ||
           fighter.IsFlyItemBySkillIndex(index);
}

void StateAttack::RandomizeArray(std::span<int> numbers) {
    for (int i = static_cast<int>(numbers.size()) - 1; i >= 1; --i)
        std::swap(numbers[i], numbers[Random::shared().range(0, i)]);
}

int StateAttack::RandomSkillReadyIndex() const {
    std::array indexes{1, 2, 3};
    RandomizeArray(indexes);
    const auto found = std::ranges::find_if(indexes, [this](int index) { return IsTargetInSkillRange(index); });
    return found == indexes.end() ? 0 : *found;
}

int StateAttack::RandomSkill() const {
    constexpr std::array indexes{1, 2, 3};
    constexpr float slack = 1;
    if (!data.Target()) return 0;
    CharController& fighter = Fighter();
    const float gap = MathFormula::Magnitude2D(fighter.Position(), data.Target()->TargetPosition(fighter));
    const auto qualifies = [&](int index) {
        return fighter.IsSkillReadyByIndex(index) &&
               (fighter.IsFlyItemBySkillIndex(index) || fighter.GetSkillHitRangeByIndex(index) + slack >= gap);
    };
    const int qualified = static_cast<int>(std::ranges::count_if(indexes, qualifies));
    if (qualified == 0) return 0;
    const int least = Random::shared().range(1, qualified + 1);
    return *std::ranges::find_if(indexes, [&](int index) { return index >= least && qualifies(index); });
}

void StateEXAttack::Behavior() {
    if (done) return;
    if (!start) return StartAttack();
    const Ref<CharAnimation> animation = Fighter().CharAnimation();
    done = !animation->IsPlayingAttack() && !animation->IsPlayingSkill();
}

void StateEXAttack::StartAttack() {
    const Ref<IController> target = data.Target();
    if (!target) {
        start = done = true;
        return;
    }
    CharController& fighter = Fighter();
    const int skillIndex = static_cast<int>(eAttackType) - static_cast<int>(EAttackType::NormalAttack);
    if (skillIndex > 0 && !fighter.IsSkillReadyByIndex(skillIndex)) return;
    if (skillIndex == 0 && !fighter.CanAttack()) return;

    StandAndFace(target->FindTargetPosition(fighter));
    if (skillIndex > 0) fighter.DoSkill(skillIndex);
    else if (skillIndex == 0) fighter.DoAttack();
    start = true;
}

StatDodge::StatDodge(Action condition, CharAI& ai, Destination destination)
    : CharState(std::move(condition), ai), GetTargetPosition(std::move(destination)) {}

void StatDodge::Enter() {
    constexpr float slackSeconds = 0.5f;
    start = done = false;
    giveUpTime = Clocks::scaled.now() + CharController::DodgeCDTime + slackSeconds;
}

void StatDodge::Leave() { data.vRoute.clear(); }

void StatDodge::Behavior() {
    if (done) return;
    if (start) done = !Fighter().CharAnimation()->IsPlayingDodge();
    else if (Fighter().CanDodge()) StartDodge();
    else done = !IsWorthWaiting();
}

/// A cool-down or a motion passes; a lock on dodging, or the lack of such a motion, doesn't.
bool StatDodge::IsWorthWaiting() const {
    return !Clocks::scaled.hasReached(giveUpTime) && (Fighter().IsDodgeCD() || Fighter().CharAnimation()->IsDoAction());
}

void StatDodge::StartDodge() {
    start = true;
    Grid* ignored = nullptr;
    const std::optional<Vec3> aim = FindAim(GetTargetPosition(ignored));
    if (!aim) return;
    CharController& fighter = Fighter();
    data.SetAIDirectionVec({});
    if (!MathFormula::IsSamePoint(*aim, fighter.Position())) fighter.SetFace(*aim - fighter.Position());
    fighter.DoDodge();
}

std::optional<Vec3> StatDodge::FindAim(Vec3 destination) {
    const Ref<GridSystem> ground = Scene3D::Scene3DInstance()->GridSystem();
    const Vec3 position = Fighter().Position();
    const Grid *from = ground->GetGrid(position), *to = ground->GetGrid(destination);
    if (!from || !to || !to->IsEmpty()) return {};
    if (!from->IsEmpty()) return Fighter().grid() ? std::optional(Fighter().grid()->PathFindPos()) : std::nullopt;
    if (from->zone != to->zone) return {};
    if (!ground->HaveObstacle(position, destination)) return destination;

    data.vRoute.clear();
    Pathfind::AStarPathFind(position, destination, ground, data.tempLong, data.vRoute, true, true);
    return data.vRoute.empty() ? std::nullopt : std::optional(data.vRoute.front());
}

StateRecoil::StateRecoil(Action condition, CharAI& ai, Action end) : CharState(std::move(condition), ai) {
    End = std::move(end);
}

void StateRecoil::Enter() { Fighter().DoRecoil({}); }

void StateRecoil::Behavior() {
    CharController& fighter = Fighter();
    const Vec3 step = -fighter.Face() * (fighter.MoveSpeed() * Clocks::scaled.delta());
    const bool goesOn = fighter.CharAnimation()->IsRecoil() && !Scene3D::Scene3DInstance()->GridSystem()->HaveObstacle(
                                                                   fighter.Position(), fighter.Position() + step);
    data.SetAIDirectionVec(goesOn ? step : Vec3());
    if (!goesOn) End.callIfSet();
}

StateFocus::StateFocus(Action condition, CharAI& ai, Callback<Vec3()> point)
    : CharState(std::move(condition), ai), GetTargetPosition(std::move(point)) {}

void StateFocus::Behavior() { data.Focus(data.Target() ? GetTargetPosition() - Fighter().Position() : Vec3()); }

void StateEmo::Behavior() { Fighter().DoEmo(); }

} // namespace States
