#include "engine/scene/World.h"
#include "engine/widgets/text/Translations.h"
#include "game/model/player/PlayerProfile.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/InputDialog.h"
#include "tests/support/AccountTest.h"
#include "tests/support/WindowTest.h"

namespace {

class FirstName : public WithWindows<AccountTest> {
protected:
    void logInAsNewcomer() {
        Main::SetAccount("1", server.logIn("newcomer"));
        The<PlayerProfile>().CreatePlayer(
            "", {nullptr, [this] { Main::DownloadNecessaryData({nullptr, [this] { ++finishCount; }}); }});
        rest();
    }
    void offer(const std::string& name) {
        World::all<InputDialog>().back()->InputText->setText("");
        type("InputText", name);
        tap("OKBtn");
    }

    int finishCount = 0;
};

TEST_F(FirstName, LoginWaitsUntilTheServerHasAcceptedOne) {
    logInAsNewcomer();
    screenshot("FirstName");
    const int renamesBefore = server.requests("player/rename").size();
    for (const char* unfit : {"Seventeen_letters", "two words"}) {
        offer(unfit);
        EXPECT_THAT(dialogTexts(), IsEmpty()) << unfit;
        EXPECT_EQ(alertTexts().size(), 1) << unfit;
        // The alert lies over the field, and takes its touches.
        EXPECT_TRUE(runUntil([] { return alertTexts().empty(); }));
    }
    EXPECT_EQ(server.requests("player/rename").size(), renamesBefore);

    offer("Player1");
    confirmDialog();
    rest();
    EXPECT_THAT(dialogTexts(), ElementsAre("This name is already taken."));
    confirmDialog();
    rest();
    EXPECT_EQ(finishCount, 0);

    offer("Sixteen_letters_");
    EXPECT_THAT(dialogTexts(), ElementsAre("Be known as Sixteen_letters_?"));
    confirmDialog();
    rest();
    EXPECT_EQ(finishCount, 1);
    EXPECT_FALSE(isShown("InputText"));
    EXPECT_EQ(player.Gem(), 100u) << "The first name is free.";
    expectInStepWithLedger();
}

TEST_F(FirstName, PlayerThatTheServerWontCreateIsExplained) {
    server.order(R"(answer player/createplayer {"error": 1})");
    logInAsNewcomer();
    EXPECT_THAT(dialogTexts(), ElementsAre(Translations::text("LSNoNewPlayer")));
    EXPECT_EQ(finishCount, 0);
}

TEST_F(FirstName, PromptWaitsForAnotherInputDialogToClose) {
    CUIManager::Instance()->ShowStartRenameInputDialog("", "", "Other", "", nullptr);
    logInAsNewcomer();
    tap("OKBtn");
    rest();
    offer("Wren");
    confirmDialog();
    rest();
    EXPECT_EQ(finishCount, 1);
}

} // namespace
