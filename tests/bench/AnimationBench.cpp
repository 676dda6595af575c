/*
 * Measures a frame in which 60 skeletons each blend two looping clips, and demands that such a
 * frame allocates nothing. All figures share the two clips, whose tracks find their bones by name,
 * so the objects must be named as the tracks are.
 */
#include "engine/animation/ClipPlayer.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

using AnimationBench = EngineTest;

constexpr int boneCount = 60;

/// Thirty keys a second for the position and the rotation of every bone.
Ref<AnimationClip> swayingClip(float degrees) {
    const Ref<AnimationClip> clip = make<AnimationClip>();
    clip->wrap = Wrap::loop;
    for (int bone = 0; bone < boneCount; ++bone) {
        Track moves{.target = concat("Bone", bone)}, turns{.target = moves.target, .channel = Channel::rotation};
        // The 31 keys run from 0 to 1 second with both ends included. At 2 degrees a key, the last
        // one stands at 60 degrees.
        for (int key = 0; key <= 30; ++key) {
            const Quat turn = Quat::fromEuler({degrees * key, 0, 0});
            moves.keys.add({key / 30.f, {0, key / 30.f, 0}});
            turns.keys.add({key / 30.f, {turn.x, turn.y, turn.z, turn.w}});
        }
        clip->addTrack(moves);
        clip->addTrack(turns);
    }
    return clip;
}

TEST_F(AnimationBench, SixtySkeletonsOfSixtyBones) {
    const Ref<AnimationClip> walk = swayingClip(1), run = swayingClip(2);
    for (int figure = 0; figure < 60; ++figure) {
        List<Ref<SceneObject>> bones{SceneObject::create("Figure")};
        // The figure itself is bones[0], so Bone0 is bones[1]. Halving gives a branching tree:
        // Bone0 and Bone1 hang on the figure, Bone2 and Bone3 on Bone0.
        for (int bone = 0; bone < boneCount; ++bone)
            bones.add(SceneObject::create(concat("Bone", bone), bones[bone / 2]));
        const Ref<ClipPlayer> player = bones[0]->add<ClipPlayer>();
        player->addClip(walk, "walk");
        player->addClip(run, "run");
        player->blend("walk", 0.5f);
        player->blend("run", 0.5f);
    }
    // What is set up on first use is done in these frames and stays out of the measurement.
    frames(2);
    reportBudget("60 skeletons of 60 bones, two clips blended", millisecondsOf([&] { frame(); }), 1.5);
    EXPECT_EQ(allocationsDuring([&] { frame(); }), 0);
}

} // namespace
