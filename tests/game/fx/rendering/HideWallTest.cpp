#include "game/fx/rendering/HideWall.h"

#include "engine/physics/Colliders.h"
#include "engine/render/GraphicsQuality.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "game/fx/rendering/HideWallEffect.h"
#include "tests/support/EngineTest.h"

namespace {

/// A red wall with a torch, and behind it a green hero.
class FadingWalls : public EngineTest {
protected:
    FadingWalls() {
        effect->source = hero;
        effect->mCamera = spawn("Eye at=0,0.35,-10\n  + Camera clear=color");
        effect->HideWallColliders = {wall->get<BoxCollider>()};
        effect->Init();
    }

    Color middle() {
        const Image image = screenshot();
        return image.at(image.width / 2, image.height / 2);
    }
    void stepAside() { hero->setPosition({8, 0, 0}); }

    const Ref<SceneObject> hero =
        spawn("Hero\n  + MeshRenderer shape=cube material={shader=Unlit/Opaque _Color=0,1,0}");
    const Ref<SceneObject> wall = spawn(R"(Wall at=0,0,-4 scale=3,3,1
  + BoxCollider
  + MeshRenderer shape=cube material={shader="Bumped Specular" _Color=1,0,0 _Gloss=0}
  Torch at=0,2,0
    + ParticleEmitter loops perSecond=30 lifetime=0.1 material={shader=Particles/Additive})");
    const Ref<MeshRenderer> bricks = wall->get<MeshRenderer>();
    const Ref<HideWallEffect> effect = SceneObject::create("HideWallEffect")->add<HideWallEffect>();
};

} // namespace

TEST_F(FadingWalls, AWallBeforeTheHeroFadesAndComesBack) {
    const Color solid = middle();
    EXPECT_GT(solid.r, 0.5f);
    EXPECT_EQ(solid.g, 0);
    frames(6);
    const Color half = middle();
    EXPECT_GT(half.r, 0.2f);
    EXPECT_NEAR(half.g, 7 / 15.f, 0.02f);
    runFor(0.2f);
    EXPECT_EQ(middle(), Color::green);
    EXPECT_FALSE(bricks->isEnabled());
    EXPECT_FALSE(wall->getBelow<ParticleEmitter>()->isAlive());

    stepAside();
    frames(16);
    EXPECT_NEAR(bricks->material()->color().a, 0.5f, 0.01f);
    runFor(0.3f);
    EXPECT_EQ(middle(), solid);
    EXPECT_EQ(bricks->material()->shader()->name, "Diffuse");
    EXPECT_TRUE(wall->getBelow<ParticleEmitter>()->isAlive());
}

TEST_F(FadingWalls, TheyFadeInAPauseButNotInACutIn) {
    Clocks::scaled.speed = 0;
    frames(20);
    EXPECT_FALSE(bricks->isEnabled());
    effect->mCamera->setParent(SceneObject::create("Shot"));
    stepAside();
    frames(40);
    EXPECT_FALSE(bricks->isEnabled());
}

TEST_F(FadingWalls, AChangeOfQualityNeitherShowsAHiddenWallNorLosesAReturningOne) {
    frames(20);
    GraphicsQuality::level = 0;
    effect->OptionUpdate();
    frames(20);
    EXPECT_FALSE(bricks->isEnabled());
    EXPECT_EQ(bricks->material()->shader()->name, "Custom/Mobile/Transparent/Diffuse");

    stepAside();
    frames(10);
    effect->OptionUpdate();
    frames(40);
    EXPECT_TRUE(bricks->isEnabled());
    EXPECT_EQ(bricks->material()->shader()->name, "Mobile/Diffuse");
}

TEST_F(FadingWalls, AWallThatHasTurnedWetFadesAndStaysWet) {
    const Ref<Material> wet = Resources::load<Material>("Material/WetGround");
    bricks->setMaterial(wet);
    frames(8);
    EXPECT_LT(bricks->material()->color().a, 0.6f);
    EXPECT_EQ(wet->color().a, 1);
    stepAside();
    frames(40);
    EXPECT_EQ(bricks->material()->shader(), wet->shader());
}

TEST_F(FadingWalls, AnyRendererCanBeFadedWithoutPreparation) {
    hero->add<HideWall>()->StartHide();
    const Ref<HideWall> onNothing = SceneObject::create("Empty")->add<HideWall>();
    onNothing->StartHide();
    frames(20);
    EXPECT_FALSE(hero->get<MeshRenderer>()->isEnabled());
    EXPECT_FALSE(onNothing);
}
