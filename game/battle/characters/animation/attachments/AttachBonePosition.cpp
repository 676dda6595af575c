#include "game/battle/characters/animation/attachments/AttachBonePosition.h"

#include "game/battle/combat/projectiles/ProjectileComponent.h"

DESCRIBE(AttachBonePosition, BoneName, Offset, Rotation, WorldSpace, ("private"), Target, transforms, transformNames,
         Bone, initialised, isProjectile)

void AttachBonePosition::whenStarted() {
    if (!initialised) Initialize(true);
}

void AttachBonePosition::Initialize(bool getProjectile) { Attach(getProjectile); }

bool AttachBonePosition::CanAttach() {
    if (!std::exchange(initialised, true)) BoneName = toLower(BoneName);
    if (transforms.empty()) InitBone_();
    return Target && !object().parent();
}

bool AttachBonePosition::Attach(bool getProjectile, std::string_view fallbackBoneName) {
    if (!CanAttach()) return false;
    Bone = FindBone_();
    if (!Bone && !fallbackBoneName.empty()) {
        BoneName = toLower(fallbackBoneName);
        Bone = FindBone_();
    }
    return Attach_(getProjectile);
}

bool AttachBonePosition::Attach(bool getProjectile, const Ref<SceneObject>& boneTrans) {
    if (!CanAttach()) return false;
    Bone = boneTrans;
    return Attach_(getProjectile);
}

Ref<SceneObject> AttachBonePosition::FindBone_() const { return transforms.valueOr(transformNames.indexOf(BoneName)); }

bool AttachBonePosition::Attach_(bool getProjectile) {
    if (!Bone) return false;
    if (getProjectile && !isProjectile) isProjectile = object().get<ProjectileComponent>() != nullptr;
    if (!isProjectile) object().setParent(Bone);
    object().setLocalPose(isProjectile ? Bone->position() + Offset : Offset);
    object().setRotation(WorldSpace ? Quat::lookingAlong(Target->forward()) : Rotation);
    return true;
}

void AttachBonePosition::InitBone_() {
    transforms.clear();
    transformNames.clear();
    const auto note = [this](SceneObject& bone) {
        transforms.add(&bone);
        transformNames.add(toLower(bone.name));
    };
    if (Target) Target->visitTree(note, Search::activeOnly);
}
