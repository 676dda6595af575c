/*
 * Steps the emitter by hand with the unscaled clock's delta, starting afresh at each enabling;
 * without an emitter given or found, the component destroys itself.
 */
#include "game/fx/effects/interface/ParticaleOnPause.h"

#include "engine/render/ParticleEmitter.h"
#include "game/battle/session/PauseController.h"

DESCRIBE(ParticaleOnPause, ("optional"), particle)

void ParticaleOnPause::whenCreated() {
    if (!particle) particle = object().get<ParticleEmitter>();
    if (!particle) destroy();
}

void ParticaleOnPause::whenEnabled() {
    if (particle) particle->rewind(Emitters::thisOnly);
}

void ParticaleOnPause::update() {
    if (particle && !PauseController::Instance()->UIPause())
        particle->advance(Clocks::unscaled.delta(), Emitters::thisOnly);
}
