#include "game/battle/dungeon/rooms/CutsceneObject.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/physics/Colliders.h"
#include "game/audio/GameSoundManager.h"
#include "game/battle/session/Scene3D.h"
#include "game/fx/cameras/SmoothFollow.h"

DESCRIBE_ENUM(CutsceneObject::EType, None, Elevator, TrapHole, SecretWay)
DESCRIBE(CutsceneObject, eType, boxCollider, mainPCRef, conveyPoint, conveySound, PlayIncallback, ("optional"), path,
         conveyPrefab, animationInClip, animationOutClip, outSFX, ("private"), convey, playIncallback)

bool CutsceneObject::Check(Vec3 position) const { return boxCollider->worldBounds().contains(position); }

// A room may be set up in the frame in which it is built, before this has started.
Ref<SceneObject> CutsceneObject::Convey() {
    if (!convey) {
        convey = conveyPrefab ? instantiate(conveyPrefab, conveyPoint) : SceneObject::create("Convey", conveyPoint);
        convey->setActive(false);
    }
    return convey;
}

void CutsceneObject::PlayConveySound() const { GameSoundManager::Instance()->PlaySoundSE(conveySound); }

void CutsceneObject::Attach(SceneObject& hero) const {
    hero.setParent(mainPCRef);
    hero.setLocalPosition({});
}

void CutsceneObject::PlayIn(Action done) {
    playIncallback = std::move(done);
    Play(animationInClip);
    callAfter("PlayIncallback", animationInClip ? animationInClip->lengthSeconds : 0);
}

void CutsceneObject::PlayInShake(const Ref<SmoothFollow>& camera, EType type) {
    constexpr int alongAllAxes = 6;
    if (type != EType::None) camera->DoShake(alongAllAxes, 0.3f, 0.5f, 0.2f, 0.16f, 0.02f);
}

void CutsceneObject::PlayOut() {
    PlayOutShake();
    PlayOutSFX();
    Play(animationOutClip);
}

void CutsceneObject::PlayOutShake() const { PlayInShake(Scene3D::Scene3DInstance()->MainCameraCtrl, eType); }

void CutsceneObject::PlayOutSFX() const {
    if (outSFX) outSFX->setActive(true);
}

void CutsceneObject::Play(const Ref<AnimationClip>& clip) const {
    if (clip) object().get<ClipPlayer>()->play(clip->name);
}
