#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class ClipPlayer;
}

/// Routines that play a clip and call back. Nothing happens until the caller runs one:
///
///     run(AnimationExtensions::PlayWithOptions(Door, "open", {this, &UIGate::OnOpened}));
///
/// `onComplete` runs when no clip of the player plays any more, and `onUpdate` in every frame before that. Delays are
/// seconds of game time. Any action may be empty, and none runs once the player has been destroyed.
class AnimationExtensions {
public:
    using Player = const Ref<ClipPlayer>&;

    static Routine PlayWithOptions(Player animation, std::string animName, Action onComplete);
    static Routine PlayWithOptions(Player animation, std::string animName, Action onUpdate, Action onComplete);
    /// These two wait before they play.
    static Routine PlayWithOptions(Player animation, std::string animName, float delay, Action onUpdate,
                                   Action onComplete);
    static Routine PlayWithOptionsDelayStart(Player animation, std::string animName, float delay, Action onComplete);
    /// `onUpdate` runs in every physics step.
    static Routine PlayWithOptionsFixUpdate(Player animation, std::string animName, Action onUpdate, Action onComplete);
    static Routine PlayWithOptionsCrossFade(Player animation, std::string animName, Action onComplete);
    /// `onDelay` runs that long after the clip began, and before `onComplete`.
    static Routine PlayAndDelayCall(Player animation, std::string animName, float delay, Action onDelay,
                                    Action onComplete = {});
    static Routine PlayWithGacha(Player animation, std::string animName, Action onComplete);
    /// For `co_await` in a routine. The others end at once when they have nobody to call.
    static Routine PlayToEnd(Player animation, std::string animName);
};
