#include "game/ui/framework/AnimationExtensions.h"

#include "engine/animation/ClipPlayer.h"

namespace {

struct ClipPlan {
    Ref<ClipPlayer> player;
    std::string clip;
    std::optional<float> startDelay = {};
    bool crossFades = false;
    std::optional<float> callDelay = {};
    Action onDelay = {};
    RoutineStep step = RoutineStep::frame;
    Action onUpdate = {};
    Action onComplete = {};
};

/// A routine needs an object to belong to; it keeps that object for as long as it lasts.
class ClipWatch final : public Object {
public:
    Routine Follow(ClipPlan plan) {
        if (plan.startDelay) co_await seconds(*plan.startDelay);
        if (!plan.player) co_return;
        if (plan.crossFades) plan.player->crossFade(plan.clip);
        else plan.player->play(plan.clip);

        if (plan.callDelay) co_await seconds(*plan.callDelay);
        if (plan.player) plan.onDelay.callIfSet();
        while (plan.player && plan.player->isPlaying() && (plan.onUpdate || plan.onComplete)) {
            plan.onUpdate.callIfSet();
            co_await Wait{.step = plan.step};
        }
        if (plan.player) plan.onComplete.callIfSet();
    }
};

Routine FollowClip(ClipPlan plan) { return make<ClipWatch>()->Follow(std::move(plan)); }

} // namespace

Routine AnimationExtensions::PlayWithOptions(Player animation, std::string animName, Action onComplete) {
    return PlayWithOptions(animation, std::move(animName), Action(), std::move(onComplete));
}

Routine AnimationExtensions::PlayWithOptions(Player animation, std::string animName, Action onUpdate,
                                             Action onComplete) {
    return FollowClip({.player = animation, .clip = animName, .onUpdate = onUpdate, .onComplete = onComplete});
}

Routine AnimationExtensions::PlayWithOptions(Player animation, std::string animName, float delay, Action onUpdate,
                                             Action onComplete) {
    return FollowClip(
        {.player = animation, .clip = animName, .startDelay = delay, .onUpdate = onUpdate, .onComplete = onComplete});
}

Routine AnimationExtensions::PlayWithOptionsDelayStart(Player animation, std::string animName, float delay,
                                                       Action onComplete) {
    return PlayWithOptions(animation, std::move(animName), delay, {}, std::move(onComplete));
}

Routine AnimationExtensions::PlayWithOptionsFixUpdate(Player animation, std::string animName, Action onUpdate,
                                                      Action onComplete) {
    return FollowClip({.player = animation,
                       .clip = animName,
                       .step = RoutineStep::physics,
                       .onUpdate = onUpdate,
                       .onComplete = onComplete});
}

Routine AnimationExtensions::PlayWithOptionsCrossFade(Player animation, std::string animName, Action onComplete) {
    return FollowClip({.player = animation, .clip = animName, .crossFades = true, .onComplete = onComplete});
}

Routine AnimationExtensions::PlayAndDelayCall(Player animation, std::string animName, float delay, Action onDelay,
                                              Action onComplete) {
    return FollowClip(
        {.player = animation, .clip = animName, .callDelay = delay, .onDelay = onDelay, .onComplete = onComplete});
}

Routine AnimationExtensions::PlayWithGacha(Player animation, std::string animName, Action onComplete) {
    return PlayWithOptions(animation, std::move(animName), std::move(onComplete));
}

Routine AnimationExtensions::PlayToEnd(Player animation, std::string animName) {
    return PlayWithOptions(animation, std::move(animName), [] {});
}
