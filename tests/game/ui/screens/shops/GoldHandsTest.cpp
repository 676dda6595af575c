#include "game/data/CommonData.h"
#include "game/model/player/PlayerCounters.h"
#include "game/rules/GoldHandsOffer.h"
#include "game/ui/screens/shops/gold/UIGoldHands.h"
#include "tests/game/ui/screens/shops/ShopsTest.h"

namespace {

class GoldenTouch : public ShopsTest {
protected:
    void visitHands(const List<std::string>& orders = {}) { visit(UIWindowType::GoldHand, orders); }
    void awaitResults() {
        EXPECT_TRUE(runUntil([] { return !isShown("sucess_UI"); }));
    }
    static int coinsOf(std::string_view row) { return valueAs<int>(textOf(concat(row, "/child_Prefab/Deal/Coin"))); }
};

using GoldHandsRules = GameTest;

TEST_F(GoldHandsRules, ABatchIsTheRestOfThePriceStepWithinTheAllowance) {
    setTable(data.mGoldHandsTable,
             "Use, Cost, CountBase, LevelBase\n1,10,100,2\n2,10,200,2\n3,10,300,2\n4,20,0,0\n5,30,0,0\n6,30,0,0");
    for (const auto& [made, size] : {std::pair{0, 3}, {1, 2}, {3, 1}, {4, 1}, {5, 0}, {7, 0}})
        EXPECT_EQ(GoldHandsOffer(data.mGoldHandsTable, made, 5, 10).batchSize, size) << made;
    const GoldHandsOffer offer(data.mGoldHandsTable, 0, 5, 10);
    EXPECT_EQ(offer.batch.gems, 30);
    EXPECT_EQ(offer.batch.coins, 660);
}

TEST_F(GoldenTouch, PaysSinglyAndInBatchesUpToTheDaysLimit) {
    visitHands();
    const unsigned coins = player.Coin(), gems = player.Gem();
    tap("manybuy_Btn");
    EXPECT_FALSE(isUsable("buy_Btn"));
    awaitResults();
    doubleTap("buy_Btn"), awaitResults();
    EXPECT_EQ(player.Gem(), gems - 10 - 10 - 20);
    EXPECT_EQ(player.Coin(), coins + coinsOf("Log0") + coinsOf("Log1") + coinsOf("Log2"));
    EXPECT_EQ(coinsOf("Log0") % (4600 + 200 * 40), 0);

    while (isShown("manybuy_Btn")) tap("manybuy_Btn"), awaitResults();
    EXPECT_THAT(textOf("limit_Label"), HasSubstr("0/8"));
    EXPECT_EQ(server.ask("player/goldhands", {{"count", "1"}}).list()[0]["State"], "Daily Limit");
    back();
    expectQuestsInStep();
}

TEST_F(GoldenTouch, ANewDayFillsTheOpenWindowAgain) {
    visitHands();
    while (isShown("manybuy_Btn")) tap("manybuy_Btn"), awaitResults();
    ASSERT_THAT(textOf("limit_Label"), HasSubstr("0/8"));
    server.skip(24 * 3600);
    rest();
    EXPECT_THAT(textOf("top_Explain"), HasSubstr("8/8"));
    EXPECT_TRUE(isUsable("buy_Btn"));
}

TEST_F(GoldenTouch, ASkipShowsTheRestAtOnceAndDoesNotReachTheNextExchange) {
    visitHands();
    server.order(
        R"(answer player/goldhands [{"State": "OK"}, {"Coin": 1}, {"Coin": 2}, {"Coin": 3}, {"Coin": 4, "Cri": 5}])");
    const unsigned coins = player.Coin();
    tap("manybuy_Btn"), tap("fast_Btn");
    runFor(0.4f);
    EXPECT_TRUE(isUsable("buy_Btn"));
    EXPECT_EQ(coinsOf("Log0"), 4);
    EXPECT_THAT(textOf("Log0/child_Prefab/cri_Prefab"), HasSubstr("x5"));
    EXPECT_EQ(player.Coin(), coins) << "A missing balance leaves the player's own.";
    tap("buy_Btn");
    EXPECT_FALSE(isUsable("buy_Btn"));
}

TEST_F(GoldenTouch, RefusalsAreToldAndALostReplyPaysOnce) {
    visitHands();
    server.order(R"(answer player/goldhands [{"State": "Daily Limit"}])");
    tap("buy_Btn"), tap("fail_UI");
    server.order(R"(answer player/goldhands [{"State": "Not Enough Money"}])");
    tap("buy_Btn");
    EXPECT_THAT(dialogTexts(), ElementsAre(Translations::text("UI70013")));
    back();
    server.order(R"(answer player/goldhands [{"State": "Odd"}])");
    tap("buy_Btn");
    EXPECT_EQ(takeAlert(), Translations::text("LSBadReply"));
    server.order("refuse player/goldhands");
    tap("buy_Btn"), confirm();
    server.order("cut player/goldhands");
    tap("buy_Btn"), confirm();
    back();
    EXPECT_EQ(The<PlayerCounters>().GoldHands(), 1);
    expectQuestsInStep();
}

TEST_F(GoldenTouch, UsesThatTheReplyDoesNotListCountAllTheSame) {
    visitHands();
    server.order(R"(answer player/goldhands [{"State": "OK", "PlayerSliver": 9000}])");
    tap("buy_Btn");
    EXPECT_EQ(player.Coin(), 9000);
    EXPECT_THAT(textOf("top_Explain"), HasSubstr("7/8"));
    EXPECT_TRUE(isUsable("buy_Btn"));
}

TEST_F(GoldenTouch, BatchesNeedTheirVipLevel) {
    tap("Coins/Add");
    EXPECT_THAT(textOf("many_Vip"), HasSubstr("VIP 4"));
    EXPECT_EQ(server.ask("player/goldhands", {{"count", "2"}})["error_id"], 1012);
}

} // namespace
