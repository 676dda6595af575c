/*
 * Covers message boxes and questions: their buttons, stacking, waiting and layout. A dialog is
 * opened through `windows`, answered by a tap or the back key, and its action leaves a word in
 * `notes`, so the list tells which dialog was answered, how, and in what order. Questions open on
 * top of one another, while messages queue behind them. Raw taps count pixels from the top left
 * corner of a screen of 960 by 640, whereas local positions count from the centre with y pointing
 * up.
 */
#include "game/assets/localization/LocalizationEx.h"
#include "game/platform/MovieManager.h"
#include "tests/game/ui/framework/SampleWindows.h"

namespace {

class Dialogs : public SampleWindows {
protected:
    Ref<WindowDialog> ask(const std::string& text) {
        return windows.ShowDialog("", "", "Question", text, noting(text + " yes"), noting(text + " no"))
            ->get<WindowDialog>();
    }
};

TEST_F(Dialogs, AMessageHasOneButtonWhichTheBackKeyPresses) {
    // The language has to be set before the dialog opens, since its text is looked up right here.
    LocalizationEx::SetLanguage("zh-CN");
    windows.ShowMessage("", "", Translations::text("LS129"), noting("read"));
    rest();
    screenshot("Message");
    EXPECT_EQ(textOf("OKBtn"), "确定");
    EXPECT_EQ(shownObject("OKBtn")->localPosition().x, 0);
    EXPECT_FALSE(isShown("CancelBtn"));
    EXPECT_EQ(windows.lastWindowDepth(), 419);

    back();
    EXPECT_THAT(notes, ElementsAre("read"));
}

TEST_F(Dialogs, AnActionRunsOnceAndNoTapGetsPast) {
    show("A");
    // Puts the button of the window exactly under the dialog's OK button: 480 + 120 = 600 across
    // and 320 + 92 = 412 down. A tap that slipped through would note "below".
    shownObject("Go")->setLocalPosition({120, -92, 0});
    shownObject("Go")->get<Button>()->onClick += noting("below");
    ask("Buy");
    rest();
    play("tap 600 412\ntap 600 412\ntap CancelBtn\ntap 600 412");
    rest();
    EXPECT_THAT(notes, ElementsAre("Buy yes"));
    EXPECT_EQ(windows.LastPath(), "A");
}

TEST_F(Dialogs, QuestionsStackAndMessagesWaitTheirTurn) {
    ask("One");
    // Two equal messages without an action become one. "Ended" follows right after the first
    // "Plain" below.
    for (const char* text : {"Plain", "Plain"}) windows.ShowMessage("", "", text);
    windows.ShowMessage("", "", "Ended", noting("ended"));
    ask("Two");
    rest();
    EXPECT_THAT(dialogTexts(), ElementsAre("One", "Two"));
    EXPECT_EQ(windows.lastWindowDepth(), 420);

    tap("OKBtn");
    // The back key answers a question with no.
    back();
    EXPECT_THAT(dialogTexts(), ElementsAre("Plain"));
    tap("OKBtn");
    EXPECT_THAT(dialogTexts(), ElementsAre("Ended"));
    tap("OKBtn");
    EXPECT_THAT(notes, ElementsAre("Two yes", "One no", "ended"));
    EXPECT_EQ(windows.getWindowCount(), 0);
}

TEST_F(Dialogs, TheNewestIsTheOneThatIsTouched) {
    windows.ShowInputDialog("", "", "", "", noting("typed"));
    windows.ShowDialogForReName("", "", "", "Sure?", noting("sure"));
    EXPECT_EQ(windows.lastWindowDepth(), 421);
    // Unlike behind a question, the message doesn't wait here but comes over both open dialogs.
    // They share the name of their button, so the order of the notes shows which one was hit.
    windows.ShowMessageNoTitle("", "Taken", noting("taken"));
    rest();
    for (int i = 0; i < 3; ++i) tap("OKBtn");
    EXPECT_THAT(notes, ElementsAre("taken", "sure", "typed"));
}

TEST_F(Dialogs, AQuestionIsTouchedHoweverManyWindowsLieBelowIt) {
    // With 15 between them the windows reach 120 + 24 * 15 = 480, higher than the 419 of a lone
    // message, so the question has to be raised above them.
    for (int i = 0; i < 25; ++i) {
        addWindow(concat("Page", i));
        push(concat("Page", i));
    }
    shownObject("Page24/Go")->setLocalPosition({120, -92, 0});
    ask("Again");
    rest();
    play("tap 600 412");
    EXPECT_THAT(notes, ElementsAre("Again yes"));
}

TEST_F(Dialogs, AQuestionStaysInSightWhenAWindowComes) {
    ask("Quit");
    // Hiding the last window must not take the question away. It also stays above the window that
    // opens next, and the message waits until it is answered.
    windows.HideLastWindow();
    show("A");
    windows.ShowMessage("", "", "Logged out", noting("out"));
    rest();
    play("tap 600 412");
    EXPECT_THAT(notes, ElementsAre("Quit yes"));
    EXPECT_THAT(dialogTexts(), ElementsAre("Logged out"));
}

TEST_F(Dialogs, OneWithoutATitleCanFollowAnother) {
    // Runs as the action of the first message, so a dialog has to be able to open while another is
    // being answered.
    const auto next = [this] {
        windows.ShowDialogNoTitle("", "", "Second", noting("second"), {}, {.ContentFontSize = 22});
    };
    windows.ShowMessageNoTitle("", "First", {nullptr, next});
    rest();
    tap("OKBtn");
    EXPECT_THAT(dialogTexts(), ElementsAre("Second"));
    EXPECT_EQ(shownObject("Text")->get<Label>()->fontSize(), 22);
}

TEST_F(Dialogs, UnderAMovieTheyComeAtTheEndOfTheFrame) {
    MovieManager::Instance()->Play({.file = "Bcopy_A.mp4"});
    // Nothing is returned while the movie plays, so a caller has no dialog to work with until the
    // frame ends.
    EXPECT_FALSE(windows.ShowSpendCoinDialog("", "", "", "Pay?", {}, {}, 2, 50));
    frame();
    EXPECT_THAT(dialogTexts(), ElementsAre("Pay?"));
    EXPECT_EQ(textOf("CoinIcon/Gem"), "50");
}

TEST_F(Dialogs, ALongQuestionGrowsAboutItsCentre) {
    const Ref<WindowDialog> dialog = ask("1\n2\n3\n4\n5\n6");
    // The box fits a text 102 high. A growth of 60, for example, makes it 360 high and moves it up
    // by 30, so its centre stays put, while the buttons go down by 60 inside it.
    const int growth = ceilToInt(dialog->Text->height()) - 102;
    ASSERT_GT(growth, 40);
    EXPECT_EQ(dialog->Background->height(), 300 + growth);
    EXPECT_EQ(dialog->object().localPosition().y, growth / 2);
    EXPECT_EQ(dialog->CancelBtn->object().localPosition().y, -92 - growth);
    // A later dialog must start from the normal height and inherit nothing from the long one.
    EXPECT_EQ(ask("Short")->Background->height(), 300);
}

TEST_F(Dialogs, PricesStandBetweenTheTextAndTheButtons) {
    const Ref<WindowDialog> single = ask("Renew the shop's goods?");
    single->ShowCoinIcon(8, 10);
    // The second price replaces the first.
    single->ShowCoinIcon(2, 1500);
    EXPECT_EQ(shownObject("CoinIcon/Gem")->localPosition().x, -32);
    rest();
    screenshot("DialogPrice");
    back();

    const Ref<WindowDialog> several = ask("Raise this hero's rank? What you pay now\nis not given back.");
    several->ShowCost({{CurrencyType::GuildCoin, 5}, {CurrencyType::Coin, 12000}, {CurrencyType::Gem, 30}});
    rest();
    screenshot("DialogCosts");
    const auto rectOf = [](const char* name) { return shownObject(name)->get<Widget>()->screenRect(); };
    // With y pointing up, the costs run down from the text in the order given, and the last still
    // ends above the button.
    EXPECT_LT(rectOf("CoinIcon/Guild").max().y, rectOf("Text").min().y);
    EXPECT_NEAR(rectOf("CoinIcon/Coin").max().y, rectOf("CoinIcon/Guild").min().y, 0.01);
    EXPECT_GE(rectOf("CoinIcon/Gem").min().y, rectOf("OKBtn").max().y);
}

} // namespace
