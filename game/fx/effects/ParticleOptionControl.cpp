#include "game/fx/effects/ParticleOptionControl.h"

#include "engine/render/GraphicsQuality.h"
#include "engine/render/ParticleEmitter.h"
#include "game/foundation/scene/Tags.h"

DESCRIBE(ParticleOptionControl, ControledParticle, ("optional"), particle, ("private"), particleMax, appliedQuality)

namespace {

constexpr int balancedQuality = 2;
constexpr int fewParticles = 2, mostControlledParticles = 10;

} // namespace

void ParticleOptionControl::OnOptionChanged() {
    if (std::exchange(managedQuality, GraphicsQuality::level) == GraphicsQuality::level) return;
    for (ParticleOptionControl* control : running()) control->OnOptionChanged_();
}

void ParticleOptionControl::Control(const List<Ref<ParticleEmitter>>& emitters) {
    for (const Ref<ParticleEmitter>& emitter : emitters) {
        if (!emitter) continue;
        const Ref<ParticleOptionControl> control = emitter->object().getOrAdd<ParticleOptionControl>();
        control->ControledParticle = emitter->object().tag == Tags::KeepSFX;
        // A new one has applied the level already, before it knew of the mark.
        control->appliedQuality = unknownQuality;
        if (control->isRunning()) control->OnOptionChanged_();
    }
}

void ParticleOptionControl::whenCreated() {
    if (!particle) particle = object().get<ParticleEmitter>();
    if (particle) particleMax = std::min(particle->maxParticles, mostControlledParticles);
}

void ParticleOptionControl::whenEnabled() {
    Enlisted::whenEnabled();
    OnOptionChanged_();
}

void ParticleOptionControl::whenStarted() {
    if (managedQuality == unknownQuality) OnOptionChanged();
    if (!particle) destroy();
}

void ParticleOptionControl::OnOptionChanged_() {
    if (!particle || std::exchange(appliedQuality, managedQuality) == managedQuality) return;
    particle->emits = managedQuality >= balancedQuality || ControledParticle;
    if (particle->emits) particle->maxParticles = managedQuality > balancedQuality ? particleMax : fewParticles;
}
