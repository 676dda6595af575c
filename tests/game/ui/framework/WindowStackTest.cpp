/*
 * Puts the window stack through opening, closing, failing and changing scenes, and checks what is
 * left after each. `windows` gives every window a depth, moves one shared mask beneath the top
 * window, tells the bars which of them to show, and takes the back key. Opening and closing take
 * time, so `show` and `rest` wait for them to finish, while `push` deliberately leaves a window
 * half open. Several tests repeat an action, because a path or the touch input that stayed locked
 * would show only the second time.
 */
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/controls/Joystick.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/battle/BattleInfo.h"
#include "tests/game/ui/framework/SampleWindows.h"
#include "tests/support/LobbyTest.h"
#include "tests/support/tutorial/Lessons.h"

namespace {

class WindowThatFails : public CUIWindow {
    static const Type description;
    // Stands for a window that breaks while it is being opened, after its object has been made.
    void Initialize() override { throw Fault("No data."); }
};
DESCRIBE(WindowThatFails)

class WindowThatLeaves : public CUIWindow {
    static const Type description;
    // Closes the window from inside its own opening, before the caller has got it back.
    void Initialize() override { OnClose(); }
};
DESCRIBE(WindowThatLeaves)

using WindowStackTest = SampleWindows;

TEST_F(WindowStackTest, WindowsLieFifteenApartOverTheMask) {
    // Depths start at 120 in the town and at 600 in a battle, where the panels also get sorting
    // order 7.
    for (const auto& [inBattle, first] : {std::pair{false, 120}, {true, 600}}) {
        BattleInfo::Instance()->inBattle = inBattle;
        show("A");
        show("B", eNone);
        // "B" has no mask of its own, so the mask stays below "A".
        EXPECT_EQ(depthOf("Background_Mask"), first - 1);
        const Ref<CUIWindow> third = show("C");

        EXPECT_EQ(windows.lastWindowDepth(), first + 30);
        // "C" asks for the mask and draws it up to one below itself: 120 + 2 * 15 - 1 = 149 in the
        // town.
        EXPECT_EQ(depthOf("Background_Mask"), first + 29);
        EXPECT_EQ(third->m_Panel->sortingOrder(), inBattle ? 7 : 0);
        EXPECT_EQ(shownObject("Background_Mask")->get<Panel>()->sortingOrder(), third->m_Panel->sortingOrder());
        EXPECT_EQ(third->object().localPosition().z, -1000);
        EXPECT_EQ(windows.GetUIName(), "C(Clone)");
        EXPECT_FALSE(isShown("Background"));

        back();
        // After closing, the mask goes below the window that is now on top, even though "B" was
        // opened without one.
        EXPECT_EQ(depthOf("Background_Mask"), first + 14);
        tap("B(Clone)/CloseButton");
        back();
        EXPECT_EQ(windows.getWindowCount(), 0);
        EXPECT_FALSE(isShown("Background_Mask"));
    }
}

TEST_F(WindowStackTest, ATownsMaskStaysBelowTheLoadingPage) {
    show("A");
    show("B");
    // The battle begins while windows of the town are still open. The mask must take the sorting
    // order of the window it lies under and not that of the new state.
    BattleInfo::Instance()->inBattle = true;
    back();
    EXPECT_EQ(shownObject("Background_Mask")->get<Panel>()->sortingOrder(), 0);
}

TEST_F(WindowStackTest, TheBackKeyLeavesATextFieldBeforeItsWindow) {
    addWindow("Form", "\n  Name from=UI/Kit/TextField at=0,100");
    show("Form");
    type("Name", "Aldric");
    // The first press only takes the focus from the field, and the second closes the window.
    back();
    EXPECT_EQ(windows.getWindowCount(), 1);
    EXPECT_FALSE(TextField::focused());
    back();
    EXPECT_EQ(windows.getWindowCount(), 0);
}

TEST_F(WindowStackTest, AKeyForASuddenMessageDoesNothingToTheFieldBelow) {
    addWindow("Form", "\n  Name from=UI/Kit/TextField at=0,100");
    const Ref<TextField> field = show("Form")->object().getBelow<TextField>();
    field->onSubmit += noting("sent");
    type("Name", "Hello");
    // The message arrives while the field has the focus. Enter must not submit the form any more.
    Tell("The server closes soon.");
    rest();
    play("key enter");
    EXPECT_EQ(takeNotes(), "");
    EXPECT_EQ(windows.getWindowCount(), 1);
}

TEST_F(WindowStackTest, APathIsRefusedOnTopOfItselfAndWhileItCloses) {
    show("A");
    EXPECT_FALSE(push("A"));
    const Ref<CUIWindow> second = show("B");
    // "A" lies below "B" here, and a call without a param refuses it. The last push passes `eMask`
    // and does get a second "A" over "B".
    EXPECT_FALSE(windows.ShowWindow("A"));

    second->OnClose();
    // A closing window keeps its path taken until it is gone, so the same push succeeds after
    // `rest`.
    EXPECT_FALSE(push("B"));
    rest();
    EXPECT_TRUE(push("B"));
    EXPECT_TRUE(push("A"));
}

TEST_F(WindowStackTest, AWindowReplacesOneOfItsGroupWithoutCloseActions) {
    addWindow("UILocal/Prefabs/UIHeroView");
    addWindow("UILocal/Prefabs/UIQuest");
    const Ref<CUIWindow> first = show("A");
    // The two views belong to one group, so the quests take the place of this window at 135
    // instead of lying over it at 150. Being replaced doesn't count as closing, and the action
    // stays silent.
    show("UILocal/Prefabs/UIHeroView")->onClose += noting("closed");
    const Ref<CUIWindow> quests = show("UILocal/Prefabs/UIQuest");

    EXPECT_FALSE(isShown("UIHeroView"));
    EXPECT_THAT(notes, IsEmpty());
    EXPECT_EQ(quests->Depth, 135);
    EXPECT_EQ(quests->m_Parent, first);
}

TEST_F(WindowStackTest, OnlyTheNextWindowIsAnnouncedAndAnInnerPanelFollowsItsWindow) {
    addWindow("Deep", "\n  Inner\n    + UIPanelDepth Depth=3");
    // Serves for one window and is then dropped, so "Deep" goes unannounced.
    windows.m_fnWindowCreated = {nullptr, [](const Ref<CUIWindow>& window) { notes.add(window->GetPath()); }};
    show("A");
    show("Deep");
    EXPECT_THAT(notes, ElementsAre("A"));
    // The window lies at 120 + 15 = 135, and the inner panel adds its 3.
    EXPECT_EQ(depthOf("Inner"), 138);
}

TEST_F(WindowStackTest, TheBarsFollowTheTopWindow) {
    // Each call is noted as a sign, the name of the bar and the depth of the top window, so
    // "-menu135" means that the menu is hidden for the window at 135.
    const auto bar = [](const char* name) -> CUIManager::BarCallback {
        return {nullptr, [name](bool shows, int depth) { notes.add(concat(shows ? "+" : "-", name, depth)); }};
    };
    windows.m_fnShowBackButton = bar("back");
    windows.m_fnShowTopFrame = bar("top");
    windows.m_fnShowMenu = bar("menu");
    windows.m_fnLastWindow = noting("last");

    show("A", eMask | eBack | eTopframe | eMenu);
    EXPECT_EQ(takeNotes(), "+back120 +top120 +menu120");
    // `eBlockMenu` wins over `eMenu` in the same window.
    show("B", eMenu | eBlockMenu);
    EXPECT_EQ(takeNotes(), "-back135 -top135 -menu135");
    // "C" asks for the menu too, but "B" below it still blocks it.
    show("C", eBack | eMenu);
    EXPECT_EQ(takeNotes(), "+back150 -top150 -menu150");
    back();
    EXPECT_EQ(takeNotes(), "-back135 -top135 -menu135");
    back();
    EXPECT_EQ(takeNotes(), "+back120 +top120 +menu120");
    back();
    // With the last window gone the bars are not called at all, only `m_fnLastWindow`.
    EXPECT_EQ(takeNotes(), "last");

    show("A", eBack);
    show("B");
    takeNotes();
    windows.CloseLastWindow();
    EXPECT_EQ(takeNotes(), "+back120 -top120 -menu120");
}

TEST_F(WindowStackTest, BarsAreMovedAroundTheWindows) {
    const Ref<Panel> bar = spawn("Bar\n  + Panel depth=125", camera)->get<Panel>();
    windows.m_listpanel = {bar};
    windows.SetPanelDepth(bar, true, 120);
    EXPECT_EQ(bar->depth(), 137);
    windows.SetPanelDepth(bar, false, 150);
    EXPECT_EQ(bar->depth(), 137);

    show("A");
    windows.HideTopZshift();
    // The window lies at 120 and its mask at 119, so 118 puts the bar behind both, and 121 brings
    // it back in front.
    EXPECT_EQ(bar->depth(), 118);
    windows.ShowTopZshift();
    EXPECT_EQ(bar->depth(), 121);
}

TEST_F(WindowStackTest, ASheetHidesTheRestOfItsWindowWhileItIsOpen) {
    addWindow("Book", "\n  Pages\n    Text from=UI/Kit/Text\n    Sheet from=UI/Kit/Dialog off\n      + Foreground");
    const Ref<SceneObject> book = &show("Book")->object(), sheet = book->find("Pages/Sheet");
    // Read without letting a frame pass, so the sheet has to act at the moment it is switched on
    // or off.
    const auto alphas = [&] {
        List<float> found;
        for (const char* part : {"Frame", "Pages/Text", "Pages/Sheet/Frame"})
            found.add(book->find(part)->get<Widget>()->finalAlpha());
        return found;
    };
    // The second round shows that closing the sheet restored the other parts well enough for it to
    // open again.
    for (int time = 0; time < 2; ++time) {
        sheet->setActive(true);
        EXPECT_THAT(alphas(), ElementsAre(0, 0, 1));
        sheet->setActive(false);
        EXPECT_THAT(alphas(), ElementsAre(1, 1, 1));
    }
}

TEST_F(WindowStackTest, AWindowThatClosesOutOfTurnLeavesTheOthersInOrder) {
    const Ref<CUIWindow> first = show("A"), second = show("B"), third = show("C");
    second->OnClose();
    rest();
    // "C" keeps its depth of 150 although the window below it is gone, and its parent becomes "A".
    EXPECT_EQ(depthOf("Background_Mask"), 149);
    EXPECT_EQ(third->m_Parent, first);

    show("D");
    // The next depth cannot come from the number of windows: with two left, it would be 150 again
    // and clash with "C".
    EXPECT_GT(depthOf("Background_Mask"), third->Depth);
}

TEST_F(WindowStackTest, NothingStaysLockedWhenAWindowGoesWithoutClosing) {
    show("A")->onSubDestroy += noting("uncovered");
    // Destroyed without `OnClose`, yet "A" must hear of it and be touchable again.
    show("B")->object().destroy();
    rest();
    EXPECT_TRUE(isReachable("A(Clone)/Go"));
    EXPECT_THAT(notes, ElementsAre("uncovered"));

    show("B")->OnClose();
    // Switching the object off in the middle of its closing must not keep the path "B" locked.
    shownObject("B")->setActive(false);
    frame();
    EXPECT_TRUE(show("B"));

    windows.CloseLastWindow();
    windows.CloseLastWindow();
    frame();
    EXPECT_FALSE(isShown("Background_Mask"));
}

TEST_F(WindowStackTest, ABrokenWindowIsNamedAndTheOneBelowStaysUsable) {
    addFile("Bare.tree", "Bare\n  + Panel");
    addWindow("Failing", "", "WindowThatFails");
    show("A");
    // Three ways to fail: no file, a file without a window component, and a window that throws.
    // Each gives one error with the path in quotes, and `takeErrors` empties the list for the
    // next.
    for (const char* path : {"Missing", "Bare", "Failing"}) {
        EXPECT_FALSE(show(path));
        EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr(concat('"', path, '"'))));
        EXPECT_EQ(windows.LastPath(), "A");
        EXPECT_TRUE(isReachable("A(Clone)/Go"));
    }
}

TEST_F(WindowStackTest, AWindowMayCloseItselfAsItOpens) {
    addWindow("Leaving", "", "WindowThatLeaves");
    for (int time = 0; time < 2; ++time) {
        // The caller still gets the window, although it has already left the stack.
        EXPECT_TRUE(push("Leaving"));
        EXPECT_EQ(windows.getWindowCount(), 0);
        EXPECT_FALSE(isShown("Background_Mask"));
        frame();
    }
}

TEST_F(WindowStackTest, TheNextSceneBeginsWithAnEmptyStack) {
    addFile("Scenes/Next.scene", "Root from=UI/Root");
    show("A");
    // Leaves a window in the middle of closing, with the menu blocked, when the scene changes. One
    // message is open and another waits, and none of this may reach the next scene.
    show("B", eBlockMenu)->OnClose();
    windows.ShowMessage("", "", "Open", noting("open"));
    windows.ShowMessage("", "", "Waiting", noting("waiting"));
    Scenes::load("Next");
    rest();

    EXPECT_EQ(windows.getWindowCount(), 0);
    EXPECT_EQ(show("B")->Depth, 120);
    EXPECT_TRUE(isReachable("Go"));
}

TEST_F(WindowStackTest, AStormOfTapsAndKeysLeavesNothingBehind) {
    // The fixed seed makes each run take the same steps, so a failure can be repeated.
    Random dice(7);
    int opened = 0, closed = 0;
    for (int step = 0; step < 300; ++step) {
        const int choice = dice.range(0, 7);
        if (choice < 4) {
            // Pushing a path that is on top or still closing gives nothing and must not be
            // counted.
            if (const Ref<CUIWindow> window = push(concat(static_cast<char>('A' + choice)))) {
                ++opened;
                window->onClose += {nullptr, [&closed] { ++closed; }};
            }
        } else if (choice == 4) {
            frames(dice.range(0, 25));
        } else if (windows.LastWindow()) {
            // 824, 96 is 16 pixels inside the top right corner of the frame, which lies at 840,
            // 80. Without an open window the back key would ask about quitting, hence the
            // condition above.
            play(choice == 5 ? "key back" : "tap 824 96");
        }
    }
    rest();
    for (int left = windows.getWindowCount(); left > 0; --left) back();

    // Every window that opened ran its close action exactly once.
    EXPECT_EQ(closed, opened);
    EXPECT_THAT(camera->children(), IsEmpty());
}

using BackKey = SampleWindows;

TEST_F(BackKey, IsIgnoredWhileSomethingElseHasTheSay) {
    const Ref<CUIWindow> window = push("A");
    // "A" is still opening at this point, which is the first reason to ignore the key. The later
    // ones are a connection, `m_bUndo`, a lesson and an open menu, each lifted before the next so
    // that it is tested alone.
    play("key back");
    rest();

    windows.UIConnect("wait");
    back();
    windows.CloseConnect("wait");

    windows.m_bUndo = false;
    back();
    windows.m_bUndo = true;

    setTable(data.mNewGuideStepTable, "StepID,Type\nLeave,Back");
    startLessonAt("Leave");
    back();
    NewGuide::Instance()->ClearType();

    // The menu takes the key for itself, so its action runs and the window stays.
    windows.m_fnCloseMenu = noting("menu");
    back();
    EXPECT_THAT(notes, ElementsAre("menu"));
    EXPECT_EQ(windows.LastWindow(), window);
}

TEST_F(BackKey, OffersToQuitWhenNoWindowIsOpen) {
    BattleInfo::Instance()->inBattle = true;
    back();
    EXPECT_THAT(dialogTexts(), IsEmpty());
    BattleInfo::Instance()->inBattle = false;

    back();
    EXPECT_THAT(dialogTexts(), ElementsAre("Leave the game?"));
    // A second press answers the question with no instead of asking again.
    back();
    EXPECT_THAT(dialogTexts(), IsEmpty());
    EXPECT_FALSE(FrameLoop::isQuitRequested());

    back();
    confirmDialog();
    EXPECT_TRUE(FrameLoop::isQuitRequested());
}

TEST_F(BackKey, TheBackButtonShowsWithItsWindowsAndGoesBack) {
    instantiate("UI/Kit/BackButton", camera);
    frame();
    EXPECT_FALSE(isShown("BackButton"));

    show("A");
    show("B", eMask | eBack);
    tap("BackButton");
    // "A" was opened without `eBack`, so the button disappears once it is on top.
    EXPECT_EQ(windows.LastPath(), "A");
    EXPECT_FALSE(isShown("BackButton"));
}

using WindowsInTheLobby = LobbyTest;

TEST_F(WindowsInTheLobby, LockItAndCoverTheTown) {
    const Ref<LobbyMain> town = LobbyMain::Instance();
    // A window that fails to open must not leave the joystick of the town locked.
    windows.ShowWindow("Missing");
    takeErrors();
    EXPECT_TRUE(town->_touchJoystick()->isRunning());

    addFile("A.tree", "A from=UI/Kit/Window\n  + CUIWindow");
    windows.ShowWindow("A");
    rest();
    // The backdrop lies one step of 15 below the first window at 120.
    EXPECT_EQ(shownObject("Background(Clone)")->get<Panel>()->depth(), 105);
    screenshot("WindowInLobby");
    // A connection that ends while the window is open must not unlock the town. Only closing the
    // window does.
    windows.UIConnect("wait");
    windows.CloseConnect("wait");
    EXPECT_FALSE(town->_touchJoystick()->isRunning());

    back();
    EXPECT_FALSE(isShown("Background(Clone)"));
    EXPECT_TRUE(town->_touchJoystick()->isRunning());
    EXPECT_FALSE(town->hide3DObjectState);
}

TEST_F(WindowsInTheLobby, AreSeenOneAtATimeWithTheQuestionThatTheyAsk) {
    const auto show = [this](const char* name) {
        addFile(concat(name, ".tree"), concat(name, " from=UI/Kit/Window\n  + CUIWindow\n  Model\n    + MeshRenderer "
                                                    "shape=cube material={shader=Diffuse}"));
        const Ref<SceneObject> window = windows.ShowWindow(name);
        rest();
        return window;
    };
    // Names come in the order of the scene tree and not by depth, which is why "WindowDialog"
    // stands before "C" further down.
    const auto seen = [this] {
        List<std::string> names;
        for (const Ref<CUIWindow>& window : windows.GetUICamera()->allBelow<CUIWindow>())
            if (window->m_Panel && window->m_Panel->isShown()) names.add(std::string(fileNameOf(window->GetPath())));
        return names;
    };
    const Ref<MeshRenderer> model = show("A")->getBelow<MeshRenderer>();
    show("B");
    EXPECT_THAT(seen(), ElementsAre("B"));
    // The covered window is hidden together with its model, which stops running until the window
    // is on top again.
    EXPECT_FALSE(model->isRunning());
    windows.ShowDialog("", "", "", "Sure?", {});
    rest();
    EXPECT_THAT(seen(), ElementsAre("B", "WindowDialog"));
    show("C");
    // "C" hides "B", which was open when the question was asked, but the question itself stays in
    // sight.
    EXPECT_THAT(seen(), ElementsAre("WindowDialog", "C"));

    for (const char* name : {"C", "B"}) windows.GetWindow(name)->OnClose();
    rest();
    EXPECT_THAT(seen(), ElementsAre("A", "WindowDialog"));
    EXPECT_TRUE(model->isRunning());
}

} // namespace
