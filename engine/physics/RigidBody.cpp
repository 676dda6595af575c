/*
 * Collects pushes between physics steps: the linear part goes into the velocity at once, the
 * turning part waits as sums for SimulatedBody::readScene().
 */
#include "engine/physics/RigidBody.h"

#include "engine/physics/Solid.h"

namespace engine {

DESCRIBE(RigidBody, mass, drag, angularDrag, usesGravity, isKinematic, velocity, angularVelocity, ("private"),
         offCenterImpulse, offCenterMoment, solids)

void RigidBody::addImpulse(Vec3 impulse) {
    if (!isKinematic && mass > 0) velocity += impulse / mass;
}

void RigidBody::addImpulseAt(Vec3 impulse, Vec3 point) {
    if (isKinematic) return;
    addImpulse(impulse);
    offCenterImpulse += impulse;
    // Around the world's origin, because the mass centre is known only to the step that moves the
    // sum there.
    offCenterMoment += cross(point, impulse);
}

void RigidBody::whenDisabled() {
    Enlisted::whenDisabled();
    velocity = angularVelocity = offCenterImpulse = offCenterMoment = {};
}

} // namespace engine
