/*
 * Measures what a frame costs when widgets are idle or change, and what scrolling a long list
 * costs. Each change runs inside frameMilliseconds, which follows it with a frame and the
 * gathering of its draws. The first test keeps one screen and alters a single thing per
 * measurement; the second moves a few row objects through a thousand entries.
 */
#include "tests/support/Measure.h"
#include "tests/support/WidgetTest.h"

namespace {

/// A frame here includes all that is done to draw it, up to the graphics driver.
class WidgetBench : public WidgetTest {
protected:
    template<class F> double frameMilliseconds(F change) {
        return millisecondsOf(
            [&] {
                change();
                frame();
                gatherDraws();
            },
            101);
    }
};

TEST_F(WidgetBench, AFullScreen) {
    // Ten lines of 25 cells make 250 cells, each with a slot sprite, an icon sprite and a label:
    // the 500 sprites and 250 labels named below.
    addFile("Full.tree", R"(Full
  + Panel
  Line{} repeat=10 at=-456,280 step=0,-62
    Cell{} repeat=25 step=38,0
      + Sprite sprite=slot size=36,58
      + TouchArea
      + Button
      Icon at=0,10
        + Sprite sprite=currency_coin size=30,30
      Count at=0,-16
        + Label text=1234 fontSize=14 effect=outline)");
    const Ref<SceneObject> screen = instantiate("Full", camera);
    const List<Ref<Label>> labels = screen->allBelow<Label>();
    const Ref<SceneObject> icon = named("Icon");
    Input::postMouseMove({100, 100});
    int step = 0;

    reportBudget("500 sprites and 250 labels, idle", frameMilliseconds([] {}), 0.2);
    reportBudget("Their batches", gatherDraws().size(), 4, "");
    reportBudget("Allocations in that frame", allocationsDuring([&] { frame(), gatherDraws(); }), 0, "");
    // The step counter differs at every call, so each measured frame has a real change to deal
    // with. Setting the same text again could cost nothing and would prove nothing.
    reportBudget("The same with a new text", frameMilliseconds([&] { labels[0]->setText(concat(++step % 100)); }), 1);
    reportBudget("The same with a sprite that blinks", frameMilliseconds([&] { icon->setActive(++step % 2); }), 1);
    reportBudget("The same while it is scaled",
                 frameMilliseconds([&] { screen->setLocalScale(Vec3::one * (++step % 9 + 1)); }), 1);
    reportBudget("The same while it fades",
                 frameMilliseconds([&] { screen->get<Panel>()->setAlpha(++step % 2 ? 1 : 0.5f); }), 1);
    // The first screen goes before openings are timed, so that its 250 cells don't add to their
    // frames.
    screen->destroyNow();
    const auto open = [&] {
        const Ref<SceneObject> window = instantiate("Full", camera);
        gatherDraws();
        window->destroyNow();
    };
    reportBudget("Opening and closing it", millisecondsOf(open), 16);
}

TEST_F(WidgetBench, AThousandRows) {
    show("List from=UI/Kit/ScrollList at=0,280\n  + Widget height=560\n  View/Rows\n    Row{} from=UI/Kit/Row "
         "repeat=11");
    const Ref<ScrollView> view = the<ScrollView>("View");
    const List<Ref<SceneObject>> rows = named("Rows")->children();
    // 101 scrolls of 70 units cover 7,070, while the eleven rows span only 704, so the view must
    // not be held to their extent.
    view->staysInBounds = false;
    const auto recycle = [&] {
        // The first visible entry, kept between 0 and 989 so that eleven rows always fit before
        // entry 1000. At y = 640 it is 10, and entries 10 to 20 are shown.
        const int first = std::clamp(floorToInt(view->object().localPosition().y / 64), 0, 1000 - rows.size());
        for (int index = first; index < first + rows.size(); ++index) {
            // The remainder gives an entry the same object for as long as it is in view: going
            // from first = 10 to 11, object 10 passes from entry 10 to entry 21 and the others
            // keep theirs.
            rows[index % rows.size()]->setLocalPosition({0, index * -64.f, 0});
            rows[index % rows.size()]->getBelow<Label>()->setText(concat("Row ", index));
        }
    };
    view->panel()->onClipMoved += {nullptr, recycle};
    // 70 is more than the row height of 64, so each step passes at least one row border and makes
    // a row change its entry.
    const auto scroll = [&] { view->moveTo(view->object().localPosition() + Vec3{0, 70, 0}); };
    reportBudget("Scrolling a list of 1,000 rows with 11 row objects", frameMilliseconds(scroll), 0.5);

    const auto draw = [&] {
        scroll();
        screenshot();
    };
    reportBudget("The same, drawn and read back", millisecondsOf(draw), 16.6);
}

} // namespace
