/*
 * Runs effect components on small spawned trees and compares the outcome with values worked out
 * from their settings. Sixty frames make a second, so 30 frames count as half a second in the
 * sums. The torch and the rat have no exact expected path; they are held to bounds instead, and
 * must stay within them and still move enough.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/GraphicsQuality.h"
#include "engine/render/Light.h"
#include "engine/render/ParticleEmitter.h"
#include "game/fx/effects/ParticleOptionControl.h"
#include "tests/support/EngineTest.h"

namespace {

using EffectScriptsTest = EngineTest;

TEST_F(EffectScriptsTest, EachQualityLevelGivesItsParticleLimits) {
    const List<Ref<ParticleEmitter>> emitters = spawn(R"(Room
  Dust
    + ParticleEmitter
  Flame tag=KeepSFX
    + ParticleEmitter maxParticles=6)")
                                                    ->allBelow<ParticleEmitter>();
    // An emitter that does not emit counts as 0, whatever its maxParticles says.
    const auto limits = [&] {
        return List<int>{emitters[0]->emits * emitters[0]->maxParticles,
                         emitters[1]->emits * emitters[1]->maxParticles};
    };
    const auto choose = [](int level) {
        GraphicsQuality::level = level;
        ParticleOptionControl::OnOptionChanged();
    };
    choose(0);
    ParticleOptionControl::Control(emitters);
    EXPECT_THAT(limits(), ElementsAre(0, 2));
    // The tagged emitter keeps 2 particles where the other one stops, and level 3 gives it its own
    // 6 back.
    for (const auto& [level, dust, flame] : {std::array{3, 10, 6}, {2, 2, 2}, {1, 0, 2}}) {
        choose(level);
        EXPECT_THAT(limits(), ElementsAre(dust, flame)) << level;
    }

    // A change of level made while the object is inactive must show once it is active again.
    emitters[0]->object().setActive(false);
    choose(3);
    emitters[0]->object().setActive(true);
    EXPECT_THAT(limits(), ElementsAre(10, 6));
}

TEST_F(EffectScriptsTest, MaterialsScrollAndChangeTheirTint) {
    const Ref<Renderer> beam = spawn(R"(Beam
  + MeshRenderer material={shader=Particles/Additive}
  + sfx_UV_Scroller speedY=2
  + sfx_UV_Scroller targetMaterialSlot=3
  + sfx_material_Gradient Gradient=#000000,#ff0000,#0000ff timeMultiplier=0.5)")
                                   ->get<Renderer>();
    // After half a second y is 2 * 0.5 = 1. The gradient stands at 0.5 * 0.5 = 0.25, halfway
    // between black at 0 and red at 0.5, hence a red of 0.5. The scroller for slot 3 finds no such
    // material and must change nothing.
    frames(30);
    EXPECT_THAT(beam->material()->uvOffset, IsNear(Vec2{0.25f, 1}));
    EXPECT_NEAR(beam->material()->color("_TintColor").r, 0.5f, 1e-3);
    // 3.5 * 0.5 lies past the end of the gradient, which stays at its last colour and does not
    // start over.
    runFor(3);
    EXPECT_EQ(beam->material()->color("_TintColor"), Color::blue);
}

TEST_F(EffectScriptsTest, ObjectsSpinFaceTheCameraAndComeToRest) {
    const Ref<SceneObject> own = spawn("Own turn=0,90,0\n  + sfx_rotateThis"),
                           world = spawn("World turn=0,90,0\n  + sfx_rotateThis local=false"),
                           sign = spawn("Sign\n  + CameraFacingBillboard"),
                           shard = spawn("Shard at=3,0.5,0\n  + RigidBody\n  + SphereCollider\n  + RigidFly");
    frames(30);
    // The camera appears half a second late, so the billboard must do without one at first and
    // pick it up afterwards.
    spawn("Eye tag=MainCamera at=-4,9,0\n  + Camera");
    frames(30);
    // Both turn a quarter about an x axis in this second. Own's axis is its own, so its forward
    // tips down; World's forward already lies along the world's x axis and stays there.
    EXPECT_THAT(own->forward(), IsWithin(-Vec3::up, 0.05f));
    EXPECT_THAT(world->forward(), IsWithin(Vec3::right, 0.05f));
    EXPECT_THAT(sign->forward(), IsNear(-Vec3::right));
    EXPECT_THAT(shard->position(), IsNear(Vec3{3, 0.1f, 0}));
}

TEST_F(EffectScriptsTest, ATorchIsRestlessWithinItsBoundsAndNeverJumps) {
    const Ref<SceneObject> torch = spawn(R"(Torch at=1.5,2.5,3.5
  + Light
  + RealTimeLightFlicker minIntensity=2 maxIntensity=4 changeSpeed=2
  + LightPosWander displacement=0.5 speed=2)");
    spawn("Unlit\n  + RealTimeLightFlicker");
    List<float> intensities, heights;
    for (int i = 0; i < 600; ++i) {
        frame();
        intensities.add(torch->get<Light>()->intensity);
        heights.add(torch->position().y);
        if (i > 0) EXPECT_NEAR(intensities[i], intensities[i - 1], 0.12f);
    }
    using testing::AllOf, testing::Each, testing::Ge, testing::Le;
    EXPECT_THAT(intensities, Each(AllOf(Ge(2), Le(4))));
    EXPECT_THAT(heights, Each(AllOf(Ge(2.5f), Le(3))));
    EXPECT_GT(std::ranges::max(intensities) - std::ranges::min(intensities), 0.6f);
    EXPECT_GT(std::ranges::max(heights) - std::ranges::min(heights), 0.15f);
}

TEST_F(EffectScriptsTest, ARatRunsAboutItsGroundAndSometimesEats) {
    addFile("Clips/run.clip", "run length=0.2");
    addFile("Clips/eat.clip", "eat length=0.5");
    const Ref<SceneObject> rat = spawn(R"(Cellar at=10,0,0
  range
    + BoxCollider size=4,1,2
  Rat
    + ClipPlayer clips=Clips/run,Clips/eat
    + rat_control range=range)")
                                     ->find("Rat");
    Bounds walked = Bounds::around(rat->position());
    int meals = 0, eatingFrames = 0;
    for (bool ate = false; meals < 6 && Clocks::scaled.now() < 100;) {
        frame();
        const bool eats = rat->get<ClipPlayer>()->isPlaying("eat");
        // A meal is counted in the first frame after it, so ate must still hold the previous
        // frame's value here.
        meals += ate && !eats;
        eatingFrames += ate = eats;
        walked.include(rat->position());
    }
    EXPECT_EQ(meals, 6);
    // The clip lasts 0.5 seconds, or 30 frames; one frame of slack is allowed for each meal.
    EXPECT_GE(eatingFrames, 6 * 29);
    EXPECT_THAT(walked.center(), IsWithin(Vec3{10, 0, 0}, 0.6f));
    EXPECT_THAT(walked.size(), IsWithin(Vec3{3.6f, 0, 1.8f}, 0.8f));
}

} // namespace
