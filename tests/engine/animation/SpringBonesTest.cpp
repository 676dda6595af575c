/*
 * Runs a cape of two joined bones under a hero, moves the hero and looks at the direction in which
 * the cape hangs. At rest that is straight down.
 */
#include "engine/animation/SpringBones.h"

#include "tests/support/EngineTest.h"

namespace {

class SpringBonesTest : public EngineTest {
protected:
    Vec3 hanging() const { return -cape->up(); }

    const Ref<SceneObject> hero =
        spawn("Hero\n  + SpringBones root=Cape tip=0,-1,0\n  Cape at=0,2,0\n    Hem at=0,-1,0");
    const Ref<SceneObject> cape = hero->find("Cape");
};

TEST_F(SpringBonesTest, AChainTrailsBehindARunAndSettles) {
    for (int i = 0; i < 90; ++i, frame()) hero->setPosition(hero->position() + Vec3::forward * 4 * frameSeconds);
    EXPECT_LT(hanging().z, -0.3f);
    // Swinging may turn the bone but not stretch it.
    EXPECT_NEAR(distance(cape->position(), hero->find("Cape/Hem")->position()), 1, 1e-4);

    runFor(3);
    EXPECT_THAT(hanging(), IsWithin(-Vec3::up, 0.01f));
}

TEST_F(SpringBonesTest, AJumpAcrossTheRoomStaysWithinTheLimitAndDisablingGivesThePoseBack) {
    frame();
    hero->setPosition({500, 0, 0});
    // The limit must hold whatever a frame's length, so a usual, a very long and a tiny one follow
    // the jump.
    for (const float seconds : {frameSeconds, 0.3f, 0.001f}) {
        frame(seconds);
        EXPECT_LE(angleDegrees(hanging(), -Vec3::up), 60.1f);
    }
    // Jumping back leaves the cape bent, so that disabling has something to undo.
    hero->setPosition({});
    frame();
    EXPECT_GT(angleDegrees(hanging(), -Vec3::up), 50);
    hero->get<SpringBones>()->setEnabled(false);
    EXPECT_THAT(hanging(), IsNear(-Vec3::up));
}

} // namespace
