#include "game/battle/characters/animation/AnimationOnPause.h"

#include "engine/animation/ClipPlayer.h"
#include "game/battle/session/PauseController.h"

DESCRIBE(AnimationOnPause, ("private"), states)

void AnimationOnPause::whenCreated() {
    if (const Ref<ClipPlayer> player = object().get<ClipPlayer>()) states = player->states();
}

void AnimationOnPause::update() {
    if (Clocks::scaled.speed != 0 || PauseController::Instance()->UIPause()) return;
    for (const Ref<ClipState>& state : states)
        if (state->isPlaying()) state->advance(Clocks::unscaled.delta());
}
