#pragma once
#include "game/foundation/Engine.h"

/// Hangs the effect that carries it on a bone of a character. A projectile only starts at the bone, and stays free.
///
/// Whoever places the effect takes it out of its parent, names the `Target`, and calls `Attach`. One that is used
/// again needs the new target's bones too: hand them over, or call `InitBone_`.
class AttachBonePosition : public Component {
public:
    /// With `getProjectile` these look whether the object is a projectile. False, and nothing changes, without a
    /// target or such a bone, and for an object that has a parent already.
    bool Attach(bool getProjectile, std::string_view fallbackBoneName = {});
    bool Attach(bool getProjectile, const Ref<SceneObject>& boneTrans);
    /// Attaches it, if all that is needed is known. Its start does so unless somebody has before.
    void Initialize(bool getProjectile);
    void ResetRotation() { object().setRotation(Rotation); }
    /// Collects the bones from the target's active objects.
    void InitBone_();

    /// In any case of letters.
    std::string BoneName;
    /// From the bone: in its space, but for a projectile in the world's.
    Vec3 Offset;
    /// In the world, at the moment of attaching.
    Quat Rotation;
    /// Faces where the target faces instead.
    bool WorldSpace = true;

    Ref<SceneObject> Target;
    /// The target's bones, and their names in lower case.
    List<Ref<SceneObject>> transforms;
    List<std::string> transformNames;
    /// The one that the last `Attach` found.
    Ref<SceneObject> Bone;

private:
    static const Type description;

    void whenStarted() override;

    bool CanAttach();
    Ref<SceneObject> FindBone_() const;
    bool Attach_(bool getProjectile);

    bool initialised = false, isProjectile = false;
};
