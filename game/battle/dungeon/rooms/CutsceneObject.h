#pragma once
#include "game/foundation/Engine.h"

class SmoothFollow;
namespace engine {
class AnimationClip;
class BoxCollider;
} // namespace engine

/// An elevator, a trap hole or a secret way in a room's model. `CutsceneObjectManager` lets the hero use it.
class CutsceneObject : public Component {
public:
    enum class EType { None, Elevator, TrapHole, SecretWay };

    /// Whether it can be used from there.
    bool Check(Vec3 position) const;
    /// The marker that shows that it can be used.
    Ref<SceneObject> Convey();
    void PlayConveySound() const;
    /// The hero rides along from now on.
    void Attach(SceneObject& hero) const;

    /// Its arrival.
    void PlayIn(Action done);
    void PlayIncallback() { playIncallback.callIfSet(); }
    static void PlayInShake(const Ref<SmoothFollow>& camera, EType type);
    /// Its leaving.
    void PlayOut();
    void PlayOutShake() const;
    void PlayOutSFX() const;

    EType eType = EType::None;
    /// Where it can be used.
    Ref<BoxCollider> boxCollider;
    /// Where the hero stands on it.
    Ref<SceneObject> mainPCRef;
    /// Its marker's place and template, and what is heard when that appears.
    Ref<SceneObject> conveyPoint, conveyPrefab;
    std::string conveySound;
    /// Played by the `ClipPlayer` on its object.
    Ref<AnimationClip> animationInClip, animationOutClip;
    /// Switched on when it leaves.
    Ref<SceneObject> outSFX;
    /// The waypoints of a secret way.
    List<Ref<SceneObject>> path;

private:
    static const Type description;

    void whenStarted() override { Convey(); }
    void Play(const Ref<AnimationClip>& clip) const;

    Ref<SceneObject> convey;
    Action playIncallback;
};
