#pragma once
#include "game/battle/characters/animation/AnimationHandler.h"

class ChestController;

/// The motions of a chest: `WAIT` shut, `DEAD` opening, `DEAD_WAIT` open, and `OUT_01` dropping into the room.
class ChestAnimation : public AnimationHandler {
public:
    void Init(int poseID, const Ref<::CharController>& character) override;
    /// Open at once.
    void OpenFromStart();
    /// False when the chest has no such motion.
    bool PlayIn();
    bool IsPlayingPlayIn() { return IsPlaying(AnimationID::OUT_01); }

    Ref<ChestController> Owner;
    /// Called in every frame of the opening motion, until the chest counts as opened.
    Action OnChestOpened;

private:
    static const Type description;

    void CharAnimationUpdate() override;
    void HoldOpen();
};
