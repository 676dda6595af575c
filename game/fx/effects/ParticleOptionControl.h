#pragma once
#include "engine/scene/Enlisted.h"
#include "game/foundation/Engine.h"

namespace engine {
class ParticleEmitter;
}

/// Holds a decorative emitter to the graphics quality: at most ten particles at the highest level, two at the balanced
/// one, and none below that unless it is marked as one that the player needs.
class ParticleOptionControl : public Enlisted<ParticleOptionControl> {
public:
    /// Tells all of them, when the quality level is another than at the last call.
    static void OnOptionChanged();
    /// Gives each emitter one, unless it has it. Those on objects tagged "KeepSFX" go on emitting at low quality.
    static void Control(const List<Ref<ParticleEmitter>>& emitters);

    /// The one on its object, unless another is given.
    Ref<ParticleEmitter> particle;
    /// It emits at the lowest levels too.
    bool ControledParticle = false;

private:
    static constexpr int unknownQuality = -1;
    static const Type description;

    void whenCreated() override;
    void whenEnabled() override;
    void whenStarted() override;

    void OnOptionChanged_();

    static inline int managedQuality = unknownQuality;

    int particleMax = 0; ///< the limit at the highest level
    /// The level that the emitter was last held to. Coming back at the same level it is left alone: its figure may have
    /// silenced it.
    int appliedQuality = unknownQuality;
};
