// When a trap strikes, and how a tower aims.
#include "engine/render/Material.h"
#include "engine/render/RibbonRenderer.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/contents/traps/TrapController.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/battle/flow/ZephMainController.h"

namespace {

constexpr float gunDegreesPerSecond = 350, aimedWithinDegrees = 7;
/// The heights at which the aim line leaves the tower, and meets the target.
constexpr float aimLineStartHeight = 4, aimLineEndHeight = 1;

/// The turn about the vertical from one direction to the other, from -180 to 180 degrees.
float YawBetween(Vec3 from, Vec3 to) {
    from = MathFormula::Flat(from);
    to = MathFormula::Flat(to);
    return std::atan2(cross(from, to).y, dot(from, to)) * degreesPerRadian;
}

} // namespace

void TrapController::SetAttackMode(EAttackMode mode) {
    _eAttackMode = hasTriggerBox ? mode : EAttackMode::None;
    time = 0;
    isTimerRunning = false;
    if (mode == EAttackMode::None || Camp() != CampType::None) return;
    logError("The trap ", object().name, " has no camp, and stays idle.");
    _eAttackMode = EAttackMode::None;
}

void TrapController::update() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle || battle->State() != ZephMainController::GameState::FIGHTING) return;
    if (_eAttackMode == EAttackMode::Auto) UpdateTimer();
    if (_eAttackMode == EAttackMode::Trigger) UpdateTrigger();
    if (!battle->IsARAMmode()) return;
    UpdateAimLine();
    UpdateRangeMarker();
}

bool TrapController::DoAttack() { return CharAnimation()->PlayAttack(AnimationID::ATTACK_01, false); }

void TrapController::OnMotionEnd_(AnimationID ended, AnimationID /*next*/) {
    if (ended == AnimationID::ATTACK_01) ++count;
}

bool TrapController::IsReadyToAttack() {
    return !IsDead() && (CharAnimation()->IsPlayingWait() || (IsBuilding() && CharAnimation()->IsPlayingMove()));
}

// Only the ground under the box counts.
bool TrapController::IsInTriggerBox(Vec3 position) const {
    return triggerBox.contains({position.x, triggerBox.center().y, position.z});
}

void TrapController::UpdateTimer() {
    if (isTimerRunning && !IsReadyToAttack()) return;
    time += Clocks::scaled.delta();
    if (time <= (isTimerRunning ? perTime : delayTime)) return;
    // After the delay the first attack is due at once.
    if (!std::exchange(isTimerRunning, true)) {
        time = perTime;
        return;
    }
    DoAttack();
    time = 0;
}

void TrapController::UpdateTrigger() {
    if (const Ref<SceneObject> gun = TowerGun(); gun && !Aim(*gun)) return;
    if (!IsReadyToAttack() || (atkCount != 0 && count >= atkCount)) return;
    const auto isInside = [this](const Ref<IController>& opponent) {
        return opponent && opponent->VantorTransform()->isActive() && IsInTriggerBox(opponent->Position());
    };
    const ActorList* opponents = BattleActors().GetGroupByCamp(Camp(), false);
    if (opponents && std::ranges::any_of(*opponents, isInside)) DoAttack();
}

bool TrapController::Aim(SceneObject& gun) {
    if (!Target) Target = ZephMainController::Instance()->SelectTowerNearestEnemyTarget(*this);
    else if (Target->IsDead() || !IsInTriggerBox(Target->Position())) Target = nullptr;
    if (!Target || CharAnimation()->IsPlayingAttack()) return false;

    const float offDegrees = YawBetween(gun.forward(), Target->Position() - Position());
    if (std::abs(offDegrees) <= aimedWithinDegrees) return true;
    const float mostDegrees = gunDegreesPerSecond * BattleFrameSeconds();
    gun.setRotation(Quat::fromEuler({0, std::clamp(offDegrees, -mostDegrees, mostDegrees), 0}) * gun.rotation());
    return false;
}

void TrapController::UpdateRangeMarker() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const Ref<PCController> hero = battle->MainPCCtrl();
    const bool isFoe = hero && hero->Camp() != Camp() && hero->object().isActive() && !hero->IsDead();
    ToggleAttackRange(isFoe && (hero->Position() - Position()).length() < battle->GetTowerRange(Camp()));
}

void TrapController::UpdateAimLine() {
    const Ref<CharController>& victim = TowerCurrentTarget;
    const bool isShown =
        victim && !victim->IsDead() && (victim->Position() - Position()).length() <= triggerBox.size().x / 2;
    if (isShown && !LineRender) CreateAimLine();
    if (LineRender) LineRender->setEnabled(isShown);
    if (!isShown) return;
    const Ref<SceneObject> body = victim->CharAnimation()->Reference();
    LineRender->points[0] = Position() + Vec3::up * aimLineStartHeight;
    LineRender->points[1] = (body ? body->position() : victim->Position()) + Vec3::up * aimLineEndHeight;
}

void TrapController::CreateAimLine() {
    const bool isPlayers = Camp() == CampType::PcCamp;
    LineRender = SceneObject::create(concat("TowerLineRender:", object().name), &object())->add<RibbonRenderer>();
    LineRender->setMaterial(Material::withShader("Particles/Additive"));
    LineRender->startColor = isPlayers ? Color{1, 1, 1, 1} : Color{1, 0.92f, 0.02f, 1};
    LineRender->endColor = isPlayers ? Color{0, 0, 1, 1} : Color{1, 0, 0, 1};
    LineRender->startWidth = 0.02f;
    LineRender->endWidth = 0.05f;
    LineRender->points.resize(2);
}
