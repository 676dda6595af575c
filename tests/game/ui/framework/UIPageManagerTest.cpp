/*
 * Tests a stack of pages by having each page log when it is shown or hidden, and over which page.
 * The fixture pushes "A", "B" and "C" over a root page, and `told` returns the log so far and
 * empties it, so every check sees just the steps since the last one.
 */
#include "game/ui/framework/pages/SceneEntry.h"
#include "tests/support/WidgetTest.h"

namespace {

class PageThatTells : public UIPage {
public:
    std::string Name() const override { return replaceAll(object().name, cloneSuffix, ""); }
    // The trees hold no panel, so the first call adds one for the manager to give a depth to.
    Ref<Panel> PagePanel() const override { return object().getOrAdd<Panel>(); }
    void Show(UIPage& below) override { logInfo(Name(), " over ", below.Name()); }
    void Show(SceneObject&) override {}
    void Hide() override { logInfo(Name(), " hides"); }

private:
    static const Type description;
};
DESCRIBE(PageThatTells)

class Pages : public WidgetTest {
protected:
    Pages() {
        for (const char* name : {"A", "B", "C"})
            addFile(concat("UILocal/Prefabs/", name, ".tree"), concat(name, "\n  + PageThatTells"));
        pages =
            show("Entry\n  + Panel depth=10\n  + SceneEntry rootPanel=.")->get<SceneEntry>()->CreatePageManager({"A"});
        for (const char* name : {"A", "B", "C"}) pages->PushPage(name);
    }
    std::string told() { return join(std::exchange(logged, {}), ", "); }

    Ref<UIPageManager> pages;
};

TEST_F(Pages, LieFiftyApartAndAreUsedAgain) {
    EXPECT_EQ(told(), "A over _ROOT_, B over A, C over B");
    const Ref<UIPage> third = pages->Peek();
    // The entry's panel has depth 10 and pages lie 50 apart: 10 + 3 * 50 = 160.
    EXPECT_EQ(third->PagePanel()->depth(), 160);

    pages->PopPagesTo(0);
    EXPECT_EQ(told(), "C hides, B hides, A over _ROOT_");
    // The popped page was kept and comes back as the same object, now second in the stack at 110.
    EXPECT_EQ(pages->PushPage("C"), third);
    EXPECT_EQ(third->PagePanel()->depth(), 110);
}

TEST_F(Pages, TheRootIsNeverPopped) {
    told();
    pages->PopPagesTo("B");
    EXPECT_EQ(told(), "C hides, B over A");
    // No page has this name, so everything above the root goes.
    pages->PopPagesTo("Other");
    EXPECT_EQ(told(), "B hides, A hides");
    EXPECT_THROW(pages->PopPage(), Fault);
    EXPECT_THROW(pages->PushPage("Missing"), Fault);
    EXPECT_EQ(pages->Peek()->Name(), "_ROOT_");
}

TEST_F(Pages, ABarIsMadeWheneverItIsShown) {
    addFile("Bar.tree", "Bar\n  + Panel");
    pages->PushPage(*spawn("Top\n  + TopFrame panelPrefab=Bar")->get<UIPage>());
    // The bar hangs below the page that was on top, 50 above its depth of 160.
    EXPECT_EQ(the<Panel>("C(Clone)/Bar")->depth(), 210);
    pages->PopPage();
    frame();
    EXPECT_FALSE(named("Bar"));
}

} // namespace
