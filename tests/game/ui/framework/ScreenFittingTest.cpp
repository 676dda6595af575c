/*
 * Checks that windows, backdrops, bars and the battle picture keep the right size and place on
 * screens of different shapes. The parameterised test resizes the display, lets a frame pass so
 * that the layout catches up, and compares rectangles in pixels with figures worked out
 * beforehand. The other tests call the fitting functions directly, or spawn small trees under the
 * camera and measure them. Two measures are in use, screen pixels and design units, and many of
 * the expected figures are a conversion between them.
 */
#include "engine/widgets/layout/Anchor.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/ui/framework/screen/UIAutoResize.h"
#include "game/ui/framework/screen/UIFullScreen.h"
#include "tests/game/ui/framework/SampleWindows.h"

namespace {

struct ScreenShape {
    const char* name;
    int width, height;
    // In design units. At 1280 by 720 pixels the height becomes 640 units, which is 1.125 pixels a
    // unit, and the width of 1280 / 1.125 = 1137.8 is cut to 1137.
    int designWidth, designHeight;
    /// In pixels, worked out by hand: a frame of 720 by 480 units, and the middle of a back button 48 by 40 inside.
    Rect frame;
    Vec2 backButton;
};
// GoogleTest finds this through argument-dependent lookup, so it has to stay in the namespace of
// `ScreenShape`. Failures then name the screen instead of dumping the bytes of the struct.
void PrintTo(const ScreenShape& shape, std::ostream* out) { *out << shape.name; }

class OnEveryScreen : public SampleWindows, public testing::WithParamInterface<ScreenShape> {};

TEST_P(OnEveryScreen, WindowsStandWhereTheyShould) {
    const ScreenShape& shape = GetParam();
    Display::resize(shape.width, shape.height);
    frame();
    instantiate("UILocal/HUD/Background", camera);
    instantiate("UI/Kit/BackButton", camera);
    // `eBack` makes the back button show, and `eMask` brings the mask whose shade is measured
    // further down.
    show("A", eMask | eBack);
    EXPECT_EQ(CUIManager::GetScreenWidth(), shape.designWidth);
    EXPECT_EQ(CUIManager::GetScreenHeight(), shape.designHeight);

    const auto rectOf = [](const char* name) { return shownObject(name)->get<Widget>()->screenRect(); };
    EXPECT_THAT(rectOf("Frame").min(), IsWithin(shape.frame.min(), 0.1f));
    EXPECT_THAT(rectOf("Frame").size(), IsWithin(shape.frame.size(), 0.1f));
    EXPECT_THAT(rectOf("BackButton").center(), IsWithin(shape.backButton, 0.1f));

    windows.ShowDialog("", "", "Notice", "Every corner is dimmed.", {});
    rest();
    screenshot(concat("Screen", shape.name));
    // The two points are the middles of opposite corner pixels, so a rectangle that contains both
    // leaves no pixel of the screen uncovered.
    for (const char* cover : {"Backdrop", "Background_Mask(Clone)/Shade", "WindowDialog(Clone)/Shade"}) {
        EXPECT_TRUE(rectOf(cover).contains({0.5f, 0.5f})) << cover;
        EXPECT_TRUE(rectOf(cover).contains(Display::size() - Vec2{0.5f, 0.5f})) << cover;
    }
}

// The y axis points up: 40 units below the top of a screen of 768 is 728. "Upright" has half a
// pixel to the unit, so its frame is 360 by 240 and starts at (512 - 360) / 2 = 76. On "TwoToOne"
// the frame shrinks to 0.9 of its size, 648 by 432, while the button keeps its full distance of 48
// and 40.
INSTANTIATE_TEST_SUITE_P(
    , OnEveryScreen,
    testing::Values(ScreenShape{"FourToThree", 1024, 768, 1024, 768, {152, 144, 720, 480}, {48, 728}},
                    ScreenShape{"Upright", 512, 1000, 1024, 2000, {76, 380, 360, 240}, {24, 980}},
                    ScreenShape{"SixteenToNine", 1280, 720, 1137, 640, {235, 90, 810, 540}, {54, 675}},
                    ScreenShape{"TwoToOne", 1280, 640, 1280, 640, {316, 104, 648, 432}, {48, 600}}),
    [](const auto& each) { return each.param.name; });

using ScreenFitting = WindowTest;

TEST_F(ScreenFitting, PicturesAreScaledByTheirType) {
    using enum FullScreenType;
    // The rates fit a screen of 960 by 640 units: 960 / 480 = 2 by width, 640 / 160 = 4 by height,
    // and `eFull` takes the larger one. `eMaximum` lands between the two.
    const std::tuple<Vec2, FullScreenType, float> cases[] = {{{480, 160}, eByWidth, 2},   {{480, 160}, eByHeight, 4},
                                                             {{480, 160}, eFull, 4},      {{480, 160}, eMaximum, 3},
                                                             {{480, 160}, eFixedFull, 2}, {{1920, 320}, eFixedFull, 2}};
    for (const auto& [size, type, rate] : cases) EXPECT_EQ(CUIManager::GetFullRate(size.x, size.y, type), rate);
}

TEST_F(ScreenFitting, ABackdropFollowsTheWindowsSize) {
    const Ref<Widget> backdrop = instantiate("UILocal/HUD/Background", camera)->getBelow<Widget>();
    // 1280 by 640 has to come last, because the size compared after the loop is the one that this
    // step leaves.
    for (const auto& [width, height] : {std::pair(2560, 1080), {600, 1000}, {1280, 640}}) {
        Display::resize(width, height);
        runFor(0.1f);
        EXPECT_TRUE(backdrop->screenRect().contains({0.5f, 0.5f})) << width;
    }
    EXPECT_EQ(backdrop->size(), Vec2(1280, 640));
}

TEST_F(ScreenFitting, BarsFillTheBandsAroundTheContent) {
    Display::resize(1024, 768);
    const Ref<UIFullScreen> bands = spawn(R"(Bands
  + UIFullScreen
  Backgrounds
    First
      + Sprite sprite=white size=92,10 pivot=left
    Second
      + Sprite sprite=white size=92,10 pivot=right)",
                                          camera)
                                        ->get<UIFullScreen>();
    const auto bar = [&](int index) { return bands->m_Backgrounds[index]->rectIn(*camera); };
    // Coordinates count from the centre of the camera. Content 576 high leaves bands of (768 -
    // 576) / 2 = 96 above and below, whose inner edges are at 288 and -288. Content 840 wide turns
    // them into side bands, the left one ending at -420, and content as large as the screen hides
    // them.
    bands->Init(1024, 576);
    EXPECT_THAT(bar(0).min(), IsWithin(Vec2{-512, 288}, 1));
    EXPECT_THAT(bar(1).max(), IsWithin(Vec2{512, -288}, 1));
    bands->Init(840, 768);
    EXPECT_THAT(bar(0).max(), IsWithin(Vec2{-420, 384}, 1));
    bands->Init(1024, 768);
    EXPECT_FALSE(isShown("First"));
}

TEST_F(ScreenFitting, VeryWideScreensGetAnchorsOfTheirOwn) {
    for (const auto& [width, left] : {std::pair{1920, 4}, {2160, 60}}) {
        Display::resize(width, 1080);
        const auto bar = spawn("Bar\n  + Widget\n  + EdgeAnchors left=4\n  + iPhoneXAnchor Left=60", camera);
        EXPECT_EQ(bar->get<EdgeAnchors>()->left, left);
    }
}

TEST_F(ScreenFitting, ABattleIsRenderedAtTheHeightAskedFor) {
    Display::resize(2960, 1440);
    const Ref<UIAutoResize> root = camera->getAbove<UIAutoResize>();
    // No battle exists yet, so the display keeps its size. The same call takes effect further
    // down, once there is a controller.
    root->SetDisplayResolutionForUpdate(1280, 720);
    EXPECT_EQ(Display::width(), 2960);

    const Ref<ZephMainController> battle = SceneObject::create("Battle")->add<ZephMainController>();
    battle->setEnabled(false); // or it would start loading
    root->SetDisplayResolutionForUpdate(1280, 720);
    runFor(0.2f);
    // The shape of the screen is kept: 2960 * 720 / 1440 = 1480. With 640 units to the height, the
    // width is 1480 * 640 / 720 = 1315.6 units, half of which is 657.8.
    EXPECT_EQ(Display::size(), (Vec2{1480, 720}));
    EXPECT_EQ(battle->ResWidth, 1480);
    EXPECT_THAT(UIAutoResize::ScreenCenter(), IsWithin(Vec2{657.8f, 320}, 0.1f));
    EXPECT_THAT(UIAutoResize::ScreenBound().min, IsWithin(Vec3{-657.8f, -320, 0}, 0.1f));
    // The result covers the size asked for in both directions. A width of 1280 gives a height of
    // 960, whereas a height of 720 would give a width of only 960.
    EXPECT_EQ(UIAutoResize::FitResolution({2048, 1536}, {1280, 720}), (Vec2{1280, 960}));
}

TEST_F(ScreenFitting, ACameraIsShownInAPicture) {
    spawn(R"(View
  + Picture size=200,200
  Lens
    + Camera clear=color background=#00ff00 layers=Player
    + CUIRenderTexture m_uiTexture=.. m_AutoTextureSize=false m_vTextureSize=32,16)",
          camera);
    screenshot();
    const Image shot = screenshot();
    EXPECT_EQ(shot.at(480, 320), Color::green);
    EXPECT_NE(shot.at(20, 20), Color::green);
}

TEST(TouchMeasures, FollowTheScreen) {
    // The same scale of 1.2 gives 1, 1.05 or 1.1 depending on the screen. At 900 by 800 the scales
    // 1.04 and 0.96 come back unchanged, while 1.2 is held at 1.1.
    const std::tuple<int, int, float, float> buttons[] = {
        {1024, 768, 0.5f, 1},     {854, 480, 1.2f, 1},       {1280, 800, 1.2f, 1.05f}, {900, 800, 1.2f, 1.1f},
        {900, 800, 1.04f, 1.04f}, {1920, 1080, 0.6f, 0.95f}, {1000, 800, 0.96f, 0.9f}, {900, 800, 0.96f, 0.96f}};
    for (const auto& [width, height, scale, rate] : buttons)
        EXPECT_EQ(UIAutoResize::ButtonRateOf(width, height, scale), rate) << width << " at " << scale;

    EXPECT_EQ(UIAutoResize::DensityRate(440, 0.95f), 1.1f);
    EXPECT_EQ(UIAutoResize::DensityRate(483, 0.95f), 1.05f);
    EXPECT_EQ(UIAutoResize::DensityRate(440, 1), 1);
    EXPECT_EQ(UIAutoResize::DensityRate(150, 0.95f), 1);
    EXPECT_EQ(UIAutoResize::SmallStepOf(144), 12);
    EXPECT_EQ(UIAutoResize::SmallStepOf(400), 15);
}

} // namespace
