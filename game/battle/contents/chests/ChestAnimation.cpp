#include "game/battle/contents/chests/ChestAnimation.h"

#include "engine/animation/ClipPlayer.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/contents/chests/ChestController.h"

DESCRIBE(ChestAnimation, ("private"), Owner, OnChestOpened)

void ChestAnimation::Init(int poseID, const Ref<::CharController>& character) {
    AnimationHandler::Init(poseID, character);
    Play(AnimationID::WAIT, false, EWrapMode::Once);
}

void ChestAnimation::OpenFromStart() {
    Play(AnimationID::DEAD_WAIT, false, EWrapMode::ClampForeverOnce);
    HoldOpen();
}

bool ChestAnimation::PlayIn() { return Play(AnimationID::OUT_01, true, EWrapMode::ClampForeverOnce); }

void ChestAnimation::CharAnimationUpdate() {
    if (!Owner || PlayingAnimationID() != AnimationID::DEAD) return;
    // Also when one slow frame has taken the whole motion.
    if (!Owner->isOpened()) OnChestOpened.callIfSet();
    if (IsPlaying(AnimationID::DEAD)) return;
    CrossFade(AnimationID::DEAD_WAIT, false, EWrapMode::ClampForeverOnce);
    HoldOpen();
}

// A chest without a motion for standing open keeps the last pose of its opening.
void ChestAnimation::HoldOpen() {
    const Ref<ClipState> opening = MotionOf(AnimationID::DEAD).art;
    if (!opening || MotionOf(AnimationID::DEAD_WAIT).art) return;
    opening->wrap = Wrap::hold;
    m_Animation->play(opening->name);
    opening->setProgress(1);
}
