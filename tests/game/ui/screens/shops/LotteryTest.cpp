#include "game/model/player/MainPlayer.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/rewards/ItemRewardDialog.h"
#include "game/ui/screens/shops/lottery/UIShopLowPower.h"
#include "game/ui/screens/shops/lottery/UIShopLowPowerItem.h"
#include "tests/game/ui/screens/shops/ShopsTest.h"

namespace {

class NightMarket : public ShopsTest {
protected:
    void visitMarket(const List<std::string>& orders = {}) { visit(UIWindowType::Shop_Black, orders); }
    void startSpin() {
        const bool isFree = textOf("LbFreePrice") == "Free";
        tap("btnStart");
        if (!isFree) confirm();
    }
    /// Answers the item under the light when the prize shows, and confirms that.
    std::string awaitPrize() {
        EXPECT_TRUE(runUntil([this] { return windows.GetWindow<ItemRewardDialog>() != nullptr; }));
        const std::string lit =
            isShown("SelectLight") ? shownObject("SelectLight")->parent()->getBelow<ItemSlot>()->ItemID : "";
        rest(), back();
        return lit;
    }
    Value ring() { return server.ledger()["shops"]["2"]; }
    static int drawnCells() { return World::allNamed("Lb_Get").size(); }
};

TEST(LotteryLight, StopsOnEveryTargetAndOnNoneBeforeItHasOne) {
    Random chance(1);
    LotteryLight light;
    for (int run = 0; run < 160; ++run) {
        const int target = run % LotteryLight::cellCount;
        light.Start(8);
        for (int tick = 0; tick < run * 3; ++tick) light.Tick(chance);
        ASSERT_LE(light.Stage(), LotteryLight::GameStage::High);
        light.StopAt(target);
        int arrivals = 0;
        for (int tick = 0; tick < 15 * LotteryLight::ticksPerSecond; ++tick)
            arrivals += light.Tick(chance) == LotteryLight::Sound::arrival;
        ASSERT_FALSE(light.IsRunning());
        ASSERT_EQ(light.LitCell(), target);
        ASSERT_EQ(arrivals, 1);
    }
}

TEST_F(NightMarket, AWholeSetIsDrawnInTheServersOrderWithItsBonus) {
    visitMarket({R"(set shops.2.itemID1 "511002")", R"(set shops.2.itemID2 "500301")",
                 R"(set shops.2.itemID3 "500302")", R"(set shops.2.itemID4 "523001")", "set shops.2.amount4 3"});
    const unsigned gems = player.Gem();
    for (int draw = 1; draw <= 16; ++draw) {
        if (draw == 11) {
            tap("btnStart");
            EXPECT_EQ(takeAlert(), Translations::text("UI1460135"));
            tap("Btn_Reward"), awaitPrize();
        }
        startSpin();
        back();
        EXPECT_EQ(awaitPrize(), ring()[concat("itemID", draw)].text());
        EXPECT_EQ(drawnCells(), draw);
    }
    EXPECT_EQ(player.GetItemAmountByID(523001), 30 + 3 * 2 * 5);
    EXPECT_EQ(player.GetItemAmountByID(500301), 0) << "The cards are never owned.";
    EXPECT_EQ(player.Gem(), gems - (20 + 30 + 40 + 50 + 60 + 80 + 9 * 100)) << "The first was free.";
    EXPECT_FALSE(isUsable("btnStart"));

    tap("Btn_Refrash"), confirm();
    EXPECT_EQ(drawnCells(), 0);
    EXPECT_THAT(textOf("Lb_Reward3"), HasSubstr("14"));
    back();
    expectQuestsInStep();
}

TEST_F(NightMarket, KnowsItsDrawsAgainThoughTheyCouldNotBeReadOnLeaving) {
    visitMarket();
    startSpin(), awaitPrize();
    server.order("refuse blackshop/getBlackShop");
    back();
    confirm();
    reopen(UIWindowType::Shop_Black);
    EXPECT_EQ(drawnCells(), 1);
}

TEST_F(NightMarket, FreeSpinsWaitForTheServersClock) {
    visitMarket();
    EXPECT_THAT(textOf("LbFreeTime"), HasSubstr("2/2"));
    doubleTap("btnStart"), awaitPrize();
    back(), reopen(UIWindowType::Shop_Black);
    EXPECT_THAT(textOf("LbFreeTime"), testing::StartsWith("[5DFF00]Free in 00:09:"));
    EXPECT_EQ(textOf("LbFreePrice"), "20");
    server.skip(600);
    back(), reopen(UIWindowType::Shop_Black);
    startSpin(), awaitPrize();
    EXPECT_THAT(textOf("LbFreeTime"), HasSubstr("No more"));
    EXPECT_EQ(server.ledger()["money"]["gemfree"], 20000);
}

TEST_F(NightMarket, AFreeSpinKeepsNoOtherPlayerWaitingNorTheNextDay) {
    logIn("another-player");
    prepare({"veteran", "set today.counters.blackshipFree 1"});
    server.skip(600); // so that player may spin again
    logIn("test-device");
    visitMarket();
    startSpin(), awaitPrize();
    EXPECT_NE(textOf("LbFreePrice"), "Free");

    backOutOfAll(), server.skip(60);
    logIn("another-player"), enterLobby();
    reopen(UIWindowType::Shop_Black);
    EXPECT_EQ(textOf("LbFreePrice"), "Free");

    startSpin(), awaitPrize();
    MainPlayer::Instance()->DateReset();
    runFor(1);
    EXPECT_EQ(textOf("LbFreePrice"), "Free");
}

TEST_F(NightMarket, NoPrizeShowsWithoutTheServersWord) {
    visitMarket();
    for (const char* order : {R"(answer blackshop/checkitem {"bResult": false})", "rubbish blackshop/buyitem",
                              R"(answer blackshop/buyitem {"bResult": false})", "refuse blackshop/buyitem"}) {
        server.order(order);
        startSpin();
        runFor(1), rest();
        if (!dialogTexts().empty()) confirm();
        EXPECT_FALSE(isShown("SelectLight")) << order;
        EXPECT_EQ(textOf("LbFreePrice"), "Free") << order;
        ASSERT_TRUE(isUsable("btnStart")) << order;
    }
    server.order("cut blackshop/buyitem");
    startSpin();
    runFor(15);
    EXPECT_FALSE(windows.GetWindow<ItemRewardDialog>());
    confirm();
    EXPECT_EQ(awaitPrize(), ring()["itemID1"].text());
    back();
    expectQuestsInStep();
}

TEST_F(NightMarket, ARenewalWaitsForTheEndOfADraw) {
    visitMarket();
    const std::string first = ring()["itemID1"].text();
    startSpin();
    runFor(1), rest();
    server.skip(24 * 3600);
    EXPECT_EQ(awaitPrize(), first);
    rest();
    EXPECT_EQ(drawnCells(), 0);
}

TEST_F(NightMarket, WithoutPrizesItSaysSoAndCloses) {
    server.order(R"(always answer blackshop/getBlackShop {"shopFree": 0})");
    visitMarket();
    EXPECT_THAT(dialogTexts(), ElementsAre(Translations::text("LotteryClosed")));
    confirm();
    EXPECT_EQ(windows.getWindowCount(), 0);
}

} // namespace
