#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class ClipPlayer;
class ClipState;
class ParticleEmitter;
} // namespace engine

/// Keeps a window's clip and its effects going while game time stands still, as it does in a paused battle.
///
///     run(RealTimePlayback::sUnscale(object(), "Entrance", Animation));
class RealTimePlayback final : public Object {
public:
    /// Plays the clip, or for the empty name the player's default one, and the effects on and below `top`, also those
    /// that are switched on later. There need be no player. The routine goes on for as long as any of them does.
    static Routine sUnscale(SceneObject& top, std::string_view clipName, const Ref<ClipPlayer>& animation);

private:
    Routine Play(Ref<ClipState> clip, List<Ref<ParticleEmitter>> effects);
};
