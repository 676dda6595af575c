#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Collider;
class RigidBody;
class SwingJoint;
} // namespace engine

/// What was authored for one bone of a ragdoll, from which its body and joint can be made any number of times.
class RagdollComponent : public Object {
public:
    /// The bone must have a rigid body.
    explicit RagdollComponent(SceneObject& authored);
    bool IsRoot() const { return !m_ConectBody; }

    /// Into the pose that it was authored in, and back into the one that it had before.
    void ResetTPose();
    void ResetTransform();
    void ResetHierarchy();
    void ResetRigidBody();
    /// After all bones have their bodies.
    void ResetCharJoint();
    /// While its collider is on, the bone lies on that layer.
    void ResetCollider(int layer);
    void RemoveJoint();
    void RemoveBody();

    Ref<SceneObject> bone;
    /// These two are absent while the monster lives.
    Ref<RigidBody> rigidbody;
    Ref<SwingJoint> charjoint;
    Ref<Collider> collider;

private:
    Ref<SceneObject> m_ParentTrans, m_ConectBody;
    int ownLayer;
    Vec3 m_vTPos, m_vTempPos;
    Quat m_vTRot, m_vTempRot;
    float m_fMass, m_fDrag, m_fAngularDrag;
    Vec3 m_vAnchor, m_vAxis, m_vSwingAxis;
    float m_fLowTwist = 0, m_fHighTwist = 0, m_fSwing1 = 0, m_fSwing2 = 0;
};

/// Lets a dead monster tumble as a ragdoll, when its model has rigid bodies, colliders and joints on its bones.
///
/// A living monster must not have those parts, or physics would fight its clips. So `InitRagdollComponents_` notes them
/// and takes them off, `StartRagdoll` makes them anew, and disabling the component, as the pool does, takes them off
/// again and puts the skeleton back in order.
class ReRagdoll : public Component {
public:
    enum class RegagdollState { Animation, Ragdoll };
    enum class ForceMode { Force, Impulse };

    /// Only the first call notes the parts.
    void InitRagdollComponents_();
    /// Throws every part upward, and at random with or against the direction on the ground.
    void StartRagdoll(Vec3 direction, ForceMode mode);
    void CleanRagdollComponents();
    int RagdollPartCount() const { return m_RagdollPart.size(); }

    RegagdollState m_State = RegagdollState::Animation;
    /// Nothing in a model without that bone.
    Ref<SceneObject> m_Hips;

private:
    static const Type description;

    void whenDisabled() override { CleanRagdollComponents(); }
    void ResetRagdoll_();

    List<Ref<RagdollComponent>> m_RagdollPart;
};
