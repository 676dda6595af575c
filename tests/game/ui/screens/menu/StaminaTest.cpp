#include "game/model/player/PlayerCounters.h"
#include "game/model/player/PlayerVip.h"
#include "game/ui/screens/menu/topbar/BuyStaminaDialog.h"
#include "tests/support/LobbyTest.h"

namespace {

class StaminaPurchase : public LobbyTest {
protected:
    void openAfter(const List<std::string>& orders) {
        prepare(orders);
        enterLobby();
        tap("Energy/Add");
    }
    void buy() { tap("UIBuyStaminaDialog/OKBtn"); }
};

TEST_F(StaminaPurchase, EachCostsWhatTheTableSaysAlsoBeyondItsEnd) {
    openAfter({"give 2 9900", "give 13 1000000"});
    ASSERT_GE(player.GetVIPService("StaminaRecoveryTime"), 11);
    for (int bought = 0; const int cost : {50, 50, 100, 100, 150, 150, 200, 200, 200, 200, 200}) {
        EXPECT_THAT(textOf("UIBuyStaminaDialog/Text"), HasSubstr(concat("]", cost, "[-] gems")));
        EXPECT_THAT(textOf("UIBuyStaminaDialog/Text"), HasSubstr(concat("[5DFF00]", bought++, "/")));
        const unsigned gems = player.Gem();
        buy();
        EXPECT_EQ(textOf("Gems/Amount"), concat(gems - cost));
        EXPECT_FALSE(isShown("UIBuyStaminaDialog")) << "a second tap would pay the next price";
        tap("Energy/Add");
    }
    EXPECT_EQ(server.requests("player/buystamina").back()["params"]["times"], "9");
    EXPECT_EQ(textOf("Energy/Amount"), "[5DFF00]720[-]/[FF8200]60[-]");
    expectInStepWithLedger();
}

TEST_F(StaminaPurchase, KeepsItsWindowWhileItWaitsForTheNetwork) {
    tap("Energy/Add");
    server.order("offline");
    buy();
    windows.GetWindow<BuyStaminaDialog>()->OnUndo(); // as a second finger can, before the prompt covers anything
    rest();
    EXPECT_TRUE(isShown("UIBuyStaminaDialog"));
    server.order("online");
    back();
    EXPECT_THAT(alertTexts(), ElementsAre("You gained 60 stamina."));
    EXPECT_FALSE(isShown("UIBuyStaminaDialog"));
}

TEST_F(StaminaPurchase, IsNotSentWithoutGemsAllowanceOrRoom) {
    tap("Energy/Add");
    The<PlayerCounters>().stamina_recovery_count = 2;
    buy();
    EXPECT_THAT(dialogTexts(), ElementsAre(HasSubstr("VIP")));
    back();

    The<PlayerCounters>().stamina_recovery_count = 0;
    player.SetGemFree(49);
    buy();
    EXPECT_THAT(dialogTexts(), ElementsAre(Translations::text("UI3002")));
    back();

    player.SetGemFree(50);
    player.SetStamina(940, 0);
    buy();
    EXPECT_THAT(server.requests("player/buystamina"), IsEmpty());
}

TEST_F(StaminaPurchase, AHigherVipLevelFromTheStoreCountsAtOnce) {
    tap("Energy/Add");
    The<PlayerCounters>().stamina_recovery_count = 2;
    buy();
    tap("WindowDialog/OKBtn");
    The<PlayerVip>().SetVIPExp(60);
    back();
    EXPECT_THAT(textOf("UIBuyStaminaDialog/Text"), HasSubstr("[5DFF00]2/3"));
}

TEST_F(StaminaPurchase, RefusedOrGarbledChangesNothingAndALostReplyChargesOnce) {
    tap("Energy/Add");
    server.order("refuse player/buystamina 1004");
    buy();
    tap("WindowDialog/OKBtn");
    server.order("rubbish player/buystamina");
    buy();
    EXPECT_THAT(alertTexts(), ElementsAre(Translations::text("LSBadReply")));
    runFor(3);
    EXPECT_EQ(player.Gem(), 100u);
    EXPECT_EQ(player.Stamina(), 60u);

    server.order("cut player/buystamina");
    buy();
    tap("WindowDialog/OKBtn");
    EXPECT_EQ(player.Gem(), 50u);
    EXPECT_EQ(windows.getWindowCount(), 0);
    expectInStepWithLedger();
}

TEST_F(StaminaPurchase, ItemsAreReportedTogetherHoweverTheDialogEnds) {
    const List<Action> endings{{nullptr, [this] { tap("CancelBtn"); }},
                               {nullptr, [this] { buy(); }},
                               {nullptr, [this] { tap("Gems/Add"); }},
                               {nullptr, [this] { windows.CloseLastWindow(); }}};
    for (int reports = 0; const Action& end : endings) {
        openAfter({"give 512001 2"});
        const unsigned stamina = player.Stamina();
        for (int i = 0; i < 3; ++i) tap("Food0");
        EXPECT_EQ(player.Stamina(), stamina + 40);
        end();
        rest();
        const ValueList sent = server.requests("player/useitemdict");
        ASSERT_EQ(sent.size(), ++reports);
        EXPECT_EQ(sent.back()["params"]["item_dict"], R"({"512001":2})");
        expectInStepWithLedger();
    }
}

TEST_F(StaminaPurchase, ItemsAreReportedWhenTheGameQuits) {
    openAfter({"give 512001 2"});
    tap("Food0");
    FrameLoop::shutDown();
    EXPECT_EQ(server.requests("player/useitemdict").size(), 1);
}

TEST_F(StaminaPurchase, ClosesItselfOnceThereIsMoreThanIsNeeded) {
    CUIManager::ShowBuyStamina()->get<BuyStaminaDialog>()->SetNeedStamina(120);
    rest();
    for (const int windowsLeft : {1, 0}) {
        buy();
        EXPECT_THAT(dialogTexts(), ElementsAre("You gained 60 stamina."));
        tap("WindowDialog/OKBtn");
        EXPECT_EQ(windows.getWindowCount(), windowsLeft);
    }
}

using TopBar = LobbyTest;

TEST_F(TopBar, CountsStaminaUpAndTellsItsTimesWhileHeld) {
    player.SetStamina(34, 10);
    runFor(1.05f);
    EXPECT_EQ(textOf("Energy/Amount"), "[FF8200]34/60[-]");

    const Ref<Button> counter = shownObject("Energy")->get<Button>();
    counter->onPress();
    EXPECT_EQ(textOf("Purchases/Value"), "2 / 2");
    EXPECT_EQ(textOf("Full/Value"), "02:30:09");
    screenshot("StaminaInfo");
    runFor(10);
    EXPECT_EQ(textOf("Energy/Amount"), "[FF8200]35/60[-]");
    counter->onRelease();
    frame();
    EXPECT_FALSE(isShown("NewStaminaInfo"));
}

TEST_F(TopBar, GivesWayToWindowsThatDoNotWantIt) {
    EXPECT_TRUE(shownObject("Energy/Add")->get<TouchArea>()->isReachable());
    tap("PlayerPanel");
    EXPECT_FALSE(shownObject("Energy/Add")->get<TouchArea>()->isReachable());
    back();
    EXPECT_TRUE(shownObject("Energy/Add")->get<TouchArea>()->isReachable());
}

} // namespace
