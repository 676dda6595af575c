#pragma once
#include "game/foundation/Engine.h"

// Small components for test and art scenes. Nothing in the game adds them.

/// Plays a character's pose over and over, with an effect at one moment of it.
class SFXTest : public Component {
public:
    std::string Pose;
    Ref<SceneObject> Character;
    /// The effect's template.
    Ref<SceneObject> SFX;
    bool Loop = true;
    /// Seconds into the pose: when the effect comes, and where `Pause` stops the time.
    float WaitTime = 0, PauseTime = 0;
    bool Pause = false;

private:
    static const Type description;

    void update() override;
    void _BindSFX(float lifeSeconds);
    void FollowPause(float poseTime);

    bool bPlaySFX = false, PrePause = false;
    float PrePoseTime = -1;
};

/// Flies its object about, such as a camera: W, A, S and D move it, and the arrows turn it.
class TestCharacterMover : public Component {
public:
    float MoveSpeed = 5;
    /// Degrees for each physics step.
    float rotationRate = 5;

private:
    static const Type description;

    void lateUpdate() override;
    void physicsUpdate() override;

    Vec3 InputVector;
    Vec2 rotateVector;
};

/// Names a drop for a test to use. It lies on an object called "TestDrop".
class TestDrop : public Component {
public:
    /// Nothing unless there is an active one that names a drop.
    static Ref<TestDrop> Instance();

    std::string dropID;
    int Quality = 1, DropCount = 1;

private:
    static const Type description;
};

/// The key P stops the game's time, to look at a pose, and lets it go on.
class AnimationViewer : public Component {
    static const Type description;

    void update() override;
};

/// Flies slowly ahead for two real seconds.
class Bullet : public Component {
    static const Type description;

    void whenStarted() override { startTime = Clocks::real(); }
    void update() override;

    double startTime = 0;
};
