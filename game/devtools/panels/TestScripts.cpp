#include "game/devtools/panels/TestScripts.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/input/Input.h"
#include "engine/render/ParticleEmitter.h"
#include "game/devtools/console/CommandLineUI.h"

DESCRIBE(SFXTest, Pose, Loop, WaitTime, PauseTime, Pause, ("optional"), Character, SFX, ("private"), bPlaySFX, PrePause,
         PrePoseTime)
DESCRIBE(TestCharacterMover, MoveSpeed, rotationRate, ("private"), InputVector, rotateVector)
DESCRIBE(TestDrop, dropID, Quality, DropCount)
DESCRIBE(AnimationViewer)
DESCRIBE(Bullet, ("private"), startTime)

void SFXTest::update() {
    const Ref<ClipPlayer> player = Character ? Character->get<ClipPlayer>() : nullptr;
    const Ref<ClipState> pose = player && SFX && Loop ? player->state(Pose) : nullptr;
    if (!pose) return;
    if (!pose->isPlaying()) {
        player->stop();
        pose->wrap = Wrap::once;
        player->play(Pose);
        bPlaySFX = false;
        PrePoseTime = -1;
    }
    if (pose->time() >= WaitTime && !std::exchange(bPlaySFX, true)) _BindSFX(pose->lengthSeconds());
    FollowPause(pose->time());
}

void SFXTest::_BindSFX(float lifeSeconds) {
    const Ref<SceneObject> effect = instantiate(SFX, Character);
    effect->setLocalPose({}, {}, effect->localScale());
    for (const Ref<ParticleEmitter>& emitter : effect->allBelow<ParticleEmitter>())
        if (!emitter->playsAutomatically) emitter->play();
    effect->destroy(lifeSeconds);
}

// Time stops only as the pose passes its mark, but goes on at once.
void SFXTest::FollowPause(float poseTime) {
    const bool passesMark = std::exchange(PrePoseTime, poseTime) <= PauseTime && poseTime >= PauseTime;
    if (Pause == PrePause || (Pause && !passesMark)) return;
    PrePause = Pause;
    Clocks::scaled.speed = Pause ? 0 : 1;
}

void TestCharacterMover::lateUpdate() {
    const auto axis = [](Key less, Key more) -> float { return Input::isHeld(more) - Input::isHeld(less); };
    InputVector = {axis(Key::a, Key::d), 0, axis(Key::s, Key::w)};
    rotateVector = {axis(Key::left, Key::right), axis(Key::up, Key::down)};
}

void TestCharacterMover::physicsUpdate() {
    constexpr float steepest = 89;
    SceneObject& body = object();
    if (rotateVector != Vec2()) {
        const Vec3 degrees = body.localEuler();
        const float pitch = std::remainder(degrees.x, 360.f) + rotationRate * rotateVector.y;
        body.setLocalEuler(
            {std::clamp(pitch, -steepest, steepest), degrees.y + rotationRate * rotateVector.x, degrees.z});
    }
    body.setPosition(body.position() +
                     body.rotation() * InputVector.normalized() * (MoveSpeed * Clocks::physicsStepSeconds));
}

Ref<TestDrop> TestDrop::Instance() {
    const Ref<SceneObject> holder = World::find("TestDrop");
    const Ref<TestDrop> drop = holder ? holder->get<TestDrop>() : nullptr;
    return drop && !drop->dropID.empty() ? drop : nullptr;
}

// The console gives that key the same meaning, and the two would undo each other.
void AnimationViewer::update() {
    if (Input::wasPressed(Key::p) && !CommandLineUI::hasInstance())
        Clocks::scaled.speed = Clocks::scaled.speed > 0 ? 0 : 1;
}

void Bullet::update() {
    constexpr float lifeSeconds = 2, speed = 0.8f;
    if (Clocks::real() - startTime >= lifeSeconds) object().destroy();
    else object().setPosition(object().position() + object().forward() * (speed * Clocks::scaled.delta()));
}
