/*
 * Stores the pose of the joint's object as seen from the connected body.
 */
#include "engine/physics/SwingJoint.h"

namespace engine {

DESCRIBE(SwingJoint, anchor, twistAxis, swingAxis, lowTwistDegrees, highTwistDegrees, swingDegrees, sideSwingDegrees,
         ("optional"), ("connectedBody", &Self::other), ("private"), restPosition, restRotation)

void SwingJoint::connect(const Ref<RigidBody>& body) {
    other = body;
    // Connecting to nothing clears the link but leaves the last rest pose as it was.
    if (!other) return;
    const Quat intoOther = other->object().rotation().inverse();
    restPosition = intoOther * (object().position() - other->object().position());
    restRotation = intoOther * object().rotation();
}

} // namespace engine
