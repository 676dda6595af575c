#include "engine/animation/PoseTweens.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/layout/Anchor.h"
#include "engine/widgets/layout/TableLayout.h"
#include "tests/support/WidgetTest.h"

namespace {

class LayoutTest : public WidgetTest {
protected:
    static std::string positionsIn(const SceneObject& parent) {
        List<std::string> positions;
        for (const Ref<SceneObject>& child : parent.children())
            positions.add(formatText("{0:0},{1:0}", child->localPosition().x + 0.f, child->localPosition().y + 0.f));
        return join(positions, " ");
    }
};

TEST_F(LayoutTest, GridsPlaceTheirChildren) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"", "0,0 7,7 100,0 200,0"},
        {"flow=vertical", "0,0 7,7 0,-50 0,-100"},
        {"perLine=2", "0,0 7,7 100,0 0,-50"},
        {"perLine=2 flow=vertical pivot=center", "-50,25 7,7 -50,-25 50,25"},
        {"perLine=9 pivot=right", "-200,0 7,7 -100,0 0,0"},
        {"skipsInactive=false sortsByName", "300,0 0,0 200,0 100,0"},
    };
    for (const auto& [settings, positions] : cases) {
        const auto grid =
            show(concat("Grid\n  + GridLayout cell=100,50 ", settings, "\n  d\n  a off at=7,7\n  c\n  b"));
        EXPECT_EQ(positionsIn(*grid), positions) << settings;
    }
}

TEST_F(LayoutTest, ALayoutActsOnceEachTimeItIsEnabled) {
    const Ref<SceneObject> grid = show("Grid\n  + GridLayout\n  a\n  b");
    SceneObject::create("c", grid);
    frame();
    EXPECT_EQ(positionsIn(*grid), "0,0 100,0 0,0");
    grid->get<GridLayout>()->setEnabled(true);
    frame();
    EXPECT_EQ(positionsIn(*grid), "0,0 100,0 200,0");
}

TEST_F(LayoutTest, TablesMeasureTheirChildrenAlsoWhileScaledToNothing) {
    const Ref<SceneObject> table = show(R"(Table scale=0
  + TableLayout perLine=2 gap=10,10
  Wide
    + Widget size=100,20
  High
    + Widget size=20,60 pivot=topLeft
  Nested
    + GridLayout cell=20,0
    Cell{} repeat=6
      + Widget size=20,20
  Empty)");
    EXPECT_EQ(positionsIn(*table), "50,-10 130,0 10,-80 130,-70");
    EXPECT_THAT(*widgetBounds(*table, *table), Covers(0, -90, 150, 90));
}

TEST_F(LayoutTest, AnchorsFollowTheScreenAndOtherWidgets) {
    show(R"(Window scale=0.5
  Corner
    + Anchor side=topRight offset=-10,-20 relativeOffset=0,-0.25
  Bar
    + Widget pivot=topLeft
    + EdgeAnchors low=topLeft bottom=-80
  Bubble
    + Widget
    + EdgeAnchors target=Text left=-10 right=10 bottom=-5 top=5
    Text
      + Widget size=100,30)");
    EXPECT_THAT(named("Corner")->localPosition(), IsNear(Vec3{950, 300, 0}));
    EXPECT_THAT(the<Widget>("Bar")->screenRect(), Covers(0, 600, 960, 40));

    Display::resize(2560, 1280);
    the<Widget>("Text")->setWidth(300);
    frame();
    EXPECT_THAT(named("Corner")->localPosition(), IsNear(Vec3{1270, 300, 0}));
    EXPECT_THAT(the<Widget>("Bar")->screenRect(), Covers(0, 1200, 2560, 80));
    EXPECT_EQ(the<Widget>("Bubble")->size(), (Vec2{320, 40}));

    named("Corner")->setLocalPosition({});
    the<EdgeAnchors>("Bar")->follows = false;
    the<EdgeAnchors>("Bar")->bottom = -10;
    frame();
    EXPECT_EQ(named("Corner")->localPosition(), Vec3()) << "Code may move it while nothing else changes.";
    EXPECT_NEAR(the<Widget>("Bar")->height(), 80, 0.01f);
}

TEST_F(LayoutTest, AnchorsWaitOutAScaleOfNothing) {
    const Ref<SceneObject> window = show("Window scale=0\n  Shade from=UI/Kit/Shade");
    window->setLocalScale(Vec3::one);
    frame();
    EXPECT_THAT(the<Widget>("Shade")->screenRect(), Covers(0, 0, 960, 640));
}

TEST_F(LayoutTest, TheRootScalesToItsDesignHeight) {
    const Ref<Widget> box = show("Box at=100,0\n  + Widget size=64,64")->get<Widget>();
    const Ref<InterfaceRoot> root = camera->getAbove<InterfaceRoot>();
    Display::resize(2048, 1536);
    root->setDesignHeight(768);
    EXPECT_EQ(root->unitsPerPixel(), 0.5f);
    EXPECT_EQ(root->size(), (Vec2{1024, 768}));
    EXPECT_THAT(box->screenRect(), Covers(1160, 704, 128, 128));
}

TEST_F(LayoutTest, TweensFadeColourAndResize) {
    show(R"(Window
  + Panel alpha=0.5
  Group
    + AlphaTween from=1 to=0
    Icon
      + Sprite sprite=star
      + ColorTween from=#FFFFFF to=#000000
      + SizeTween from=0,0 to=100,40)");
    runFor(0.5f - frameSeconds);
    const Ref<Sprite> icon = the<Sprite>("Icon");
    EXPECT_NEAR(icon->finalAlpha(), 0.25f, 0.01f);
    EXPECT_NEAR(icon->color().g, 0.5f, 0.02f);
    EXPECT_THAT(icon->size(), IsWithin(Vec2{50, 20}, 2));
    tweenTo<AlphaTween>(*named("Window"), 1, 0);
    EXPECT_EQ(the<Panel>("Window")->alpha(), 1);
}

TEST_F(LayoutTest, AnIconTravelsFromCellToCell) {
    show(R"(Window
  List at=100,0
    Cell at=0,200 scale=0.5
  Slot at=-100,0
    Icon
      + TravelTween from=Cell to=Slot)");
    runFor(0.5f - frameSeconds);
    EXPECT_THAT(named("Icon")->localPosition(), IsWithin(Vec3{100, 100, 0}, 6));
    EXPECT_NEAR(named("Icon")->localScale().x, 0.75f, 0.02f);
    runFor(0.6f);
    EXPECT_THAT(named("Icon")->localPosition(), IsNear(Vec3()));
}

} // namespace
