#include "engine/animation/SpringBones.h"

namespace engine {

DESCRIBE(SpringBones, tip, stiffness, damping, gravity, limitDegrees, ("optional"), root, ("private"), joints)

void SpringBones::whenEnabled() {
    joints.clear();
    for (Ref<SceneObject> bone = root ? root : &object(); bone;) {
        const Ref<SceneObject> next = bone->children().empty() ? nullptr : bone->children().front();
        const Vec3 end = next ? next->localPosition() : tip;
        joints.add({bone, end, bone->toWorld(end), {}, bone->localRotation(), bone->localRotation()});
        bone = next;
    }
}

// A bone that no clip moves would otherwise take the last frame's swing for its pose.
void SpringBones::restorePose() {
    for (const Joint& joint : joints)
        if (joint.bone && joint.bone->localRotation() == joint.swung) joint.bone->setLocalRotation(joint.posed);
}

void SpringBones::lateUpdate() {
    for (Joint& joint : joints)
        if (joint.bone) swing(joint, Clocks::scaled.delta());
}

void SpringBones::swing(Joint& joint, float seconds) const {
    SceneObject& bone = *joint.bone;
    const Vec3 pivot = bone.position(), atRest = bone.toWorld(joint.tip) - pivot;

    // The step is solved for the speed at its end, which no stiffness and no long frame can make overshoot for ever.
    const Vec3 pull = (pivot + atRest - joint.weight) * stiffness - Vec3::up * gravity;
    joint.velocity = (joint.velocity + pull * seconds) / (1 + damping * seconds + stiffness * seconds * seconds);
    const Vec3 wanted = joint.weight + joint.velocity * seconds - pivot;

    const float degrees = angleDegrees(atRest, wanted);
    const Quat turn = degrees > 0 ? mix(Quat(), Quat::between(atRest, wanted), limitDegrees / degrees) : Quat();
    // At the limit the weight is dragged along, and keeps no speed of its own; so a jump across the room flings
    // nothing.
    if (degrees > limitDegrees) joint.velocity = {};
    joint.weight = pivot + turn * atRest;
    joint.posed = bone.localRotation();
    bone.setRotation(turn * bone.rotation());
    joint.swung = bone.localRotation();
}

} // namespace engine
