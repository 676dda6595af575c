#include "game/battle/characters/monster/ReRagdoll.h"

#include "engine/physics/Collider.h"
#include "engine/physics/SwingJoint.h"
#include "game/foundation/logging/DebugFight.h"

DESCRIBE(ReRagdoll, ("private"), m_State, m_Hips, m_RagdollPart)

namespace {

constexpr float pushPerMass = 5, leastLift = 1.2f, mostLift = 2;

float EitherWay(float push) { return Random::shared().fraction() > 0.5f ? -push : push; }

} // namespace

RagdollComponent::RagdollComponent(SceneObject& authored)
    : bone(&authored), rigidbody(authored.get<RigidBody>()), charjoint(authored.get<SwingJoint>()),
      collider(authored.get<Collider>()), m_ParentTrans(authored.parent()), ownLayer(authored.layer()),
      m_vTPos(authored.localPosition()), m_vTRot(authored.localRotation()), m_fMass(rigidbody->mass),
      m_fDrag(rigidbody->drag), m_fAngularDrag(rigidbody->angularDrag) {
    if (!charjoint || !charjoint->connectedBody()) return;
    m_ConectBody = &charjoint->connectedBody()->object();
    m_vAnchor = charjoint->anchor;
    m_vAxis = charjoint->twistAxis;
    m_vSwingAxis = charjoint->swingAxis;
    m_fLowTwist = charjoint->lowTwistDegrees;
    m_fHighTwist = charjoint->highTwistDegrees;
    m_fSwing1 = charjoint->swingDegrees;
    m_fSwing2 = charjoint->sideSwingDegrees;
}

void RagdollComponent::ResetTPose() {
    m_vTempPos = bone->localPosition();
    m_vTempRot = bone->localRotation();
    bone->setLocalPose(m_vTPos, m_vTRot, bone->localScale());
}

void RagdollComponent::ResetTransform() { bone->setLocalPose(m_vTempPos, m_vTempRot, bone->localScale()); }

void RagdollComponent::ResetHierarchy() {
    if (m_ParentTrans && bone->parent() != m_ParentTrans) bone->setParent(m_ParentTrans);
}

void RagdollComponent::ResetRigidBody() {
    if (!rigidbody) rigidbody = bone->add<RigidBody>();
    rigidbody->mass = m_fMass;
    rigidbody->drag = m_fDrag;
    rigidbody->angularDrag = m_fAngularDrag;
    rigidbody->isKinematic = false;
}

void RagdollComponent::ResetCharJoint() {
    if (IsRoot()) return;
    if (!charjoint) charjoint = bone->add<SwingJoint>();
    charjoint->connect(m_ConectBody->get<RigidBody>());
    charjoint->anchor = m_vAnchor;
    charjoint->twistAxis = m_vAxis;
    charjoint->swingAxis = m_vSwingAxis;
    charjoint->lowTwistDegrees = m_fLowTwist;
    charjoint->highTwistDegrees = m_fHighTwist;
    charjoint->swingDegrees = m_fSwing1;
    charjoint->sideSwingDegrees = m_fSwing2;
}

void RagdollComponent::ResetCollider(int layer) {
    bone->setLayer(layer);
    if (collider) collider->setEnabled(true);
}

void RagdollComponent::RemoveJoint() {
    if (!charjoint) return;
    charjoint->connect(nullptr);
    charjoint->destroyNow();
}

void RagdollComponent::RemoveBody() {
    if (rigidbody) rigidbody->destroyNow();
    if (collider) collider->setEnabled(false);
    bone->setLayer(ownLayer);
}

void ReRagdoll::InitRagdollComponents_() {
    if (m_RagdollPart.empty()) {
        for (const Ref<RigidBody>& body : object().allBelow<RigidBody>(Search::includeInactive)) {
            SceneObject& bone = body->object();
            if (body == bone.get<RigidBody>()) m_RagdollPart.add(make<RagdollComponent>(bone));
            else
                DebugFight::LogError("<_InitRagdollComponents> m_RagdollPart: ", bone.name, " already exist on ",
                                     object().name);
        }
        m_Hips = object().findDescendant("Hips");
    }
    CleanRagdollComponents();
}

void ReRagdoll::CleanRagdollComponents() {
    m_RagdollPart.removeIf([](const Ref<RagdollComponent>& part) { return !part->bone; });
    for (const Ref<RagdollComponent>& part : m_RagdollPart) part->RemoveJoint();
    for (const Ref<RagdollComponent>& part : m_RagdollPart) {
        part->RemoveBody();
        part->ResetHierarchy();
        part->ResetTPose();
    }
    m_State = RegagdollState::Animation;
}

// A joint's limits count from the pose in which it was connected. So the parts are made in the authored pose, and only
// then do the bones go back to that of the moment of death.
void ReRagdoll::ResetRagdoll_() {
    m_RagdollPart.removeIf([](const Ref<RagdollComponent>& part) { return !part->bone; });
    for (const Ref<RagdollComponent>& part : m_RagdollPart) part->ResetTPose();
    for (const Ref<RagdollComponent>& part : m_RagdollPart) part->ResetRigidBody();
    for (const Ref<RagdollComponent>& part : m_RagdollPart) part->ResetCharJoint();
    for (const Ref<RagdollComponent>& part : m_RagdollPart) part->ResetCollider(object().layer());
    for (const Ref<RagdollComponent>& part : m_RagdollPart) part->ResetTransform();
}

void ReRagdoll::StartRagdoll(Vec3 direction, ForceMode mode) {
    setEnabled(true);
    if (m_State != RegagdollState::Ragdoll) ResetRagdoll_();

    const float lift = Random::shared().range(leastLift, mostLift);
    for (const Ref<RagdollComponent>& part : m_RagdollPart) {
        if (!part->rigidbody) continue;
        const Vec3 push =
            Vec3{EitherWay(direction.x), lift, EitherWay(direction.z)} * (part->rigidbody->mass * pushPerMass);
        if (mode == ForceMode::Impulse) part->rigidbody->addImpulse(push);
        else part->rigidbody->addForce(push);
    }
    m_State = RegagdollState::Ragdoll;
}
