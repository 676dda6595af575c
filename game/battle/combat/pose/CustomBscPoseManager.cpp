#include "game/battle/combat/pose/CustomBscPoseManager.h"

#include "game/battle/characters/controller/CharController.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/combat/pose/CustomBscPoseAnimation.h"
#include "game/battle/combat/pose/CustomBscPoseController.h"
#include "game/battle/combat/skills/FightEffect.h"

DESCRIBE(CustomBscPoseManager, ("private"), poses, _forwardZTransform, dList)

using PoseRef = Ref<CustomBscPoseController>;

Ref<CustomBscPoseManager> CustomBscPoseManager::Instance() {
    if (!_Instance) _Instance = SceneObject::create("CustomBscPoseManager")->add<CustomBscPoseManager>();
    return _Instance;
}

void CustomBscPoseManager::whenDestroyed() {
    if (_Instance == this) _Instance = nullptr;
}

PoseRef CustomBscPoseManager::CreateCustomBscPose(const Ref<FightEffect>& effect, const Ref<CharController>& caster,
                                                  const Ref<SceneObject>& place, const BscFrameData* event) {
    if (!caster->object().isActive() || IsStackLimit(*effect)) return nullptr;
    const std::optional<Vec3> position = TryGetPosition(*effect, *caster, place ? *place : caster->object(), event);
    const PoseRef pose = position ? GetPoseCtrl(effect, *caster) : nullptr;
    if (!pose) return nullptr;

    pose->object().setPosition(*position);
    pose->SetForward(caster->Face());
    pose->object().setActive(true);
    pose->Reset();
    pose->Play();
    return pose;
}

PoseRef CustomBscPoseManager::GetPoseCtrl(const Ref<FightEffect>& effect, CharController& caster) {
    // One whose effects still show would take them along to its new place.
    if (const PoseRef* idle = poses.findIf([&](const PoseRef& pose) {
            return pose->IsOf(effect->EffectID(), caster.instanceId()) && !pose->IsPlaying() &&
                   pose->animation->IsSFXsEmpty();
        }))
        return *idle;

    const PoseRef pose = CharMaker::CreateCustomBscPose();
    if (!pose) return nullptr;
    pose->Init(*effect);
    pose->object().setParent(&object());
    pose->object().setActive(false);
    pose->object().name = concat(caster.object().name, "/Ctrl");
    return poses.add(pose);
}

bool CustomBscPoseManager::IsStackLimit(const FightEffect& effect) const {
    const auto counts = [&](const PoseRef& pose) { return pose->effectID == effect.EffectID() && pose->IsPlaying(); };
    return effect.StackLimit() > 0 && std::ranges::count_if(poses, counts) >= effect.StackLimit();
}

void CustomBscPoseManager::ChangeSpeed(float speed) {
    for (const PoseRef& pose : poses) pose->animation->SetAnimationSpeed(speed);
}

bool CustomBscPoseManager::HaveSummonEvent(CampType camp) const {
    return poses.findIf([camp](const PoseRef& pose) { return pose->HaveSummonEvent(camp); });
}

void CustomBscPoseManager::Close(int effectID, int ownerInstanceID) {
    const auto isOurs = [&](const PoseRef& pose) {
        return pose->effectID == effectID && pose->ownerInstanceID == ownerInstanceID;
    };
    if (poses.findIf([&](const PoseRef& pose) { return isOurs(pose) && pose->IsPlaying() && pose->IsOwnerDead(); }))
        return;
    poses.removeIf([&](const PoseRef& pose) {
        const bool goes = isOurs(pose) && pose->IsOwnerDead();
        if (goes) pose->object().destroy();
        return goes;
    });
}

void CustomBscPoseManager::Close(const Ref<IController>& owner) {
    List<int> effectIDs;
    for (const PoseRef& pose : poses) {
        if (pose->ownerInstanceID != owner->instanceId()) continue;
        pose->hasOwnerLeft = true;
        effectIDs.add(pose->effectID);
    }
    for (const int effectID : effectIDs) Close(effectID, owner->instanceId());
}

void CustomBscPoseManager::Clear() {
    for (const PoseRef& pose : std::exchange(poses, {})) pose->object().destroy();
}
