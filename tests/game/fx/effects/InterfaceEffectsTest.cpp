/*
 * Checks effects that have to fit in with widgets: their place in the draw order, their size on a
 * narrow screen, clipping to a panel, behaviour in a pause, and a blurred backdrop. Most tests
 * show a tree, let some frames pass and read values from materials or emitters. The backdrop is
 * judged by the pixels of screenshots taken before and after the blur.
 */
#include "engine/render/Camera.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/session/PauseController.h"
#include "game/foundation/scene/Screen.h"
#include "game/fx/effects/interface/BlurBackground.h"
#include "game/fx/effects/interface/ParticleCollector.h"
#include "game/fx/effects/interface/ParticleSystemClipper.h"
#include "game/fx/effects/interface/SetRenderQueue.h"
#include "tests/support/WidgetTest.h"

namespace {

using InterfaceEffectsTest = WidgetTest;

TEST_F(InterfaceEffectsTest, ALevelUpStaysInFrontOfItsIcon) {
    const Ref<SceneObject> icon = show("Icon\n  + Picture texture=Texture/Icon/hero_10101 size=96,96");
    const Ref<SceneObject> effect = instantiate("SFX/sfx_UI_LVUP", icon);
    // The 1 is the distance in the draw order: each emitter of this effect must end up at the
    // picture's queue plus one. The two effects added next are there for the screenshot and are
    // not checked.
    effect->get<ParticleCollector>()->SetParticleTexture(icon->get<Picture>(), 1);
    instantiate("SFX/UI_sfx_Success", icon)->setLocalPosition({-280, 0, 0});
    instantiate("SFX/BSC/sfx_drop_purple", icon)->setLocalPosition({200, 0, 0});
    runFor(0.3f);
    screenshot("EffectsAmongWidgets");
    for (const Ref<ParticleEmitter>& emitter : effect->allBelow<ParticleEmitter>())
        EXPECT_EQ(emitter->material()->queue(), icon->get<Picture>()->renderQueue() + 1);
}

TEST_F(InterfaceEffectsTest, ParticlesAreSmallerOnANarrowScreen) {
    // 1024 is 0.75 of 1365, yet the size falls only to 0.86 of the original, so it does not shrink
    // in proportion to the width.
    for (const auto& [width, size] : {std::pair{1365, 100.f}, {1024, 86.f}}) {
        Screen::SetResolution(width, 768, false);
        const Ref<SceneObject> glow = show("Glow\n  + ParticleEmitter size=100\n  + SetParticleDepth");
        frames(3);
        EXPECT_FLOAT_EQ(glow->get<ParticleEmitter>()->size.most, size);
    }
}

TEST_F(InterfaceEffectsTest, FixedQueuesAndClippingTouchOnlyTheirOwnMaterials) {
    // All three emitters name the same material, so the different queues below show that a change
    // to one does not reach the others. Hidden is switched off from the start and keeps queue
    // 3000.
    const Ref<SceneObject> view = show(R"(View at=100,0
  + Panel size=200,100
  + ParticleSystemClipper m_targetPanel=.
  + SetChildRenderQueue renderQueue=3100
  Shown
    + ParticleEmitter material=SFX/Materials/Star
  Hidden off
    + ParticleEmitter material=SFX/Materials/Star)");
    const Ref<SceneObject> lone = show("Lone\n  + ParticleEmitter material=SFX/Materials/Star\n  + SetRenderQueue");
    const auto materialOf = [](const Ref<SceneObject>& object) { return object->get<Renderer>()->material(); };
    lone->get<SetRenderQueue>()->renderQueue = 2950;
    frame();
    EXPECT_EQ(materialOf(lone)->queue(), 2950);
    EXPECT_EQ(materialOf(view->find("Shown"))->queue(), 3100);
    EXPECT_EQ(materialOf(view->find("Hidden"))->queue(), 3000);

    view->get<ParticleSystemClipper>()->Clip();
    // The panel is centred on x 100, so it spans 0 to 200 and -50 to 50, here divided by 320.
    // Clip() reaches the inactive emitter too.
    const Vec4 area = materialOf(view->find("Hidden"))->vector("_Area");
    EXPECT_THAT((Vec2{area.x, area.y}), IsNear(Vec2{0, -50} / 320));
    EXPECT_THAT((Vec2{area.z, area.w}), IsNear(Vec2{200, 50} / 320));
    EXPECT_EQ(materialOf(view->find("Shown"))->shader()->name, ParticleSystemClipper::ShaderName);
    EXPECT_FALSE(materialOf(lone)->has("_Area"));
}

TEST_F(InterfaceEffectsTest, AHintGlowsThroughALessonsPauseButNotADialogs) {
    const Ref<ParticleEmitter> hint =
        spawn("Hint\n  + ParticleEmitter burst=1 lifetime=9\n  + ParticaleOnPause")->get<ParticleEmitter>();
    frames(10);
    PauseController::Instance()->SetTutorialPause(true);
    frames(20);
    PauseController::Instance()->SetUIPause(true);
    frames(20);
    // 10 frames and the 20 under the tutorial pause make 0.5 seconds. The 20 with the second pause
    // on top add nothing.
    EXPECT_NEAR(hint->particles()[0].age, 0.5f, 0.02f);
}

using BlurBackgroundTest = EngineTest;

TEST_F(BlurBackgroundTest, TheSceneAndTheInterfaceBecomeASoftStill) {
    openDisplay();
    spawn("Eye tag=MainCamera at=0,12,-16 turn=35,0,0\n  + Camera layers=Default,SceneTerrain clear=color");
    const Ref<SceneObject> town = instantiate("Scene/Dawn_Town");
    town->findDescendant("plane")->setLayerOfTree(layerNumber("SceneTerrain"));
    const Ref<SceneObject> root = spawn(R"(Root from=UI/Kit/Root at=0,-500,0
  Camera tag=UICamera
  Card
    + Sprite sprite=white size=200,200 color=#ff0000
  Plane scale=960,640
    + MeshRenderer shape=quad sortingOrder=1
    + BlurBackground)");
    root->getBelow<Camera>()->layers = LayerMask::of({"GUI", "blurplane"});
    const Ref<BlurBackground> backdrop = root->getBelow<BlurBackground>();
    const Image sharp = screenshot();
    // The edge is the card's right border: half of its 200 units, at 640 units to the height of
    // the screen.
    const int middle = sharp.height / 2, edge = sharp.width / 2 + 100 * sharp.height / 640;
    ASSERT_EQ(sharp.at(edge - 3, middle).g, 0);

    backdrop->Blur();
    // The card goes only after the blur was taken, so the red seen from here on comes from the
    // still.
    root->find("Card")->setActive(false);
    const Image soft = screenshot("BlurredBackdrop");
    EXPECT_GT(soft.at(sharp.width / 2, middle).r, 0.98f);
    EXPECT_LT(soft.at(sharp.width / 2, middle).g, 0.02f);
    // Just inside the border some green has bled in from outside, where the sharp picture had
    // none.
    EXPECT_GT(soft.at(edge - 3, middle).g, 0.05f);
    EXPECT_NEAR(soft.at(edge, middle + 200).g, sharp.at(edge, middle + 200).g, 0.15f) << "the ground is in it";

    // The first picture is not part of the second.
    backdrop->Blur();
    EXPECT_GT(screenshot().at(sharp.width / 2, middle).g, 0.2f);
    backdrop->destroyNow();
    // The interface camera must end up with the layers it had before the blur.
    EXPECT_EQ(root->getBelow<Camera>()->layers, LayerMask::of({"GUI", "blurplane"}));
}

} // namespace
