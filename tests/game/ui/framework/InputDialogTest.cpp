/*
 * Opens the name dialog, types, taps and presses keys in it, and checks which names are confirmed
 * and when the window closes. The helper hands the window two callbacks: one remembers the dialog
 * once it is shown, the other reads its text on confirmation.
 */
#include "tests/support/WindowTest.h"

namespace {

class InputDialogTest : public WindowTest {
protected:
    /// Asks for a name, and keeps what the player confirms in `names`.
    void ask(const std::string& title = "Your name") {
        // Reads `dialog` only when confirmed, by which time the other callback has set it.
        const auto keep = [this] { names.add(dialog->EnteredText()); };
        const auto remember = [this](InputDialog& shown) { dialog = &shown; };
        windows.ShowInputDialog("", "Not now", title, "Al", {nullptr, keep}, {nullptr, remember});
        rest();
    }

    Ref<InputDialog> dialog;
    List<std::string> names;
};

TEST_F(InputDialogTest, HandsOverWhatWasTyped) {
    ask();
    EXPECT_EQ(textOf("Title"), "Your name");
    EXPECT_EQ(textOf("OKBtn"), "OK");
    EXPECT_EQ(textOf("CancelBtn"), "Not now");

    // The field starts with "Al", so typing adds to it.
    type("InputText", "dric");
    screenshot("InputDialog");
    tap("OKBtn");

    EXPECT_THAT(names, ElementsAre("Aldric"));
    EXPECT_FALSE(isShown("InputDialog"));
}

TEST_F(InputDialogTest, TakesTheKeyboardAndEnterConfirmsOnlyTheFrontDialog) {
    ask();
    play("type d");
    Tell("In between");
    rest();
    // With the message in front, "lost" must reach no field and Enter closes just the message. The
    // name grows from "Ald" to "Aldric" afterwards.
    play("type lost\nkey enter");
    rest();
    EXPECT_THAT(dialogTexts(), IsEmpty());
    play("type ric\nkey enter");
    EXPECT_THAT(names, ElementsAre("Aldric"));
}

TEST_F(InputDialogTest, IsLeftByCancelButNotByTheBackKey) {
    ask();
    // The dialog must survive this, or there would be no button to tap next.
    back();
    tap("CancelBtn");

    EXPECT_THAT(names, IsEmpty());
    EXPECT_FALSE(isShown("InputDialog"));
}

TEST_F(InputDialogTest, ASecondOneWaitsItsTurn) {
    ask("First");
    ask("Second");
    EXPECT_EQ(textOf("Title"), "First");

    tap("OKBtn");
    rest();
    EXPECT_EQ(textOf("Title"), "Second");
    tap("OKBtn");
    EXPECT_THAT(names, ElementsAre("Al", "Al"));
}

TEST_F(InputDialogTest, TheFirstNameCannotBeCancelled) {
    const Ref<InputDialog> first = windows.ShowStartRenameInputDialog("", "", "", "Aldric", {})->get<InputDialog>();
    // Keeps the window there after OK, so that it can still be examined.
    first->KeepOpenOnOK();
    first->SetCharacterLimit(3);
    rest();
    tap("OKBtn");

    EXPECT_FALSE(isShown("CancelBtn"));
    EXPECT_EQ(shownObject("OKBtn")->localPosition().x, 0);
    EXPECT_EQ(first->EnteredText(), "Ald");
    EXPECT_EQ(first->m_Panel->depth(), 121);
}

} // namespace
