#pragma once
#include "engine/scene/Enlisted.h"
#include "engine/scene/Scene.h"

namespace engine {

class Solid;

/// Lets gravity, pushes and collisions move its object, in the physics steps. Its form is that of the colliders on
/// and below the object that no nearer body claims. Code may still set the object's pose, and every field, at any time.
class RigidBody final : public Enlisted<RigidBody> {
public:
    float mass = 1;
    /// The share of its speed, and of its spin, that it loses in a second, for small values.
    float drag = 0;
    float angularDrag = 0.05f;
    bool usesGravity = true;
    /// Only code and clips move it, and it pushes other bodies aside.
    bool isKinematic = false;

    Vec3 velocity;
    /// Radians a second, around the world's axes.
    Vec3 angularVelocity;

    /// Changes the velocity at once, by the impulse over the mass.
    void addImpulse(Vec3 impulse);
    /// The same at a point of the world, which also sets it spinning in the next physics step.
    void addImpulseAt(Vec3 impulse, Vec3 point);
    /// Pushes for the length of one physics step.
    void addForce(Vec3 force) { addImpulse(force * Clocks::physicsStepSeconds); }

private:
    friend class SimulatedBody;
    friend class Simulation;
    static const Type description;

    void whenDisabled() override;

    /// The sums of what `addImpulseAt` got since the last step; the moment is around the world's origin.
    Vec3 offCenterImpulse, offCenterMoment;
    /// Those that form it in the current physics step.
    List<Ref<Solid>> solids;
};

} // namespace engine
