#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class ParticleEmitter;
}

/// Runs an emitter on real time, so that a lesson's hints go on glowing while the lesson holds the battle still. Only
/// a dialog's pause stops it.
class ParticaleOnPause : public Component {
public:
    /// The one on its object, unless another is given.
    Ref<ParticleEmitter> particle;

private:
    static const Type description;

    void whenCreated() override;
    void whenEnabled() override;
    void update() override;
};
