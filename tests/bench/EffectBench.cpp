/*
 * Measures 500 effects that follow walkers, 20 trails on a turning wheel, and the way of an effect
 * out of the pool and back. The first two move their subjects before each frame, so that there is
 * something to follow and to draw out.
 */
#include "game/fx/effects/FakeParentManager.h"
#include "game/fx/effects/GameSFX.h"
#include "game/fx/effects/SFXPools.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

using EffectBench = EngineTest;

TEST_F(EffectBench, FiveHundredFollowers) {
    // One long-lived particle each, so that none runs out during the 201 measured frames.
    addFile("SFX/mark.tree", "mark\n  + ParticleEmitter burst=1 lifetime=100 durationSeconds=100");
    const Ref<SceneObject> crowd = spawn("Crowd\n  Walker{} repeat=50 step=1,0");
    // The remainder spreads the effects evenly, ten to each of the 50 walkers.
    for (int i = 0; i < 500; ++i)
        FakeParentManager::Instance()->Add(SFXPools::Instance()->GetPoolSFX("mark", false, SFXPools::GeneralFolder),
                                           crowd->children()[i % 50]);
    // Moving the parent moves all walkers at once, so every effect has a new place to follow to.
    const auto step = [&] {
        crowd->setPosition(crowd->position() + Vec3::right * 0.1f);
        frame();
    };
    reportBudget("a frame of 500 following effects", millisecondsOf(step, 201), 0.2);
    reportBudget("allocations in it", allocationsDuring(step), 0, "");
}

TEST_F(EffectBench, TwentyTrails) {
    const Ref<SceneObject> wheel = spawn("Wheel\n  Blade{} repeat=20 step=1,0\n    + XMotionTrail m_refEndPoint=0,0,2");
    const auto step = [&] {
        // The angle comes from the frame's number, 10 degrees a frame, so the wheel turns once in
        // 36 frames.
        wheel->setLocalEuler({0, 10.f * Clocks::frame(), 0});
        frame();
    };
    reportBudget("a frame of 20 trails", millisecondsOf(step, 201), 0.2);
    reportBudget("allocations in it", allocationsDuring(step), 0, "");
}

TEST_F(EffectBench, APooledCopy) {
    const auto thousandHits = [] {
        for (int i = 0; i < 1000; ++i)
            SFXPools::Instance()->GetPoolSFX("hit_slash", true, SFXPools::CharacterFolder)->Stop();
    };
    // A thousand rounds in 2 milliseconds are 2 microseconds for each, so the figure can be given
    // in us without a division.
    reportBudget("taking and parking a hit's sparks", millisecondsOf(thousandHits), 2, "us");
    reportBudget("allocations in 1,000 of them", allocationsDuring(thousandHits), 0, "");
}

} // namespace
