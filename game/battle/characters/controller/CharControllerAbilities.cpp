// What a character may do now, and whether it could pay for a skill. `Influence` takes the payment.
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightSkill.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/session/PauseController.h"

namespace {

bool IsSkillIndex(int index) { return index >= 1 && index <= CharController::UltraSkill; }

/// A lesson that waits for one button must get its motion, whatever is playing.
bool IsForcedByLesson() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    return battle && battle->ForceAnimation();
}

} // namespace

bool CharController::EnabledMove() {
    const Ref<::CharAnimation> animation = CharAnimation();
    return ForceEnableMove && BuffControlMove() &&
           (animation->EnableMove() || animation->CanPlayMove01() || animation->CanPlayMove02());
}

bool CharController::EnabledFace() { return ForceEnableFace && CharAnimation()->EnableFace() && BuffControlFace(); }

bool CharController::BuffControlMove() { return !Influence()->GetDebuffLimit(DebuffLimitType::Move); }
bool CharController::BuffControlFace() { return !Influence()->GetDebuffLimit(DebuffLimitType::Face); }
bool CharController::BuffControlDodge() { return !Influence()->GetDebuffLimit(DebuffLimitType::Dodge); }
bool CharController::BuffControlAttack() { return !Influence()->GetDebuffLimit(DebuffLimitType::Attack); }
bool CharController::BuffControlSkill() { return !Influence()->GetDebuffLimit(DebuffLimitType::Skill); }
bool CharController::BuffControlEmo() { return !Influence()->GetDebuffLimit(DebuffLimitType::Emo); }
float CharController::BuffControlMoveSpeed() { return Influence()->GetDebuffSpeed(DebuffSpeedType::MoveSpeed); }

float CharController::AttackSpeed() { return CharAttr()->AttackSpeed(); }

bool CharController::IsUsingSkill() { return CharAnimation()->IsPlayingSkill() && !CharAnimation()->IsOverUsingTime(); }

bool CharController::IsDodgeCD() const { return _fDodgeTimer > PauseController::Instance()->CtrlTime(); }

float CharController::DodgeCDTimeLeft() const {
    return static_cast<float>(std::max(_fDodgeTimer - PauseController::Instance()->CtrlTime(), 0.0));
}

bool CharController::CanAttack() {
    return CharAttr()->HP() > 0 && (IsForcedByLesson() || CharAnimation()->CanPlayAttack()) && BuffControlAttack();
}

bool CharController::CanDodge() {
    return CharAttr()->HP() > 0 && BuffControlDodge() && _bEnableDodge && !IsDodgeCD() &&
           (IsForcedByLesson() || CharAnimation()->CanPlayDodge());
}

bool CharController::CanEmo() { return CharAttr()->HP() > 0 && BuffControlEmo(); }

bool CharController::CanUseSkill() {
    return CharAttr()->HP() > 0 && (IsForcedByLesson() || CharAnimation()->CanPlaySkill()) && BuffControlSkill() &&
           SkillAt(CurrentSkillID);
}

bool CharController::IsSkillReadyByIndex(int index) {
    const int inUse = std::exchange(CurrentSkillID, index);
    const bool isReady = CanUseSkill();
    CurrentSkillID = inUse;
    return isReady;
}

float CharController::GetSkillHitRangeByIndex(int index) {
    return IsSkillIndex(index) ? CharAnimation()->GetHitMaxRangeByAnimationID(AnimationID::SKILL_01 + (index - 1)) : 0;
}

bool CharController::IsFlyItemBySkillIndex(int index) {
    return IsSkillIndex(index) && CharAnimation()->IsFlyItemByAnimationID(AnimationID::SKILL_01 + (index - 1));
}

Ref<FightSkill> CharController::SkillAt(int index) {
    return index > 0 && Influence()->HaveSkill(index - 1) ? Influence()->m_Skills[index - 1] : nullptr;
}

bool CharController::IsHpEnoughByIndex(int index) {
    const Ref<FightSkill> skill = SkillAt(index);
    return skill && HealthCostOf(*skill) < CharAttr()->HP();
}

int CharController::HealthCostOf(const FightSkill& skill) {
    return ceilToInt(static_cast<double>(CharAttr()->HP()) * skill.HPPercentCost() / 100);
}

bool CharController::IsMpEnoughByIndex(int index) {
    const Ref<FightSkill> skill = SkillAt(index);
    return skill && index < UltraSkill && CharAttr()->MP() >= skill->MPCost();
}

bool CharController::IsUCEnoughByIndex(int index) {
    return index == UltraSkill && SkillAt(index) && CharAttr()->UC() >= CharAttr()->MaxUC();
}

bool CharController::IsArrowEnoughByIndex(int index) {
    const Ref<FightSkill> skill = SkillAt(index);
    return skill && IsSkillIndex(index) && CharAttr()->Arrow() >= skill->ArrowCost();
}

bool CharController::IsCoolDowningByIndex(int index) {
    const Ref<FightSkill> skill = SkillAt(index);
    return skill && skill->IsCoolDowning();
}
