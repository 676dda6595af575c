#include "engine/widgets/controls/ScrollBar.h"
#include "tests/support/WidgetTest.h"

namespace {

/// The view shows 292 of content that is 20 * 64 - 4 = 1276 high, between y = -4 and y = -296.
class ScrollViewTest : public WidgetTest {
protected:
    ScrollViewTest() {
        view->onStopped += {nullptr, [this] { ++stops; }};
    }

    float position() const { return view->object().localPosition().y; }
    void comeToRest() {
        ASSERT_TRUE(runUntil([&] { return !view->isMoving(); }, 5));
    }

    static constexpr float range = 1276 - 292;
    const Ref<SceneObject> list = show("List from=UI/Kit/ScrollList\n  View/Rows\n    Row{} from=UI/Kit/Row repeat=20");
    const Ref<ScrollView> view = the<ScrollView>("View");
    int stops = 0;
};

TEST_F(ScrollViewTest, ADragOnARowScrollsAndIsNoClick) {
    int clicks = 0, clipMoves = 0;
    for (const Ref<Button>& row : list->allBelow<Button>()) row->onClick += {nullptr, [&] { ++clicks; }};
    view->panel()->onClipMoved += {nullptr, [&] { ++clipMoves; }};
    slide({0, -230}, {30, -130});
    EXPECT_THAT(view->object().localPosition(), IsNear(Vec3{0, 100, 0}));
    EXPECT_THAT(view->panel()->rectIn(*camera), Covers(-200, -300, 400, 300));
    EXPECT_GE(clipMoves, 9);

    runFor(0.3f);
    touch(Touch::Phase::ended, {30, -130});
    comeToRest();
    EXPECT_NEAR(position(), 100, 0.1f) << "A finger that has rested leaves no momentum.";
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(stops, 1);
    play("tap Row3");
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViewTest, GlidesOnUntilItIsCaught) {
    play("drag 480 600 480 500 0.1\nwait 0.1");
    EXPECT_GT(position(), 130);
    touch(Touch::Phase::began, {0, -100});
    const float caught = position();
    comeToRest();
    EXPECT_EQ(position(), caught);
}

TEST_F(ScrollViewTest, ResistsBeyondItsEndsAndSpringsBack) {
    slide({0, -50}, {0, -250});
    EXPECT_NEAR(position(), -80, 0.1f);
    touch(Touch::Phase::ended, {0, -250});
    comeToRest();
    EXPECT_NEAR(position(), 0, 0.01f);

    play("drag 480 600 480 100 0.1");
    comeToRest();
    EXPECT_NEAR(position(), range, 0.01f);

    view->staysInBounds = false;
    play("drag 480 600 480 400 0.5");
    comeToRest();
    EXPECT_GT(position(), range + 200);
}

TEST_F(ScrollViewTest, TakesNoDragWhenDisabledOrFittingOrForbidden) {
    const auto isDraggable = [&] {
        view->scrollToStart();
        slide({0, -30}, {0, 30}, 3);
        const bool hasMoved = std::abs(position()) > 0.01f;
        touch(Touch::Phase::ended, {0, 30});
        return hasMoved;
    };
    view->setEnabled(false);
    EXPECT_FALSE(isDraggable());
    view->setEnabled(true);
    the<TouchArea>("Row0")->passesDrags = false;
    EXPECT_FALSE(isDraggable());
    the<Button>("Row0")->setUsable(false);
    EXPECT_TRUE(isDraggable());
    for (int i = 2; i < 20; ++i) named(concat("Row", i))->setActive(false);
    EXPECT_FALSE(isDraggable());
    EXPECT_EQ(view->verticalBar->alpha(), 0);
}

TEST_F(ScrollViewTest, KeepsADragWhoseRowGoesAway) {
    slide({0, -230}, {0, -130});
    named("Row3")->destroyNow();
    touch(Touch::Phase::moved, {0, -30});
    EXPECT_NEAR(position(), 200, 0.01f);
}

TEST_F(ScrollViewTest, BarWheelAndCodeMoveIt) {
    const Ref<ScrollBar> bar = view->verticalBar;
    EXPECT_NEAR(bar->barSize(), 292.f / 1276, 1e-4);
    view->setScrollAmount({0, 0.5f});
    frame();
    EXPECT_NEAR(position(), range / 2, 0.01f);
    EXPECT_NEAR(bar->value(), 0.5f, 1e-4);

    slide({209, -150}, {209, -400});
    touch(Touch::Phase::ended, {209, -400});
    EXPECT_NEAR(position(), range, 0.01f);

    Input::postMouseMove({480, 200});
    Input::postScroll(1);
    frame();
    comeToRest();
    EXPECT_NEAR(position(), range - 90, 10);

    list->setLocalScale({});
    view->scrollToStart();
    EXPECT_NEAR(position(), 0, 0.01f) << "It also works in a window that has just begun to open.";
}

TEST_F(ScrollViewTest, ASpringScrollsToItsTarget) {
    int arrivals = 0;
    const Ref<SpringMover> spring = SpringMover::send(view->object(), {0, 300, 0});
    spring->onFinished += {nullptr, [&] { ++arrivals; }};
    runFor(0.1f);
    EXPECT_NEAR(position(), 300 * (1 - std::exp(-1.f)), 0.1f);
    comeToRest();
    EXPECT_EQ(position(), 300);
    EXPECT_THAT(view->panel()->rectIn(*camera), Covers(-200, -300, 400, 300));
    EXPECT_EQ(stops, 1);

    SpringMover::send(view->object(), {0, -96, 0}, SpringMover::atOnce);
    frame();
    EXPECT_EQ(arrivals, 2);
    runFor(0.5f);
    EXPECT_EQ(position(), -96) << "Code may leave it beyond its bounds.";

    SpringMover::send(view->object(), {0, 900, 0}, 1);
    slide({0, -200}, {0, -150});
    EXPECT_FALSE(spring->isEnabled());
    EXPECT_EQ(arrivals, 2);
}

TEST_F(ScrollViewTest, OfNestedViewsTheOneAlongTheDragMoves) {
    spawn(R"(Shelf
  + Panel size=400,60
  + ScrollView movement=horizontal
  Goods
    + Widget size=2000,60)",
          named("Row1"));
    slide({0, -100}, {-100, -90});
    touch(Touch::Phase::cancelled, {});
    EXPECT_NEAR(named("Shelf")->localPosition().x, -100, 20);
    EXPECT_EQ(position(), 0);
    slide({0, -100}, {10, 0});
    EXPECT_NEAR(position(), 100, 0.01f);
}

} // namespace
