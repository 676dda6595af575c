#pragma once
#include "engine/physics/RigidBody.h"

namespace engine {

/// Hangs the rigid body of its object on another, as a limb hangs on the trunk. The two don't collide. It holds while
/// both bodies run. Its limits count from the pose that the two had when they were connected.
class SwingJoint final : public Component {
public:
    /// In the space of the joint's object.
    Vec3 anchor;
    Vec3 twistAxis = Vec3::right;
    Vec3 swingAxis = Vec3::up;

    float lowTwistDegrees = -20, highTwistDegrees = 70;
    /// To either side: around the swing axis, and around the axis across both.
    float swingDegrees = 40, sideSwingDegrees = 40;

    Ref<RigidBody> connectedBody() const { return other; }
    /// Takes the present pose as the one at rest. Nothing lets go.
    void connect(const Ref<RigidBody>& body);

private:
    friend class Simulation;
    static const Type description;

    void whenCreated() override { connect(other); }

    Ref<RigidBody> other;
    /// The pose at rest, seen from the connected body, at the scale of the world.
    Vec3 restPosition;
    Quat restRotation;
};

} // namespace engine
