/*
 * Tests tweens by spawning a box with one, letting set times pass and comparing the box with
 * values worked out by hand. slide creates the box, keeps it in the fixture and counts its
 * finishes. The tests cover settings, playing backward, clocks, handlers that interfere, and
 * tweenTo on a box already in motion.
 */
#include "engine/animation/PoseTweens.h"
#include "tests/support/EngineTest.h"

namespace {

class Tweens : public EngineTest {
protected:
    /// From x = 0 to x = 100 in one second.
    Ref<PositionTween> slide(std::string_view settings = "") {
        // The box stands at -5, not at the tween's start of 0, so that a tween which hasn't
        // touched it yet can be told from one that stands at its beginning.
        box = spawn(concat("Box at=-5,0,0\n  + PositionTween to=100,0,0 ", settings));
        const Ref<PositionTween> tween = box->get<PositionTween>();
        tween->finished += {nullptr, [this] { ++finishes; }};
        return tween;
    }
    float x() const { return box->localPosition().x; }

    Ref<SceneObject> box;
    int finishes = 0;
};

TEST_F(Tweens, FollowTheirSettings) {
    // With ease=in, half the time gives 0.25 of the way, with ease=out 0.75. A delay of 0.5 s
    // leaves 0.25 s of movement after 0.75 s. PingPong at 1.25 s is a quarter of the way back.
    const struct {
        const char* settings;
        float seconds, x;
    } cases[] = {
        {"", 0.25f, 25},
        {"durationSeconds=2", 0.5f, 25},
        {"delaySeconds=0.5", 0.25f, -5},
        {"delaySeconds=0.5", 0.75f, 25},
        {"ease=in", 0.5f, 25},
        {"ease=out", 0.5f, 75},
        {"wrap=loop", 2.25f, 25},
        {"wrap=pingPong", 1.25f, 75},
        {"wrap=hold", 1.25f, 100},
        {"enabled=false", 0.5f, -5},
    };
    for (const auto& each : cases) {
        slide(each.settings);
        runFor(each.seconds);
        EXPECT_NEAR(x(), each.x, 0.01f) << each.settings;
        box->destroyNow();
    }
    // No case may finish: some haven't reached their end, and loop, pingPong and hold have none.
    EXPECT_EQ(finishes, 0);
}

TEST_F(Tweens, EndExactlyOnceAndCanGoBack) {
    const Ref<PositionTween> tween = slide();
    frames(59);
    EXPECT_EQ(finishes, 0);
    frame();
    EXPECT_EQ(x(), 100);
    EXPECT_FALSE(tween->isPlaying());
    frames(10);
    EXPECT_EQ(finishes, 1);

    tween->playBackward();
    runFor(0.25f);
    EXPECT_NEAR(x(), 75, 0.01f);
    // Finishing goes to the end of the current direction, which is x = 0 when playing backward,
    // and counts as another finish.
    tween->finishNow();
    EXPECT_EQ(x(), 0);
    EXPECT_EQ(finishes, 2);
}

TEST_F(Tweens, StandStillWithGameTimeOnlyWhenAskedTo) {
    // Kept apart because the next slide puts its own box into the fixture.
    const Ref<SceneObject> held = &slide("clock=game")->object();
    slide();
    Clocks::scaled.speed = 0;
    runFor(0.5f);
    EXPECT_NEAR(x(), 50, 0.01f);
    // The tween has placed the box at its start, 0 rather than -5, but gets no further while game
    // time stands still.
    EXPECT_EQ(held->localPosition().x, 0);
}

TEST_F(Tweens, MayBeRestartedOrDestroyedByTheirFinishHandler) {
    const Ref<PositionTween> tween = slide();
    // Added after the counter from slide, so finishes already includes the current one: the first
    // finish restarts, at 1 s, and the second destroys the box, at 2 s.
    tween->finished += {tween, [&] { finishes == 1 ? tween->restart() : box->destroyNow(); }};
    runFor(1.5f);
    EXPECT_NEAR(x(), 50, 0.01f);
    runFor(1);
    EXPECT_EQ(finishes, 2);
    EXPECT_FALSE(box);
}

TEST_F(Tweens, WithoutADurationEndInsideTheCall) {
    slide("durationSeconds=0 enabled=false")->playForward();
    EXPECT_EQ(x(), 100);
    EXPECT_EQ(finishes, 1);
}

TEST_F(Tweens, TweenToTakesOverFromTheCurrentValue) {
    slide("ease=in wrap=loop");
    runFor(0.5f);
    tweenTo<PositionTween>(*box, {45, 0, 0}, 1);
    tweenTo<ScaleTween>(*box, {3, 3, 3}, 1);
    tweenTo<RotationTween>(*box, {0, 0, 540}, 1);
    runFor(0.5f);
    // The loop left the box at 25, and half of the way from there to 45 is 35. Had ease=in stayed
    // in force, it would be 30.
    EXPECT_NEAR(x(), 35, 0.01f);
    EXPECT_THAT(box->localScale(), IsNear(Vec3{2, 2, 2}));
    // The angle runs through the full 540 degrees and doesn't take the shorter way round.
    EXPECT_NEAR(box->localEuler().z, 270, 0.01f);
    runFor(1);
    // 1.5 s have passed since tweenTo asked for one second, yet the handler added by slide hasn't
    // been called.
    EXPECT_EQ(finishes, 0);
}

TEST(Eases, GoFromZeroToOneWithoutAJump) {
    // Goes through the enumerators, so a new ease is covered without a change here. Steps are
    // 0.001 apart, so the tolerance permits ten times the average slope.
    for (const Type::Enumerator& each : typeOf<Ease>().enumerators)
        for (int step = 0; step < 1000; ++step)
            ASSERT_NEAR(eased(Ease(each.number), step / 1000.f), eased(Ease(each.number), (step + 1) / 1000.f), 0.01f)
                << each.name << " at " << step;
}

} // namespace
