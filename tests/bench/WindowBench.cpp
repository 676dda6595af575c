/*
 * Measures whole windows: opening and closing them, an idle frame, and a scrolled list that
 * refills its rows. drawnFrame advances the game and then gathers the camera's draws into the
 * fixture's list. Each scenario runs once or more before it is timed, so that the cost of first
 * use stays out of the result.
 */
#include "engine/render/Camera.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "tests/support/Measure.h"
#include "tests/support/WindowTest.h"

namespace {

/// A frame here includes all that is done to draw it, up to the graphics driver.
class WindowBench : public WindowTest {
protected:
    void drawnFrame() {
        frame();
        camera->get<Camera>()->gather(draws);
    }

    /// The items of the table in their order, over and over.
    List<Ref<Item>> items(int count) {
        const List<int>& ids = data.mItemTable.GetIDList();
        List<Ref<Item>> made;
        for (int i = 0; i < count; ++i) made.add(make<Item>(ids[i % ids.size()], i + 1));
        return made;
    }

    // A member, so that successive frames gather into the same list and not into a new one.
    DrawList draws;
};

TEST_F(WindowBench, AFullWindow) {
    addFile("Full.tree", R"(Full from=UI/Kit/Window
  + CUIWindow
  Line{} repeat=6 at=-300,160 step=0,-64
    Cell{} from=UI/Kit/Button repeat=10 step=66,0
      + Sprite size=64,60
      Icon
        + Picture texture=Texture/Icon/item_sword size=40,40
      Label
        + Label text=1234)");
    const auto openAndDrop = [this] {
        windows.ShowWindow("Full");
        frames(1);
        drawnFrame();
        windows.CloseLastWindow();
        // This frame is timed too, so that work which closing leaves for the next frame counts as
        // part of the window's cost.
        frame();
    };
    // Untimed: the first opening also pays for whatever is loaded only once.
    openAndDrop();
    reportBudget("opening, showing and destroying a window of 60 cells", millisecondsOf(openAndDrop), 16);

    windows.ShowWindow("Full");
    rest();
    reportBudget("a frame of that window, idle", millisecondsOf([this] { drawnFrame(); }, 101), 0.2);
}

TEST_F(WindowBench, ARecycledRow) {
    // rowHeight must equal the itemSize of the UIWrapContent below, or a scroll step would no
    // longer bring in exactly one row.
    constexpr int rowCount = 1000, cellsPerRow = 4, rowHeight = 100;
    const Ref<SceneObject> list = spawn(R"(List
  + Panel size=400,500
  + ScrollView movement=vertical
  Rows
    + UIWrapContent itemSize=100
    Row{} repeat=7
      Cell{} from=UILocal/Prefabs/ItemSlot repeat=4 at=-150,0 step=100,0)",
                                        camera);
    const List<Ref<Item>> bag = items(rowCount * cellsPerRow);
    int filledRows = 0;
    // Entry 12 shows items 48 to 51 of the bag. The bag holds rowCount * cellsPerRow items, so the
    // last entry, 999, ends at item 3,999.
    const auto fill = [&](SceneObject& row, int entry) {
        ++filledRows;
        for (int i = 0; i < cellsPerRow; ++i)
            row.children()[i]->get<ItemSlot>()->SetItem(bag[entry * cellsPerRow + i], true);
    };
    list->getBelow<UIWrapContent>()->ShowEntries(rowCount, {nullptr, fill});
    const auto scrollOneRow = [&] {
        list->get<ScrollView>()->moveTo(list->localPosition() + Vec3{0, rowHeight, 0});
        drawnFrame();
    };
    // Once past every item, so that the icons are cached.
    for (int row = 0; row < 200; ++row) scrollOneRow();
    // Forgets the rows filled while warming up, so that the count covers the timed frames only.
    filledRows = 0;
    reportBudget("a frame that recycles a row of four item cells", millisecondsOf(scrollOneRow, 101), 0.5);
    // One refill for each of the 101 timed runs: more would mean that rows are filled needlessly,
    // fewer that the timing missed the recycling. The 301 steps in all stay far from the end of
    // the 1,000 entries, where no new row would come in.
    EXPECT_EQ(filledRows, 101);
}

TEST_F(WindowBench, ARewardWindow) {
    const List<Ref<Item>> rewards = items(20);
    const auto openAndDrop = [&] {
        EXPECT_TRUE(windows.ShowRewardDialog("", "", rewards, false));
        frames(1);
        drawnFrame();
        windows.CloseLastWindow();
        frame();
    };
    // Untimed, for the same reason as in AFullWindow.
    openAndDrop();
    reportBudget("opening, showing and destroying the window of 20 rewards", millisecondsOf(openAndDrop), 16);
}

} // namespace
