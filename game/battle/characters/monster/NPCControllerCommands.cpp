// What an AI or a summoner can tell a monster.
#include "game/battle/ai/core/CharAI.h"
#include "game/battle/characters/actors/MovableCharacter.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/formulas/FightingFomula.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "game/battle/session/PauseController.h"

namespace {

/// Of the ten attack slots, ordinary monsters use the first two, all others the first five, and a changed attack the
/// rest.
constexpr int ordinaryAttacks = 2, comboAttacks = 5, allAttacks = 10;
constexpr float bossViewTurnRate = 5;

} // namespace

bool NPCController::DoAttack() {
    const Ref<::CharAnimation> animation = CharAnimation();
    if (!CanAttack()) return false;
    if ((animation->IsPlayingAttack() || animation->IsPlayingDodge()) && !animation->IsOverUsingTime()) return false;

    const int slots = CharAttr()->Boss() < BossKind::Elite ? ordinaryAttacks : comboAttacks;
    iNormalAttackID = animation->RandomAnimationIndex(0, slots, ::CharAnimation::EType::Attack);
    if (iNormalAttackID == -1) return false;
    if (AI.as<CharAI>()) {
        iNormalAttackID = m_AttackLoop + 1;
        m_AttackLoop = (m_AttackLoop + 1) % comboAttacks;
    }
    if (Influence()->IsChangeAtkActived()) iNormalAttackID = Random::shared().range(comboAttacks, allAttacks);

    if (!animation->PlayAttack(AnimationID::ATTACK_01 + iNormalAttackID, false)) return false;
    AnnounceAttack();
    return true;
}

bool NPCController::DoSkill(int skillNum) {
    CurrentSkillID = skillNum;
    const bool begins = CanUseSkill();
    if (begins) {
        m_AttackLoop = 0;
        CharAnimation()->PlaySkill(skillNum);
        AnnounceSkill(skillNum);
    }
    CurrentSkillID = -1;
    return begins;
}

bool NPCController::DoDodge() {
    if (!CanDodge()) return false;
    _fDodgeTimer = PauseController::Instance()->CtrlTime() + DodgeCDTime;
    m_AttackLoop = 0;
    return CharAnimation()->PlayDodge(AnimationID::DODGE);
}

void NPCController::DoStopMove() {
    if (movable) movable->DoStopMove();
}

void NPCController::LookTarget(Vec3 direction) {
    if (MathFormula::IsSamePoint(MathFormula::Flat(direction), {}) || !EnabledFace()) return;
    const float rate = CharAnimation()->RotateAnglePerSec;
    if (rate <= 0 && !IsInBossView()) SetFace(direction);
    else TurnToward(direction, rate > 0 ? rate : bossViewTurnRate, CharAnimation()->AnimationSpeed());
}

int NPCController::GetAttackLoop() const { return m_AttackLoop; }

bool NPCController::IsInBossView() { return CharAttr()->ViewMode() == 1; }

void NPCController::StartAI() {
    if (!IsDead()) SetAIEnable(true);
}

void NPCController::StopAI() { SetAIEnable(false); }

void NPCController::OnEventNextMotion_(BscFrameData& /*event*/) {
    if (AI) AI->OnEventNextMotion();
}

void NPCController::OnMotionEnd_(AnimationID ended, AnimationID next) {
    CharController::OnMotionEnd_(ended, next);
    _bRecoil = false;
}

// As a minion

void NPCController::InitMinion(const Ref<FightEffect>& effect, const Ref<CharController>& master) {
    summoner = master;
    SetMinionLifeTime(effect);
    SetMinionAttr(effect, master);
}

void NPCController::SetMinionLifeTime(const Ref<FightEffect>& effect) {
    if (!effect || effect->Attr2() == 0) return;
    if (effect->StringAttr1() == "Kill") callAfter("KillSelf", effect->Attr2());
    if (effect->StringAttr1() == "Fade") callAfter("FadeSelf", effect->Attr2());
}

void NPCController::SetMinionAttr(const Ref<FightEffect>& effect, const Ref<CharController>& master) {
    if (effect && master && effect->StringAttr2() == "Clone")
        CharAttr()->InitCloneAttr(*master->CharAttr(), effect->Value());
}

void NPCController::KillSelf() {
    InterActiveInfo end = FightingFomula::DestoryMinionInfo(this);
    InterAct(end);
}

void NPCController::FadeSelf() { DestorySelf_(0); }
