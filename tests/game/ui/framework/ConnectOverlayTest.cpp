/*
 * Checks the overlay that blocks input while the game waits for the server, and the prompt that
 * offers to try again. Openers of the overlay are told apart by key, and it stays until the last
 * key is closed. A delay can hold it back so that short waits do not flicker. The prompt gathers
 * the retries of several requests in one dialog.
 */
#include "game/net/CUIWebService.h"
#include "game/startup/LoginPanel.h"
#include "tests/game/ui/framework/SampleWindows.h"

namespace {

using Overlay = SampleWindows;

TEST_F(Overlay, CoversEverythingForAsLongAsAnyKeyIsOpen) {
    windows.ShowDialog("", "", "", "Below", noting("pressed"));
    rest();
    windows.UIConnect("a");
    windows.UIConnect("b", 0, "Other");
    play("tap OKBtn\nwait 0.5");
    screenshot("Connecting");
    EXPECT_THAT(notes, IsEmpty());
    EXPECT_EQ(depthOf("UILoading"), 820);
    EXPECT_EQ(textOf("UILoading"), "Connecting…");

    windows.CloseConnect("a");
    // Closing the same key twice must not use up the hold of the other one.
    windows.CloseConnect("a");
    EXPECT_TRUE(isShown("UILoading"));
    windows.CloseConnect("b");
    EXPECT_FALSE(isShown("UILoading"));

    windows.UIConnect("a");
    EXPECT_TRUE(isShown("UILoading"));
}

TEST_F(Overlay, HasThreeLooks) {
    windows.UIConnectLevel("a");
    EXPECT_EQ(textOf("UILoadingLevel"), "Loading the level…");
    windows.CloseConnect("a");

    // Once log-in is finished, the switch decides between the two general looks.
    LoginPanel::isLoginFinished = true;
    for (const bool switchedOn : {false, true}) {
        setSwitch(VersionControl::Loading_KR, switchedOn);
        windows.UIConnect("a", 0, "Paying");
        EXPECT_EQ(textOf(switchedOn ? "UILoading" : "UILoading_CN"), "Paying");
        windows.CloseConnect("a");
    }
}

TEST_F(Overlay, ADelayedOneComesOnlyForALongWait) {
    Clocks::scaled.speed = 0;
    windows.UIConnect("quick", 0.2f);
    runFor(0.1f);
    windows.CloseConnect("quick");
    EXPECT_FALSE(runUntil([] { return isShown("UILoading"); }, 1));

    windows.UIConnect("slow", 1, "Unused");
    runFor(0.3f);
    // Comes 0.3 s into the first wait and shortens it to 0.5 s, counted from the start of that
    // wait: nothing shows at 0.45 s, but the overlay is there at 0.55 s, with the text of the
    // newer call.
    windows.UIConnect("second", 0.5f);
    runFor(0.15f);
    EXPECT_FALSE(isShown("UILoading"));
    runFor(0.1f);
    EXPECT_EQ(textOf("UILoading"), "Connecting…");
}

// Both keys are closed at once, yet the overlay lasts beyond 0.4 s and is gone by 0.6 s.
TEST_F(Overlay, ItsCloseIsPutOffWhileADelayIsYoung) {
    windows.UIConnect("shown");
    windows.UIConnect("delayed", 2);
    windows.CloseConnect("shown");
    windows.CloseConnect("delayed");
    runFor(0.4f);
    EXPECT_TRUE(isShown("UILoading"));
    runFor(0.2f);
    EXPECT_FALSE(isShown("UILoading"));
}

using ReconnectPrompt = SampleWindows;

TEST_F(ReconnectPrompt, IsSharedAndOpensAboveAQuestion) {
    windows.ShowDialog("", "", "", "Question", noting("answered"));
    for (const char* retry : {"1", "2", "3"}) windows.UIReconnect(noting(retry));
    rest();
    EXPECT_THAT(dialogTexts(), ElementsAre("Question", Translations::text("LS12")));

    tap("OKBtn");
    // One tap answers all three requests, in the order they came, and leaves the question below
    // unanswered.
    EXPECT_THAT(notes, ElementsAre("1", "2", "3"));
    EXPECT_THAT(dialogTexts(), ElementsAre("Question"));
}

TEST_F(ReconnectPrompt, ComesBackUntilTheRequestGetsThrough) {
    server.logIn();
    play("server offline");
    CUIWebService::RequestWithConnectUI("login/test", {}, true, true,
                                        {nullptr, [](const auto&) { notes.add("reply"); }});
    rest();
    EXPECT_FALSE(isShown("UILoading"));
    tap("OKBtn");
    EXPECT_THAT(dialogTexts(), ElementsAre(Translations::text("LS12")));

    play("server online");
    // Going back counts as trying again, so the prompt cannot be dismissed with the request left
    // hanging.
    back();
    EXPECT_THAT(notes, ElementsAre("reply"));
    EXPECT_THAT(camera->children(), IsEmpty());
}

} // namespace
