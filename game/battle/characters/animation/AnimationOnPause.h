#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class ClipState;
}

/// Keeps the clips of its object playing while a lesson holds the game still, as the pointing finger needs. When a
/// dialog pauses the game they stand still like everything else.
class AnimationOnPause : public Component {
    static const Type description;

    void whenCreated() override;
    void update() override;

    List<Ref<ClipState>> states;
};
