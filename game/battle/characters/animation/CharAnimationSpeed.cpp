#include "engine/animation/ClipPlayer.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/session/PauseController.h"

namespace {

/// The hit stop's speed is given in thousandths, and its length in milliseconds.
constexpr float thousandth = 0.001f;

} // namespace

float CharAnimation::AttackSpeed() const { return m_CharController ? m_CharController->AttackSpeed() : 1; }

float CharAnimation::BuffControlAnimationSpeed() const {
    const Ref<Influence> influence = owner ? owner->Influence() : nullptr;
    return influence ? influence->GetDebuffSpeed(DebuffSpeedType::MotionSpeed) : 1;
}

void CharAnimation::SetAnimationSpeed(float speed) {
    m_fAnimationSpeed = BuffControlAnimationSpeed() * speed;
    const bool strikes = owner && (IsPlayingAttack() || IsPlayingDodgeAttack());
    const float applied = m_fAnimationSpeed * (strikes ? owner->CharAttr()->AttackSpeed() : 1);
    ChangeAnimationSpeed(applied);
    ChangeWingSpeed(applied);
}

void CharAnimation::RefreshSpeed() {
    SetAnimationSpeed(m_fPausingAnimationSpeed * normalHitSpeed * PauseController::Instance()->CameraSpeed());
}

void CharAnimation::RefreshSpeedIgnoreCameraSpeed() { SetAnimationSpeed(m_fPausingAnimationSpeed * normalHitSpeed); }

void CharAnimation::OnEventNormalHit(float /*hitFeedBack*/) {
    if (!owner || owner->eICtrlType != EICtrlType::Player || owner->CharAttr()->hitSlowSpeedDuration == 0) return;
    if (!isOnEventNormalHit) SetNormalHitSpeed();
    isOnEventNormalHit = true;
    OnEventNormalHitStartTime = Clocks::scaled.now();
}

void CharAnimation::SetNormalHitSpeed() {
    normalHitSpeed = owner->CharAttr()->hitSlowSpeed * thousandth;
    LastEnableMove = EnableMove();
    SetEnableMove(false);
    RefreshSpeed();
}

void CharAnimation::UpdateNormalHitSpeed() {
    if (isOnEventNormalHit &&
        Clocks::scaled.hasReached(OnEventNormalHitStartTime + owner->CharAttr()->hitSlowSpeedDuration * thousandth))
        UpdateNormalHitSpeed_();
}

void CharAnimation::UpdateNormalHitSpeed_() {
    ResetNormalHitSpeed();
    isOnEventNormalHit = false;
}

void CharAnimation::ResetNormalHitSpeed() {
    normalHitSpeed = 1;
    SetEnableMove(LastEnableMove);
    RefreshSpeed();
}

void CharAnimation::SetWingAnimation(const List<Ref<ClipPlayer>>& wings) { wingAnimation = wings; }

void CharAnimation::ChangeWingSpeed(float speed) {
    for (const Ref<ClipPlayer>& wing : wingAnimation)
        if (const Ref<ClipState> flapping = wing ? wing->defaultState() : nullptr) flapping->speed = speed;
}

void CharAnimation::ResetCatchSFXSpeed_() {
    if (!m_Animation || !m_Animation->isEnabled()) return;
    for (const Ref<ClipPlayer>& player : object().allBelow<ClipPlayer>())
        if (player != m_Animation && player->isEnabled())
            for (const Ref<ClipState>& state : player->states()) state->speed = 1;
}
