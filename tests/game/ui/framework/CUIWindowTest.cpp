/*
 * Drives windows through opening, hiding, closing and destruction, and checks what their owner
 * hears and what stays on screen or audible. Handlers append words to a shared list of notes, so
 * the order of events can be compared as a whole. Further groups cover requests that hold a window
 * open, a window with tabbed pages and a menu of buttons. For the last two, small subclasses
 * override the hooks of the framework class and record how they are called.
 */
#include "game/audio/GameSoundManager.h"
#include "game/net/CUIWebService.h"
#include "game/ui/framework/CUITabWindow.h"
#include "game/ui/framework/CUIWindowView.h"
#include "tests/game/ui/framework/SampleWindows.h"
#include "tests/support/tutorial/Lessons.h"

namespace {

using WindowLife = SampleWindows;

TEST_F(WindowLife, TweensRunWhileGameTimeStandsStill) {
    // With the game clock stopped, the tweens can only advance on real time.
    Clocks::scaled.speed = 0;
    const Ref<CUIWindow> window = push("A");
    window->onOpen += noting("open");
    window->onClose += noting("close");
    window->onDestroy += noting("destroy");
    frames(9);
    EXPECT_TRUE(window->IsTweenOpen());
    frames(10);
    EXPECT_EQ(window->object().localScale(), Vec3::one);

    window->OnClose();
    frames(9);
    // The close handler runs while the window is still shrinking; the destroy handler has to wait
    // for the end of the tween.
    EXPECT_THAT(notes, ElementsAre("open", "close"));
    frames(10);
    EXPECT_THAT(notes, ElementsAre("open", "close", "destroy"));
}

TEST_F(WindowLife, ATweenCanBeLeftOutCutShortOrTurnedRound) {
    addWindow("Plain", "TweenAnimation=false");
    push("Plain")->OnClose();
    frame();
    EXPECT_FALSE(isShown("Plain"));

    const Ref<CUIWindow> hurried = push("A");
    hurried->onOpen += noting("hurried");
    // Cutting the tween short still counts as opening, so the handler is called.
    hurried->EndTweenScale();
    EXPECT_FALSE(hurried->IsTween());

    const Ref<CUIWindow> undone = push("B");
    undone->onOpen += noting("undone");
    frames(3);
    // Closed three frames into its opening tween, the window goes away without ever having
    // reported that it opened.
    undone->OnClose();
    rest();
    EXPECT_FALSE(undone);
    EXPECT_THAT(notes, ElementsAre("hurried"));
}

// The first tap starts the closing tween, during which the window is still there to be tapped.
// Neither its button nor a second close, by tap or by call, may have an effect then.
TEST_F(WindowLife, AClosingWindowIsDeaf) {
    const Ref<CUIWindow> window = show("A");
    window->onClose += noting("close");
    shownObject("Go")->get<Button>()->onClick += noting("go");
    play("tap CloseButton\ntap Go\ntap CloseButton");
    window->OnClose();
    EXPECT_THAT(notes, ElementsAre("close"));
}

TEST_F(WindowLife, WhatWasHiddenComesBackWhenTheWindowAboveCloses) {
    addWindow("Rich", "\n  Fire from=SFX/Sample/Fire\n  Dark\n    + Sprite enabled=false");
    show("Rich");
    const Ref<Sprite> frame = shownObject("Frame")->get<Sprite>();
    // Naming the last window spares it, so Rich stays visible.
    windows.HideLastWindow("Rich");
    EXPECT_TRUE(frame->isEnabled());

    // Hiding twice must not make the window forget what was on before the first time: a single
    // return has to bring all of it back.
    windows.HideLastWindow();
    windows.HideLastWindow();
    EXPECT_FALSE(frame->isEnabled());
    EXPECT_FALSE(isShown("Fire"));

    show("B");
    back();
    EXPECT_TRUE(frame->isEnabled());
    EXPECT_TRUE(isShown("Fire"));
    // Only what was on before is switched on again; this sprite was off from the start.
    EXPECT_FALSE(shownObject("Dark")->get<Sprite>()->isEnabled());
}

TEST_F(WindowLife, ItsSoundsPlayForAsLongAsItShows) {
    GameSoundManager& sounds = *GameSoundManager::Instance();
    sounds.PlayMusicBGM("bgm_Login");
    addWindow("Loud", "UISound=UI_open UIBackgroundSound=UI_quest BGMVolume=0.25");
    const Ref<CUIWindow> window = push("Loud");
    EXPECT_TRUE(sounds.IsPlaySoundUI("UI_open"));
    EXPECT_EQ(sounds.MusicVolume(), 0.25f);

    window->Hide();
    EXPECT_FALSE(sounds.IsPlaySoundUI("UI_quest"));
    EXPECT_EQ(sounds.MusicVolume(), 1);
    window->Show();
    // Three seconds on, the background sound must still be playing.
    runFor(3);
    EXPECT_TRUE(sounds.IsPlaySoundUI("UI_quest"));

    play("tap CloseButton");
    EXPECT_TRUE(sounds.IsPlaySoundUI("UI_cancel"));
    EXPECT_FALSE(sounds.IsPlaySoundUI("UI_quest"));
    EXPECT_EQ(sounds.MusicVolume(), 1);
}

// Both windows use one sound but ask for different music volumes. When Room closes, the sound must
// go on for Hall, which returns, and the volume goes from 0.5 to Hall's 0.25. Only closing Hall as
// well ends the sound and restores the volume to 1.
TEST_F(WindowLife, AHiddenWindowTakesItsBackgroundSoundBackFromOneThatPlaysTheSame) {
    GameSoundManager& sounds = *GameSoundManager::Instance();
    sounds.PlayMusicBGM("bgm_Login");
    addWindow("Hall", "UIBackgroundSound=UI_GachaBackground BGMVolume=0.25");
    addWindow("Room", "UIBackgroundSound=UI_GachaBackground BGMVolume=0.5");
    show("Hall")->Hide();
    show("Room");
    EXPECT_EQ(sounds.MusicVolume(), 0.5f);
    back();
    EXPECT_TRUE(sounds.IsPlaySoundUI("UI_GachaBackground"));
    EXPECT_EQ(sounds.MusicVolume(), 0.25f);
    back();
    EXPECT_FALSE(sounds.IsPlaySoundUI("UI_GachaBackground"));
    EXPECT_EQ(sounds.MusicVolume(), 1);
}

// The shake moves the window itself, so it has to put back the position it started from, or each
// shake would leave the window a little further off.
TEST_F(WindowLife, AShakeEndsWhereItBegan) {
    const Ref<CUIWindow> window = show("A");
    const Vec3 place = window->object().position();
    window->DoShake();
    frames(5);
    EXPECT_NE(window->object().position(), place);
    runFor(0.4f);
    EXPECT_THAT(window->object().position(), IsNear(place));
}

// The answer depends on the count alone. The gaps shrink from 15 counts to 1, but not evenly: 30
// to 35 is a gap of 5, 35 to 42 one of 7, and from 60 on each count repeats.
TEST(HeldButtons, RepeatEverFaster) {
    List<int> repeats;
    for (int count = 0; count <= 63; ++count)
        if (CUIWindow::IsPressTimer(count)) repeats.add(count);
    EXPECT_THAT(repeats, ElementsAre(15, 30, 35, 42, 45, 48, 52, 54, 56, 58, 60, 61, 62, 63));
}

// The window member is initialised before the constructor body runs, so the window is already open
// when the log-in happens.
class WindowRequests : public SampleWindows {
protected:
    WindowRequests() {
        CUIWebService::InitEvent();
        server.logIn();
    }

    void ask() {
        window->Request("login/test", {}, {nullptr, [](const auto&) { notes.add("reply"); }},
                        {nullptr, [](int errorId) { notes.add(concat(errorId)); }});
    }

    const Ref<CUIWindow> window = show("A");
};

// Two equal requests in a row give a single reply. A close during the wait is ignored and not made
// up for later: the window is still there after the reply and needs a new close.
TEST_F(WindowRequests, KeepItOpenUntilTheReply) {
    ask();
    ask();
    window->OnClose();
    EXPECT_FALSE(window->Closing());
    rest();
    EXPECT_THAT(notes, ElementsAre("reply"));
    back();
    EXPECT_FALSE(window);
}

// Whatever the ending, the window must be released, or it could not be closed any more. A refusal
// reaches the error handler with its number, a failure still leads to a reply, and a demand for
// another version reaches neither handler.
TEST_F(WindowRequests, LetGoOfItHoweverTheyEnd) {
    const std::pair<const char*, const char*> endings[] = {{"refuse login/test 1004", "1004"},
                                                           {"fail login/test", "reply"},
                                                           {R"(answer login/test {"VersionRequired":"?"})", ""}};
    for (const auto& [order, heard] : endings) {
        server.order(order);
        ask();
        rest();
        if (!dialogTexts().empty()) tap("OKBtn");
        EXPECT_EQ(join(std::exchange(notes, {}), ""), heard) << order;
        EXPECT_FALSE(window->Connecting) << order;
    }
}

// Each wrapped callback holds the window on its own. Failing the completion releases one hold and
// passes the reason on; the other lasts until the action is overwritten, which releases it without
// calling it. That is why "dropped" is missing from the notes.
TEST_F(WindowRequests, OfTheModelHoldItUntilEachIsAnsweredOrDropped) {
    Action dropped = window->WhileConnecting(noting("dropped"));
    const Completion::FailureHandler failed{nullptr, [](const std::string& why) { notes.add(why); }};
    const Completion refused = window->WhileConnecting({noting("accepted"), failed});
    refused.Fail("refused");
    EXPECT_TRUE(window->Connecting);
    dropped = {};
    EXPECT_FALSE(window->Connecting);
    EXPECT_THAT(notes, ElementsAre("refused"));
}

TEST_F(WindowRequests, AreNotHeardByAWindowThatIsGone) {
    ask();
    // Destroyed at once, with the request still under way; the late reply must not be delivered.
    window->object().destroyNow();
    rest();
    EXPECT_THAT(notes, IsEmpty());
}

// Refuses page 0 and counts the refusals it is told of.
class ShopWithTabs : public CUITabWindow {
public:
    static constexpr std::string_view Path = "Tabs";

    bool CanShowSubWindow(int index) override { return index != 0; }
    void SubWindowError(int) override { ++refusals; }

    int refusals = 0;

private:
    static const Type description;
};
DESCRIBE(ShopWithTabs, ("private"), refusals)

using TabWindows = SampleWindows;

TEST_F(TabWindows, ShowOnePageAtATime) {
    addWindow("Tabs", R"(m_UIName=A,B,C,Missing m_sEnableSprite=tab_on m_sDisableSprite=tab_off
  Buttons at=-240,280
    Tab{} from=UI/Kit/TabButton repeat=4 step=160,0)",
              "ShopWithTabs");
    const Ref<ShopWithTabs> shop = open<ShopWithTabs>();
    const Ref<CUIWindow> firstPage = shop->m_uiWindow;
    // Page 0 is refused, so its tab is hidden and the shop opens on the next page, B.
    EXPECT_FALSE(isShown("Tab0"));
    EXPECT_EQ(depthOf("B"), 121);
    tap("Tab1");
    // Tapping the tab of the page that is already open keeps that page instead of building it
    // anew.
    EXPECT_EQ(shop->m_uiWindow, firstPage);

    tap("Tab2");
    EXPECT_FALSE(firstPage);
    // Both calls fail, one for a page that is refused and one for an index beyond the four names,
    // but only one of them is reported as a refusal.
    EXPECT_FALSE(shop->ShowSubWindow(0) || shop->ShowSubWindow(9));
    EXPECT_EQ(shop->refusals, 1);
    EXPECT_TRUE(isShown("C"));
    EXPECT_EQ(shop->m_Buttons[1]->normalSprite(), "tab_off");
    EXPECT_EQ(shop->m_Buttons[2]->normalSprite(), "tab_on");
    // The open page does not count as a window of its own.
    EXPECT_EQ(windows.getWindowCount(), 1);

    tap("Tab3");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Missing")));
    // The old page is gone even though the new one could not be loaded.
    EXPECT_FALSE(isShown("C"));
}

class MenuOfModes : public CUIWindowView {
public:
    static constexpr std::string_view Path = "Modes";

    bool IsButtonActive(int index) override { return index != 1; }
    bool IsButtonOpen(int index) override { return index != 4; }
    void ButtonEvent(int index) override { taps.add(index); }
    // Errors are recorded as negative indexes. Index 0 would look the same either way, so the test
    // taps other buttons.
    void ButtonError(int index) override { taps.add(-index); }

    List<int> taps;

private:
    static const Type description;
};
DESCRIBE(MenuOfModes, ("private"), taps)

using FeatureMenus = SampleWindows;

TEST_F(FeatureMenus, ScrollToTheTutorialsButtonButNotPastTheLastPage) {
    addWindow("Modes", R"(NewGuideType=Button NewGuideParam=Modes m_Spring=Scroll
  Scroll at=0,100
    + Panel size=600,100
    + ScrollView movement=horizontal
    + SpringMover
    Grid at=-200,0
      + GridLayout cell=200,100
      Mode{} from=UI/Kit/Button repeat=5
        notopen
      Mode5 from=UI/Kit/Button
        + NewGuideButton m_sValue=Last
        notopen)",
              "MenuOfModes");
    setTable(data.mNewGuideStepTable,
             "StepID,Type,Param,Value,NextStep\nOne,Button,x,1,Two\nTwo,Button,Modes,Last,End");
    startLessonAt("One");
    const Ref<MenuOfModes> menu = open<MenuOfModes>();
    runFor(2);

    // Mode1 is hidden, which leaves five cells of 200, or 1000 in all, in a panel of 600. The
    // lesson's button is in the last cell, at 800, but scrolling stops at 1000 - 600 = 400.
    EXPECT_NEAR(shownObject("Scroll")->localPosition().x, -400, 0.1);
    EXPECT_FALSE(isShown("Mode1"));
    EXPECT_TRUE(isShown("Mode4/notopen"));
    EXPECT_FALSE(isShown("Mode5/notopen"));
    tap("Mode4");
    tap("Mode5");
    // Mode4 is shown but not open, so its tap ends in the error hook; Mode5 reaches the normal
    // one.
    EXPECT_THAT(menu->taps, ElementsAre(-4, 5));
}

} // namespace
