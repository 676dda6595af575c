#include "engine/display/Display.h"
#include "engine/render/GraphicsQuality.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/scene/Scenes.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"
#include "tests/support/SampleScene.h"

namespace {

/// 1,500 pictures of 20 by 20 pixels that together cover the screen once, built anew in every frame.
class BusyInterface : public Renderer {
public:
    void submit(DrawList& list) override {
        mesh.clear();
        for (int i = 0; i < 1500; ++i) {
            const Vec3 corner(i % 50 * 19.2f - 480, i / 50 * 21.3f - 320, 0);
            mesh.addQuad({corner, {0, 0}}, {corner + Vec3{0, 20}, {0, 1}}, {corner + Vec3{20, 20}, {1, 1}},
                         {corner + Vec3{20, 0}, {1, 0}});
        }
        list.add({.mesh = &mesh, .material = &*material()});
    }

private:
    Mesh mesh;
};

class RenderBench : public EngineTest {
protected:
    /// The driver works behind the frame loop; a capture makes it catch up.
    double millisecondsOfADrawnFrame() {
        constexpr int frameCount = 40;
        const auto drawFrames = [this] {
            for (int i = 0; i < frameCount; ++i) {
                frame(frameSeconds, Drawing::draw);
                Display::present();
            }
            Display::capture();
        };
        return millisecondsOf(drawFrames, 5) / frameCount;
    }
};

TEST_F(RenderBench, TwentyHeroesAndFifteenHundredQuads) {
    Scenes::load("Sample");
    frame();
    SampleScene scene;
    scene.strike();
    const auto screen =
        spawn("Screen layer=GUI\n + Camera orthographic halfHeight=320 nearPlane=-1 depth=1 clear=depth layers=GUI");
    screen->add<BusyInterface>()->setMaterial(
        Material::fromSettings({{"shader", "UI/Picture"}, {"_MainTex", "Textures/Particles/Spark"}}));

    // The highest quality may take the whole of a frame, since a software driver never begins with it.
    for (const auto& [level, budget] : {std::pair(0, 11.76), {2, 11.76}, {3, 16.66}}) {
        instantiate("SFX/Sample/Burst");
        GraphicsQuality::level = level;
        reportBudget(concat("a drawn frame of the sample scene at quality ", level), millisecondsOfADrawnFrame(),
                     budget);
    }
    GraphicsQuality::level = 2;
}

TEST_F(RenderBench, SixtyEmittersOfFiftyParticles) {
    for (int i = 0; i < 60; ++i) spawn("Fountain\n + ParticleEmitter loops perSecond=50 speed=3 gravity=5");
    runFor(2);
    reportBudget("moving 3,000 particles", millisecondsOf([this] { frame(); }), 0.2);
}

} // namespace
