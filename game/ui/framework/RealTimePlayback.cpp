#include "game/ui/framework/RealTimePlayback.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/render/ParticleEmitter.h"
#include "game/ui/framework/manager/WindowStack.h"

Routine RealTimePlayback::sUnscale(SceneObject& top, std::string_view clipName, const Ref<ClipPlayer>& animation) {
    const Ref<ClipState> clip = !animation ? nullptr : clipName.empty() ? animation->play() : animation->play(clipName);
    const List<Ref<ParticleEmitter>> effects = top.allBelow<ParticleEmitter>(Search::includeInactive);
    for (const Ref<ParticleEmitter>& effect : effects) effect->sortingOrder = WindowStack::frontSortingOrder;
    return make<RealTimePlayback>()->Play(clip, effects);
}

Routine RealTimePlayback::Play(Ref<ClipState> clip, List<Ref<ParticleEmitter>> effects) {
    const auto isOver = [](const Ref<ParticleEmitter>& effect) {
        return !effect || (effect->isRunning() && !effect->isAlive());
    };
    while ((clip && clip->isPlaying()) || !effects.empty()) {
        co_await nextFrame();
        const float realDelta = Clocks::unscaled.delta();
        // The player moves its clip by game time as always, so only the rest is owed. An effect that is stepped by hand
        // doesn't move by itself.
        if (clip && clip->isPlaying()) clip->advance(std::max(realDelta - Clocks::scaled.delta(), 0.f));
        effects.removeIf(isOver);
        for (const Ref<ParticleEmitter>& effect : effects)
            if (effect->isRunning()) effect->advance(realDelta, Emitters::thisOnly);
    }
}
