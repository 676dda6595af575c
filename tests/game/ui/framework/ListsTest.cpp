/*
 * Tests the scrolling lists: rows that are reused for long lists, grids, pages turned by swiping,
 * and particle effects clipped by a panel. The recycled list tests share one tree whose rows, view
 * and scroll bar work together: moving the view makes the wrapper place and renumber the rows, and
 * the bar reports position and share. Most checks move or drag, let frames pass and then read
 * which texts are in view, with positions worked out from the row height of 60.
 */
#include "engine/render/ParticleEmitter.h"
#include "engine/widgets/controls/ScrollBar.h"
#include "game/ui/framework/lists/ClippedEffects.h"
#include "game/ui/framework/lists/ScrollManager.h"
#include "game/ui/framework/lists/TouchScrollPanel.h"
#include "game/ui/framework/lists/UIGridEx.h"
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "tests/support/WidgetTest.h"

namespace {

/// Seven rows of 60 in a view of 300, whose clip rectangle isn't centred on its origin.
class RecycledList : public WidgetTest {
protected:
    // Each row shows its entry's number, so the texts in view tell directly which entries the rows
    // were given.
    void showEntries(int count) {
        rows->ShowEntries(count, [](SceneObject& row, int entry) { row.get<Label>()->setText(concat(entry)); });
        frames(2);
    }
    /// The rows whose middles are in view, from the top down.
    std::string inView() {
        List<Ref<Label>> shown = rows->object().allBelow<Label>();
        // Seven rows exist but five fit, so those whose middle is clipped away are dropped.
        shown.removeIf(
            [this](const Ref<Label>& row) { return !view->panel()->letsThrough(row->worldRect().center()); });
        // World y grows upwards, so the greatest comes first.
        std::ranges::sort(shown, std::greater(), [](const Ref<Label>& row) { return row->worldRect().y; });
        List<std::string> texts;
        for (const Ref<Label>& row : shown) texts.add(row->text());
        return join(texts, " ");
    }
    // The three seconds after letting go give the view time to glide and spring back into its
    // bounds.
    void drag(float distance) {
        slide({0, 0}, {0, distance});
        touch(Touch::Phase::ended, {0, distance});
        runFor(3);
    }

    // Must stay above the three references below: members are initialised in this order, and they
    // look up objects that this one creates.
    const Ref<SceneObject> list = show(R"(
List at=0,150
  View
    + Panel size=400,300 pivot=top
    + ScrollView
    Rows at=0,-30
      + UIWrapContent itemSize=60
      Row{} repeat=7
        + Label size=400,60
  Bar from=UI/Kit/ScrollBar at=220,-150
    + UIInfiniteScrollBar m_uiScroll=View m_uiWrap=Rows AutoBuffer)");
    const Ref<UIWrapContent> rows = the<UIWrapContent>("Rows");
    const Ref<ScrollView> view = the<ScrollView>("View");
    const Ref<ScrollBar> bar = the<ScrollBar>("Bar");
};

TEST_F(RecycledList, ShowsAThousandEntriesWithItsFewRowsAndStopsAtBothEnds) {
    showEntries(1000);
    // Pulling down at the very top must spring back to entry 0.
    drag(-300);
    EXPECT_EQ(inView(), "0 1 2 3 4");

    // Each step moves by one row, so over 20 steps the seven rows are reused several times.
    for (int top = 1; top <= 20; ++top) {
        view->moveTo({0, 60.f * top, 0});
        ASSERT_EQ(inView(), concat(top, " ", top + 1, " ", top + 2, " ", top + 3, " ", top + 4));
    }
    // A single jump over hundreds of entries must renumber all rows at once.
    view->moveTo({0, 60.f * 993, 0});
    EXPECT_EQ(inView(), "993 994 995 996 997");
    // From 993 * 60 = 59580 this drags to 59890, past the last valid place. Five of 1000 entries
    // fit, so it springs back to 995 * 60 = 59700, and the bar's size is 5 / 1000.
    drag(310);
    EXPECT_EQ(inView(), "995 996 997 998 999");
    EXPECT_NEAR(view->object().localPosition().y, 60 * 995, 1);
    EXPECT_NEAR(bar->value(), 1, 1e-3);
    EXPECT_NEAR(bar->barSize(), 0.005f, 1e-4);
    EXPECT_EQ(rows->object().children().size(), 7);
}

TEST_F(RecycledList, ShortListsHideTheSpareRowsAndStayInPlace) {
    for (const auto& [count, expected] : {std::pair{1, "0"}, {0, ""}, {3, "0 1 2"}, {2, "0 1"}}) {
        showEntries(50);
        // Scrolls to entry 20 first, so that a short list also has to bring the view back to its
        // start.
        view->moveTo({0, 1200, 0});
        showEntries(count);
        drag(250);
        EXPECT_EQ(inView(), expected);
        EXPECT_EQ(bar->alpha(), 0);
    }
}

TEST_F(RecycledList, TheBarFitsANewLengthBeforeAnybodyScrolls) {
    // The sizes are the five visible rows divided by the count: 5 / 1000 and 5 / 20.
    for (const auto& [count, share] : {std::pair{1000, 0.005f}, {20, 0.25f}}) {
        showEntries(count);
        bar->object().get<UIInfiniteScrollBar>()->Reposition();
        EXPECT_NEAR(bar->barSize(), share, 1e-3);
    }
}

TEST_F(RecycledList, WrapsWithinItsIndexRangeOrEndlesslyWithoutOne) {
    // Here the index grows upwards, unlike the entries of ShowEntries. Moving down by 600 brings
    // index 600 / 60 = 10 to the top and 8 to the middle.
    rows->onInitializeItem = [](const Ref<SceneObject>& row, int, int index) {
        row->get<Label>()->setText(concat(index));
    };
    rows->Init();
    rows->Reset();
    view->moveTo({0, -600, 0});
    EXPECT_EQ(inView(), "10 9 8 7 6");
    EXPECT_FALSE(view->staysInBounds);
    EXPECT_EQ(rows->CenterIndex(), 8);

    // Setting a lowest index ends the endless wrapping: 480 / 60 puts -8 at the top, -9 follows,
    // and the rows that would come after it aren't shown.
    rows->minIndex = -9;
    view->moveTo({0, 480, 0});
    EXPECT_EQ(inView(), "-8 -9");
    EXPECT_TRUE(view->staysInBounds);
}

TEST_F(RecycledList, CarouselsScaleTheMiddleRowAndTellTheWayToIt) {
    rows->scaleRate = 1.2f;
    rows->onlyMiddleScale = true;
    // Of the rows 0 to 4 in view, Row2 is in the middle. It is 10 too high, so the way back is
    // -10.
    view->moveTo({0, 10, 0});
    EXPECT_EQ(named("Row2")->localScale().x, 1.2f);
    EXPECT_EQ(named("Row1")->localScale().x, 1);
    EXPECT_THAT(rows->CenterDiffPos(), IsNear(Vec3{0, -10, 0}));
}

using ListHelpers = WidgetTest;

TEST_F(ListHelpers, GridCentresItsLinesAndSkipsHiddenCells) {
    const Ref<SceneObject> grid = show("Cells\n  + UIGridEx maxPerLine=3\n  Cell{} repeat=6");
    // The five cells left fill a line of three, at -200, 0 and 200, and a line of two. Cell5
    // stands at 0 and not at 100, so the short line keeps the columns of the full one.
    grid->find("Cell1")->setActive(false);
    grid->get<UIGridEx>()->Reposition();
    EXPECT_THAT(grid->find("Cell0")->localPosition(), IsNear(Vec3{-200, 0, 0}));
    EXPECT_THAT(grid->find("Cell3")->localPosition(), IsNear(Vec3{200, 0, 0}));
    EXPECT_THAT(grid->find("Cell5")->localPosition(), IsNear(Vec3{0, -200, 0}));
}

TEST_F(ListHelpers, GridBuilderHandsOutFlatIndices) {
    addFile("Cell.tree", "Cell\n  + Label size=50,50");
    const Ref<SceneObject> grid =
        show("View\n  + Panel size=200,150\n  + ScrollManager Row=3 Column=4 Width=50 Height=50");
    const auto build = [&grid](int count) {
        grid->get<ScrollManager>()->Init(
            "Cell", count, [](int i, const Ref<SceneObject>& cell) { cell->get<Label>()->setText(concat(i)); });
    };
    // Goes through the touch areas around the screen's centre, and so finds the cell that a finger
    // there would hit.
    const auto cellAt = [](Vec2 point) {
        return TouchArea::at(Display::size() / 2 + point)->object().get<Label>()->text();
    };
    // Ten cells fit into 3 rows of 4, so there is nothing to scroll. The point lies in row 1,
    // column 1, which is index 1 * 4 + 1 = 5.
    build(10);
    frame();
    EXPECT_FALSE(grid->get<ScrollView>()->isEnabled());
    EXPECT_EQ(cellAt({-25, 0}), "5");

    build(100);
    frame();
    // Moving by 500 passes ten rows of 50, so the same point now hits row 11: 11 * 4 + 1 = 45.
    grid->get<ScrollView>()->moveTo(grid->localPosition() + Vec3{0, 500, 0});
    EXPECT_EQ(cellAt({-25, 0}), "45");
}

TEST_F(ListHelpers, PagesTurnByAFlickOrALongDragAndNotBeyondTheEnds) {
    addFile("Entry.tree", "Entry\n  + Label");
    TouchScrollPanel::Properties properties;
    properties.itemTemplate = properties.pageIdxLabelTemplate = Resources::load<SceneObject>("Entry");
    properties.pageDistance = 600;
    properties.itemsPerPage = 4;
    properties.Data = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
    properties.makeItemCallback = [](const Ref<SceneObject>& item, const Value& data, std::string_view) {
        item->get<Label>()->setText(data.text());
    };
    const Ref<TouchScrollPanel> pages = show("Pages\n  + Panel size=600,300")->add<TouchScrollPanel>();
    pages->Initialize(properties);
    // There are three pages, so this must be ignored. Had it gone to the last page, the first
    // swipe back would show 2/3.
    pages->SetPage(5);

    // A negative distance turns forward. 60 in 5 frames is quick enough to turn, 150 in 60 frames
    // is too slow and too short, and 250 turns even when slow. Swipes beyond the first or last
    // page change nothing.
    const struct {
        float distance;
        int frames;
        const char* shown;
    } swipes[] = {{250, 6, "1/3 0123"}, {-60, 5, "2/3 4567"}, {-150, 60, "2/3 4567"},
                  {-250, 60, "3/3 89"}, {-250, 6, "3/3 89"},  {250, 6, "2/3 4567"}};
    for (const auto& swipe : swipes) {
        slide({}, {swipe.distance, 0}, swipe.frames);
        touch(Touch::Phase::ended, {swipe.distance, 0});
        runFor(0.6f);
        // The page label is the last child, and the items of the page in view lie below PageFirst.
        std::string shown = pages->object().children().back()->get<Label>()->text() + " ";
        for (const Ref<Label>& item : named("PageFirst")->allBelow<Label>()) shown += item->text();
        EXPECT_EQ(shown, swipe.shown);
        EXPECT_EQ(named("PageFirst")->localPosition().x, 0);
    }
}

TEST_F(ListHelpers, EffectsAreCutOffAtThePanelsEdgesOnCopiesOfTheirMaterials) {
    const Ref<SceneObject> view = show(R"(
View at=160,0
  + Panel size=320,320
  Sparks off
    + ParticleEmitter material={shader=Particles/Additive}
  Other
    + ParticleEmitter material={shader=Unlit/Opaque}
    + SetParticleDepth)");
    // Taken before clipping, because afterwards the emitter returns its own copy.
    const Ref<Material> shared = the<ParticleEmitter>("Sparks")->material();
    ClippedEffects::SetSoftClipSfx(view->get<Panel>());
    const Ref<SceneObject> doomed = show("Doomed\n  + Panel");
    ClippedEffects::SetSoftClipSfx(doomed->get<Panel>());
    // A panel that dies right after being registered must not disturb the updates that follow.
    doomed->destroyNow();
    runFor(0.1f);

    const Ref<Material> cut = the<ParticleEmitter>("Sparks")->material(),
                        other = the<ParticleEmitter>("Other")->material();
    const Rect edges = view->get<Panel>()->worldRect();
    EXPECT_EQ(cut->shader()->name, "Mobile/Particles/ScreenCutoff_Particle");
    // The corners are in world coordinates, lowest first; the view stands off centre so that panel
    // coordinates wouldn't pass.
    EXPECT_EQ(cut->vector("_ScreenSize"), (Vec4{edges.x, edges.y, edges.max().x, edges.max().y}));
    EXPECT_EQ(shared->shader()->name, "Particles/Additive");
    EXPECT_EQ(other->shader()->name, "Unlit/Opaque");
    EXPECT_EQ(other->queue(), view->get<Panel>()->renderQueue() + 5);
}

} // namespace
