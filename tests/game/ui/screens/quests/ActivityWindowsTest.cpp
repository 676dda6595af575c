#include "game/model/activities/ActivityList.h"
#include "game/model/activities/ActivityShop.h"
#include "game/model/activities/StaticActivityQuest.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/PlayerMessages.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/ui/screens/quests/activities/UIActivityShop.h"
#include "tests/support/quests/QuestTest.h"

namespace {

using ActivityWindows = QuestTest;

TEST_F(ActivityWindows, TheListShowsAnEntryAndLeadsToItsFeature) {
    begin();
    tap("ActivityBtn");
    EXPECT_EQ(textOf("Details/Name"), "First purchase");
    screenshot("UIActivity");

    tap("UIActivitySlot2");
    EXPECT_THAT(textOf("ActivityContent"), HasSubstr("50% more coins"));
    EXPECT_FALSE(isShown("ActivityReward"));
    tap("GoBtn");
    EXPECT_TRUE(isShown("UIBattle"));
}

TEST_F(ActivityWindows, TheListDropsWhatEndsAndClosesWithTheLast) {
    prepare({"activity 6 1 3 80 60", "activity 9 1 0 10 120"});
    enterLobby();
    tap("ActivityBtn");
    wait(61);
    EXPECT_EQ(textOf("Details/Name"), "Hot Forge");
    wait(60);
    EXPECT_FALSE(isShown("UIActivity"));
}

TEST_F(ActivityWindows, TheListSaysSoWhenTheLastHasEndedBeforeItOpens) {
    prepare({"activity 6 1 3 80 60"});
    enterLobby();
    wait(61);
    tap("ActivityBtn");
    EXPECT_EQ(takeAlert(), Translations::text("UI148063"));
}

TEST_F(ActivityWindows, TheTownsMissionShowsWhatWasDoneInAClosedWindow) {
    begin();
    EXPECT_EQ(textOf("MissionNewGuide/Text"), "Reach level 3. (1/3)");
    tap("PlayerPanel");
    The<PlayerLevel>().AddExp(The<PlayerLevel>().MaxEXP());
    tap("CloseButton");
    EXPECT_EQ(textOf("MissionNewGuide/Text"), "Reach level 3. (2/3)");
}

TEST_F(ActivityWindows, TheFirstWeekOpensAPageADayAndPaysQuestsAndPhases) {
    begin({"veteran"});
    tap("Activity900001");
    screenshot("UIActivityQuest");
    tap("PageButton1");
    EXPECT_EQ(lastAlert(), "This opens on day 2.");

    server.order("cut quest/finishactivityquest");
    tap("Quest0/Button");
    confirm();
    takeReward();
    EXPECT_EQ(textOf("Quest2/notBtnLabel"), "Taken");

    tap("FullBtn");
    tap("getBtn");
    EXPECT_THAT(lastAlert(), HasSubstr("Finish more quests"));
    back();
    wait(3 * day);
    tap("PageButton3");
    EXPECT_EQ(textOf("Quest0/m_content"), "Reach level 12.");

    tap("FullBtn");
    EXPECT_EQ(textOf("nowget"), "Ready to take: 50");
    screenshot("UIActivityQuestFullGet");
    tap("getBtn");
    takeReward();
    EXPECT_EQ(textOf("nowget"), "Ready to take: 0");
    EXPECT_EQ(server.ask("quest/finishactivityquestphase", {{"index", 900001}})["error_id"], 1012);
    back();

    wait(7 * day);
    tap("Quest0/Button");
    EXPECT_EQ(lastAlert(), "This event has ended.");
    expectQuestsInStep();
    for (int i = 0; i < 2; ++i) reload();
    const auto isLeftBehind = [](const auto& mail) { return containsText(mail.value["title"].text(), "left behind"); };
    EXPECT_EQ(std::ranges::count_if(server.ledger()["mail"].map(), isLeftBehind), 1);
}

TEST_F(ActivityWindows, AnEventsRewardSpendsNoStaminaThatRecoversBeforeItsReply) {
    begin({"veteran", "set resources.stamina.amount 10"});
    tap("Activity900001");
    takeRewardWhileStaminaRecovers("Quest0/Button", "quest/finishactivityquest");
    expectQuestsInStep();
}

TEST_F(ActivityWindows, TheLobbyHasAButtonForEachEventThatTheNewDayBringsAndNoneForOneThatIsOver) {
    const auto eventsOnShow = [] {
        return isShown("Activity900001") + isShown("Activity1001") + isShown("LobbynewButton(Clone)");
    };
    begin({"veteran"});
    EXPECT_EQ(eventsOnShow(), 3);
    server.order("calendar off");
    wait(day);
    EXPECT_EQ(eventsOnShow(), 0);
    server.order("calendar on");
    wait(day);
    EXPECT_EQ(eventsOnShow(), 3);
    tap("Activity1001");
    EXPECT_TRUE(isShown("UIActivityQuest"));
}

TEST_F(ActivityWindows, OnlineGiftsHaveAButtonOfTheirOwnOnceTheirPageIsOpen) {
    begin();
    EXPECT_TRUE(isShown("Activity0"));
    EXPECT_FALSE(isShown("ChargeActivity0"));
    prepare({"set profile.level 3"});
    enterLobby();
    tap("ChargeActivity0");
    EXPECT_EQ(textOf("Quest0/m_content"), "Play for 5 minutes today.");
}

TEST_F(ActivityWindows, OnlineGiftsComeInOrderWithTheTimeAndBeginAnewWithTheDay) {
    begin({"set profile.level 3"});
    tap("Activity0");
    EXPECT_EQ(textOf("BuyBtn/Label"), "Buy  US$9.99");
    EXPECT_EQ(textOf("Content1"), "600 gems now, and 1500 more as you level up.");
    screenshot("GrowthFund");
    tap("PageButton2");
    EXPECT_EQ(textOf("Quest0/notBtnLabel"), "In progress");
    EXPECT_EQ(server.ask("activity/setonlinetime", {{"Quest", 101}})["error_id"], 1012);

    wait(1000);
    EXPECT_THAT(textOf("Content1"), HasSubstr("00:16:"));
    EXPECT_EQ(textOf("Quest1/notBtnLabel"), "In progress") << "The first gift hasn't been taken.";
    screenshot("OnlineGifts");
    for (int gift = 0; gift < 2; ++gift) {
        tap("Quest0/Button");
        takeReward();
    }
    EXPECT_EQ(player.GetItemAmountByID(511001), 3);

    wait(day);
    EXPECT_THAT(textOf("Content1"), HasSubstr("00:00:"));
    EXPECT_THAT(textOf("Quest0/m_content"), HasSubstr("5 minutes"));
    expectInStepWithLedger();
}

TEST_F(ActivityWindows, YesterdaysOnlineTimeDoesNotComeBackAtTheNextStart) {
    begin();
    wait(600);
    MainPlayer::Instance()->setOnlineTime(true);
    reload();
    EXPECT_GE(player.staticactivituquest->onlinetime, 600);
    server.skip(day);
    reload();
    EXPECT_EQ(player.staticactivituquest->onlinetime, 0);
}

TEST_F(ActivityWindows, FreeStaminaGathersUpToItsLimitAndIsTakenAtOnce) {
    begin({"set profile.level 3", "activity 10 0 1 150"});
    tap("Activity0");
    tap("PageButton1");
    EXPECT_FALSE(isUsable("m_ChickenButton"));
    wait(16 * hour);
    EXPECT_TRUE(isShown("Meal1"));
    EXPECT_FALSE(isShown("Meal2"));
    screenshot("FreeStaminaPage");

    const unsigned stamina = player.Stamina();
    tap("m_ChickenButton");
    takeReward();
    EXPECT_EQ(player.Stamina(), stamina + 2 * 30) << "The feast days add a half.";
    EXPECT_FALSE(isShown("Meal0"));
    expectInStepWithLedger();
}

TEST_F(ActivityWindows, TheTownsButtonLightsWhenFreeStaminaIsReady) {
    begin({"set profile.level 3", "set today.online.claimed 86400"});
    EXPECT_FALSE(isShown("Activity0/Notify"));
    wait(8 * hour);
    EXPECT_TRUE(isShown("Activity0/Notify"));
}

TEST_F(ActivityWindows, WhatHasEndedLightsTheTownsButtonNoMore) {
    constexpr std::string_view page = R"("1": {"q": {"TT": 7, "TV": 1, "V": 1, "R": {}}})";
    server.order(concat(R"(answer quest/getactivityquestlist {"ActivityQuest": {"0": {"5": {"T": "Fair", "ET": 600, )",
                        page, R"(}}, "77": {"T": "Market", "ET": 600, "5": {"T": "Fair", )", page, "}}}}"));
    begin();
    for (const char* button : {"Activity0", "Activity77"}) EXPECT_TRUE(isShown(concat(button, "/Notify")));
    wait(601);
    tap("Activity0");
    back();
    for (const char* button : {"Activity0", "Activity77"}) EXPECT_FALSE(isShown(concat(button, "/Notify"))) << button;
}

TEST_F(ActivityWindows, AShopSellsUpToItsLimitsAndStocksAnewWithItsNextRound) {
    begin({"give 500303 30", "give 500304 2", "set money.coin 500"});
    tap("ActivityShopBtn");
    screenshot("UIActivityShop");
    tap("Offer2/Button");
    takeReward();
    EXPECT_TRUE(isShown("Offer2/SellOut"));
    EXPECT_EQ(player.GetItemAmountByID(500303), 20);
    EXPECT_EQ(server.ask("activity/buyactivityshop", {{"shopID", 1}, {"index", 3}})["error_id"], 1012);

    tap("PageButton1");
    EXPECT_FALSE(isUsable("Offer0/Button"));
    wait(14 * day);
    backOutOfAll();
    tap("ActivityShopBtn");
    EXPECT_FALSE(isShown("Offer2/SellOut"));
    expectInStepWithLedger();
}

TEST_F(ActivityWindows, AShopWithoutGoodsHoldsNoLoginUpAndIsNotAskedForWithoutEnd) {
    begin();
    server.order(R"(always answer activity/activityshop {"name": {"1": "Stall"}})");
    reload();
    EXPECT_THAT(dialogTexts(), IsEmpty());
    enterLobby();
    const int asked = server.requests("activity/activityshop").size();
    tap("ActivityShopBtn");
    runFor(5);
    EXPECT_LT(server.requests("activity/activityshop").size(), asked + 4);
}

TEST_F(ActivityWindows, TheOpenShopsFollowTheOnesThatCloseAndOpenBesideThem) {
    begin({"give 500303 30"}, monday - day);
    tap("ActivityShopBtn");
    tap("PageButton1");
    EXPECT_EQ(textOf("UIActivityShop/Ribbon/Title"), "Weekend Cart");
    wait(day);
    EXPECT_EQ(textOf("UIActivityShop/Ribbon/Title"), "Weekend Cart");
    EXPECT_EQ(textOf("PageButton0"), "Lantern Stall") << "Its next round has begun this morning.";
    tap("PageButton0");
    EXPECT_EQ(textOf("Offer0/AmountText"), "In stock: 3");

    wait(day);
    EXPECT_FALSE(isShown("PageButton1"));
    EXPECT_EQ(textOf("UIActivityShop/Ribbon/Title"), "Lantern Stall");
}

TEST_F(ActivityWindows, AShopThatEndsSaysSoAndNoTapBuysFromTheNext) {
    begin({"give 500303 30"});
    tap("ActivityShopBtn");
    tap("PageButton1");
    server.skip(day);
    play("wait 0.1\ntap 850 350\ntap 850 350");
    rest();
    EXPECT_THAT(dialogTexts(), ElementsAre("Weekend Cart: The time is up."));
    EXPECT_EQ(textOf("UIActivityShop/Ribbon/Title"), "Weekend Cart");
    back();
    EXPECT_FALSE(isShown("UIActivityShop"));
    EXPECT_TRUE(server.requests("activity/buyactivityshop").empty());

    tap("ActivityShopBtn");
    EXPECT_EQ(textOf("UIActivityShop/Ribbon/Title"), "Lantern Stall");
}

TEST_F(ActivityWindows, AShopWithoutAnEndSaysSo) {
    begin();
    tap("ActivityShopBtn");
    EXPECT_THAT(textOf("m_CountDown"), testing::StartsWith("Closes in 13 d"));
    player.m_ActivityShop->m_ActivityShopList[0]->m_bAlways = true;
    runFor(1.1f);
    EXPECT_EQ(textOf("m_CountDown"), Translations::text("ActivityAlways"));
}

TEST_F(ActivityWindows, AShopThatBeginsAnewAtItsEndStaysOpen) {
    begin();
    tap("ActivityShopBtn");
    for (int days = 0; days < 14 && dialogTexts().empty(); ++days) wait(day);
    ASSERT_THAT(dialogTexts(), ElementsAre("Lantern Stall: The time is up."));
    confirm();
    EXPECT_EQ(textOf("UIActivityShop/Ribbon/Title"), "Lantern Stall");
}

TEST_F(ActivityWindows, AShopsNextRoundHasSoldNothingAlsoWhenItDoesntLoad) {
    begin({"give 500303 30", "give 500304 2"});
    tap("ActivityShopBtn");
    tap("Offer2/Button");
    takeReward();
    back();
    server.order("refuse activity/activityshop");
    wait(14 * day);
    expectInStepWithLedger();
}

TEST_F(ActivityWindows, TheShopsButtonIsLitWhileAnOfferCanBePaid) {
    begin({"set money.gemfree 0", "set money.coin 0"}, monday + day);
    EXPECT_FALSE(isShown("ActivityShopBtn/Hint"));
    player.AddItem(500303, 5, true);
    EXPECT_TRUE(isShown("ActivityShopBtn/Hint"));
    player.DeleteItem(500303, 5, true);
    EXPECT_FALSE(isShown("ActivityShopBtn/Hint"));

    // These are enough for an offer that is sold out, and for one of the shop that opens on Saturday.
    player.m_ActivityShop->AddRecord(1, 5, 5);
    player.SetCoin(6000);
    EXPECT_FALSE(isShown("ActivityShopBtn/Hint"));
    wait(4 * day);
    EXPECT_TRUE(isShown("ActivityShopBtn/Hint"));
}

TEST_F(ActivityWindows, AnOfferCanAlsoBeBoughtThroughTheShopsDialog) {
    begin();
    tap("ActivityShopBtn");
    windows.LastWindow()->object().get<UIActivityShop>()->ShowItemData(
        player.m_ActivityShop->GetActivityShopData(1, 4));
    rest();
    tap("Btn_Buy");
    takeReward();
    EXPECT_EQ(player.Gem(), 20);
    EXPECT_FALSE(isShown("UIShopOnBuy"));
    expectInStepWithLedger();
}

TEST_F(ActivityWindows, AContestRanksThePlayersAndMailsItsPrizeWhenItEnds) {
    begin({"give 1 50000"});
    tap("ActivityRankingBtn");
    EXPECT_TRUE(isShown("LableNoPlayer"));
    EXPECT_EQ(textOf("Own/noRankLabel"), "No rank");
    back();

    server.order("populate");
    for (int i = 0; i < 3; ++i) server.ask("activity/buyactivityshop", {{"shopID", 1}, {"index", 5}});
    wait(day);
    tap("ActivityRankingBtn");
    tap("Tab1");
    EXPECT_EQ(textOf("Own/scoreLabel"), "12000");
    EXPECT_TRUE(isShown("ContestPlayer0/Medals/Gold"));
    EXPECT_EQ(textOf("ContestPrize0/rankLabel"), "Rank 1");
    EXPECT_EQ(textOf("ContestPrize1/rankLabel"), "Rank 2");
    EXPECT_EQ(textOf("ContestPrize3/rankLabel"), "Top 10");
    screenshot("UIActivityRanking");

    wait(13 * day);
    EXPECT_EQ(textOf("Own/noRankLabel"), "No rank") << "The next round has begun.";
    for (int i = 0; i < 2; ++i) reload();
    const auto isPrize = [](const auto& mail) { return containsText(mail.value["title"].text(), "contest prize"); };
    EXPECT_EQ(std::ranges::count_if(server.ledger()["mail"].map(), isPrize), 1);
}

TEST_F(ActivityWindows, TheMailboxLightsWhenTheNewDayBringsAContestsPrize) {
    begin({"give 1 50000"});
    for (int i = 0; i < 3; ++i) server.ask("activity/buyactivityshop", {{"shopID", 1}, {"index", 5}});
    wait(13 * day);
    The<PlayerMessages>().MailList.clear();
    windows.UpdateHintUI(HintType::eMail);
    EXPECT_FALSE(isShown("MailBtn/Hint"));
    wait(day);
    EXPECT_TRUE(isShown("MailBtn/Hint"));
}

TEST_F(ActivityWindows, TheContestsCloseWhenTheServerHasNone) {
    begin();
    server.order(R"(answer activity/getactivityranking {"result": false})");
    tap("ActivityRankingBtn");
    rest();
    EXPECT_EQ(lastAlert(), "No contest is running.");
    EXPECT_FALSE(isShown("UIActivityRanking"));
}

} // namespace
