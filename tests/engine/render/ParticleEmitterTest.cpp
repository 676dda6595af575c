/*
 * Checks when particles are born, how they move and when they die, by running frames or stepping
 * an emitter by hand and then looking at its particles or at a screenshot. Expected values follow
 * from the settings text given to emitter(). Control passes between the engine's frames and the
 * caller: after rewind() only advance() moves time on, until play() hands it back.
 */
#include "engine/render/ParticleEmitter.h"

#include "tests/engine/render/RenderTest.h"

namespace {

class ParticleEmitterTest : public RenderTest {
protected:
    Ref<ParticleEmitter> emitter(std::string_view settings, std::string_view place = "") {
        return spawn(concat("Emitter ", place, "\n + ParticleEmitter material={shader=UI/Picture} ", settings))
            ->get<ParticleEmitter>();
    }
};

TEST_F(ParticleEmitterTest, EmitsTheSameAtAnyFrameRate) {
    // The counts hold at any step, even one of a quarter second. Bursts looping after 0.7 seconds
    // fire at 0, 0.7 and 1.4, which makes 15. A delay of 1.25 leaves 0.75 seconds at 10 a second,
    // so 7 whole particles. Double speed makes 2 seconds count as 4: 40.8, so 40.
    const std::pair<const char*, int> afterTwoSeconds[] = {
        {"burst=5 lifetime=9", 5},
        {"burst=5 lifetime=1.9", 0},
        {"burst=5 lifetime=9 loops durationSeconds=0.7", 15},
        {"perSecond=10 lifetime=9 durationSeconds=1.55", 15},
        {"perSecond=10 lifetime=0.5 loops delaySeconds=0.03", 5},
        {"perSecond=10 lifetime=9 loops delaySeconds=1.25", 7},
        {"perSecond=10.2 lifetime=9 loops playSpeed=2", 40},
        {"perSecond=1e9 lifetime=9 loops maxParticles=2", 2},
        {"burst=5 perSecond=10 loops emits=false", 0},
        {"burst=5 lifetime=9 playsAutomatically=false", 0},
    };
    for (const int framesPerSecond : {60, 20, 4})
        for (const auto& [settings, expected] : afterTwoSeconds) {
            const auto tested = emitter(settings);
            for (int i = 0; i < 2 * framesPerSecond; ++i) frame(1.f / framesPerSecond);
            EXPECT_EQ(tested->particles().size(), expected) << settings << " at " << framesPerSecond;
        }
}

TEST_F(ParticleEmitterTest, LetsItsParticlesLiveOutTheirTimeWhenStopped) {
    const auto parent = emitter("loops perSecond=20"), child = emitter("loops perSecond=20");
    child->object().setParent(&parent->object());
    runFor(1);
    parent->stop(Emitters::thisOnly);
    runFor(0.5f);
    // The particles live for one second, so half a second after the stop the younger half of 20 is
    // left, and the emitter counts as playing until the last has gone.
    EXPECT_NEAR(parent->particles().size(), 10, 1);
    EXPECT_TRUE(parent->isPlaying());
    runFor(0.6f);
    EXPECT_FALSE(parent->isPlaying());
    EXPECT_TRUE(child->isPlaying());

    // Without an argument, stop() and clear() also reach the emitter below.
    parent->stop();
    parent->clear();
    EXPECT_FALSE(child->isAlive());
}

TEST_F(ParticleEmitterTest, BeginsAnewWhenSwitchedOnAgain) {
    const auto tested = emitter("burst=3 lifetime=9");
    runFor(2);
    tested->object().setActive(false);
    tested->object().setActive(true);
    frame();
    // Particles kept from before would make six, or three aged 2 seconds.
    ASSERT_EQ(tested->particles().size(), 3);
    EXPECT_LT(tested->particles()[0].age, 0.1f);
}

TEST_F(ParticleEmitterTest, IsSteppedByHandAloneOnceRewound) {
    const auto thrown = emitter("burst=1 lifetime=9 shape=cone spreadDegrees=0 speed=4 gravity=10", "turn=0,0,-90");
    thrown->rewind();
    runFor(1);
    EXPECT_THAT(thrown->particles(), IsEmpty());

    thrown->advance(2);
    runFor(1);
    // The turn points the cone along +x: 4 * 2 = 8. Gravity pulls down in the world whatever the
    // turn: 10 * 2 * 2 / 2 = 20. The frames run in between add nothing.
    EXPECT_THAT(thrown->object().toWorld(thrown->particles()[0].position), IsNear(Vec3{8, -20, 0}));

    thrown->play();
    runFor(1);
    EXPECT_NEAR(thrown->particles()[0].age, 3, 1e-3f);
}

TEST_F(ParticleEmitterTest, TakesItsParticlesAlongUnlessItLeavesATrail) {
    const auto carried = emitter("burst=1 size=1 color=1,0,0", "at=-30,20 scale=10");
    const auto trailing = emitter("burst=1 size=1 color=0,1,0 leavesTrail", "at=-30,-20 scale=10");
    // The particles must exist before the emitters move, or both would be born at the new place.
    frame();
    for (const auto& each : {carried, trailing}) each->object().setPosition(each->object().position() + Vec3{60, 0, 0});
    const Image shot = screenshot();
    EXPECT_THAT(at(shot, 34, 24), LooksLike(Color::red));
    EXPECT_THAT(at(shot, -26, -16), LooksLike(Color::green));
    EXPECT_THAT(at(shot, -24, -16), LooksLike(Color::black));
}

TEST_F(ParticleEmitterTest, ChangesColourAndSizeOverAParticlesLife) {
    // Half way through its life the particle has the middle colour, red, times its own yellow,
    // which gives red. Its size factor is 2, so it is 40 wide and ends at 20.
    emitter("burst=1 size=20 color=1,1,0 colorOverLife=#ffffff,#ff0000,#000000 sizeOverLife=0,4")->advance(0.5f);
    const Image shot = screenshot();
    EXPECT_THAT(at(shot, 19, -20), LooksLike(Color::red));
    EXPECT_THAT(at(shot, 21, 0), LooksLike(Color::black));
}

} // namespace
