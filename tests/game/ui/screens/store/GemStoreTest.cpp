#include "engine/assets/Folders.h"
#include "engine/assets/Preferences.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/activities/StaticActivityQuest.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/store/Store.h"
#include "game/ui/screens/store/IapRecordsDialog.h"
#include "game/ui/screens/store/UIChargePlus.h"
#include "game/ui/screens/store/gems/UIStore.h"
#include "game/ui/screens/store/gems/UIVIPPost.h"
#include "tests/game/ui/screens/store/StoreTest.h"

namespace {

using GemStore = StoreTest;

TEST_F(GemStore, OnlyTheFirstPurchaseHasItsBonusAndAllCountTowardsVip) {
    openStore();
    tap(sixtyGems);
    EXPECT_EQ(textOf("Lb_Content"), "You receive 120 gems.");
    tap("Btn_Cancel");
    buy(sixtyGems);
    EXPECT_EQ(textOf("Lb_VipLV"), "VIP 1");
    EXPECT_FALSE(isShown(concat(sixtyGems, "/Sp_Addition")));
    buy(sixtyGems);
    EXPECT_EQ(player.GemRecharge(), 120);
    EXPECT_EQ(player.GemFree(), 160);
    EXPECT_EQ(textOf("UIIAP/Gems"), "280");
    EXPECT_EQ(textOf("Sp_VipExp"), "120/300");
    expectInStepWithLedger();
}

TEST_F(GemStore, TheHighestVipLevelCountsTowardsNoOther) {
    begin({"set profile.accumulatedVipExp 900000", "set profile.chargeMoney 130000"});
    openStore();
    EXPECT_EQ(textOf("Sp_VipExp"), "130000");
}

TEST_F(GemStore, AWeeklyDealSellsOutAndComesBackWhileAMonthCardRuns) {
    openStore();
    buy(monthCard);
    tap(monthCard);
    EXPECT_FALSE(isShown("BuyIapDialog"));
    buy(weeklyDeal);
    EXPECT_EQ(textOf(concat(weeklyDeal, "/Lb_LimitTimes")), "1/2");
    buy(weeklyDeal);
    tap(weeklyDeal);
    EXPECT_EQ(takeAlert(), text("UI61055"));

    server.skip(7 * 86400);
    begin({});
    openStore();
    EXPECT_THAT(textOf("daysLabel"), testing::StartsWith("23 /"));
    const unsigned before = player.Gem();
    buy(weeklyDeal);
    EXPECT_EQ(player.Gem(), before + 240);
}

TEST_F(GemStore, TellsWhatAMonthCardAndAFundWillPay) {
    openStore();
    tap(monthCard);
    EXPECT_THAT(textOf("Lb_Detail"), HasSubstr("Gems ×100 + Sweep Ticket ×5"));
    const int copper = 150 + 300 + 450 + 600;
    for (const auto& [fund, gems] : {std::pair{221, copper}, {222, 2 * copper}, {223, 4 * copper}, {211, 0}})
        EXPECT_EQ(Store(fund).FundGems(), gems) << fund;
}

TEST_F(GemStore, AMonthCardThatHasRunOutOvernightCanBeBoughtAgain) {
    openStore();
    buy(monthCard);
    backOutOfAll();
    server.skip(30 * 86400);
    rest();
    openStore();
    EXPECT_FALSE(isShown("daysLabel"));
    buy(monthCard);
    EXPECT_THAT(textOf("daysLabel"), testing::StartsWith("30 /"));
}

TEST_F(GemStore, AnOpenStoreFollowsTheNewDay) {
    openStore();
    buy(monthCard), buy(weeklyDeal), buy(weeklyDeal);
    server.skip(7 * 86400);
    for (int i = 0; i < 4; ++i) rest();
    EXPECT_THAT(textOf("daysLabel"), testing::StartsWith("23 /"));
    buy(weeklyDeal);
}

TEST_F(GemStore, ALinkBuysAFundWithoutAWindowWhichIsThenOfferedNoMore) {
    CUIManager::ShowWindowByType(UIWindowType::Store, {}, 221);
    rest();
    tap("PayButton");
    rest();
    EXPECT_EQ(The<PlayerVip>().VIPExp(), 600);
    EXPECT_THAT(Store::OnOffer(), testing::Not(testing::Contains(221)));
    EXPECT_THAT(server.ledger()["records"]["funds"].list(), ElementsAre(10041));
    expectInStepWithLedger();

    setSwitch(VersionControl::MonthlyCard, false);
    EXPECT_EQ(Store::OnOffer().front(), 202);
}

TEST_F(GemStore, ABoughtFundPaysItsStepsInOrderUpToThePlayersLevel) {
    begin({"set profile.level 12"});
    tap("Activity0");
    EXPECT_EQ(server.ask("activity/setgrowmoney", {{"Type", 2}, {"Quest", 201}})["error_id"], 1012);
    tap("BuyBtn");
    rest();
    tap("PayButton");
    runFor(4);
    if (isShown("ItemRewardDialog")) back();
    screenshot("BoughtFund");
    EXPECT_EQ(server.ask("activity/setgrowmoney", {{"Type", 2}, {"Quest", 202}})["error_id"], 1012) << "Not the next.";

    const unsigned before = player.Gem();
    tap("Quest0/Button");
    rest();
    tap("ItemRewardDialog/OKBtn");
    rest();
    EXPECT_GT(player.Gem(), before);
    EXPECT_EQ(server.ask("activity/setgrowmoney", {{"Type", 2}, {"Quest", 201}})["error_id"], 1012);
    expectQuestsInStep();
}

TEST_F(GemStore, AGuestIsAskedToLinkTheAccountWhereThatIsRequired) {
    openStore();
    setSwitch(VersionControl::GuestCanBuy, false);
    tap(sixtyGems);
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI560001")));
    confirmDialog();
    rest();
    setSwitch(VersionControl::GuestCanBuy);
    setSwitch(VersionControl::BindBeforeBuy);
    tap(sixtyGems);
    tap("Btn_OK");
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI3018")));
    EXPECT_FALSE(isShown("PurchaseSheet"));
}

TEST_F(GemStore, VipPagesCompareHigherLevelsAndSellEachPackOnce) {
    begin({"give 13 60", "give 2 50"});
    CUIManager::ShowWindowByType(UIWindowType::VIPGift);
    rest();
    rest();
    EXPECT_FALSE(isShown("Btn_Left") || isShown("TransformNewArrow") || The<PlayerVip>().isPrivilegeHint);
    tap("btnBuyGift");
    confirm();
    back();
    EXPECT_EQ(player.Gem(), 50);
    EXPECT_EQ(textOf("btnBuyGift"), text("UI190003"));
    EXPECT_FALSE(isShown("A_vipcanbuy"));
    EXPECT_EQ(server.ask("gifts/buygiftLocal", {{"index", "1"}})["error_id"], 1012);

    tap("Btn_Right");
    EXPECT_TRUE(isShown("VipPrivilege0/TransformNew"));
    tap("btnBuyGift");
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI20658")));
    confirm();
    EXPECT_TRUE(isShown(sixtyGems));
    expectInStepWithLedger();
}

TEST_F(GemStore, AWaitingVipPackMarksTheWayToTheVipPagesAndNotTheWayBack) {
    begin({"give 13 60"});
    openStore();
    EXPECT_TRUE(isShown("A_vipcanbuy"));
    tap("Btn_VipInfo");
    EXPECT_FALSE(isShown("A_vipcanbuy"));
    tap("Btn_VipInfo");
    EXPECT_TRUE(isShown("A_vipcanbuy"));
}

TEST_F(GemStore, AVipPackWithinReachIsPutForwardOnceADay) {
    begin({"give 13 60", R"(set today.signIn {"FirstLogin": 1})"});
    CUIManager::ShowWindowByType(UIWindowType::VIPGift);
    rest(), rest();
    backOutOfAll(), runFor(1);
    EXPECT_FALSE(isShown("VipBtn/Hint"));
    server.skip(86400);
    for (int request = 0; request < 4; ++request) rest();
    runFor(1);
    EXPECT_TRUE(isShown("VipBtn/Hint"));
}

TEST_F(GemStore, WhoeverAsksForGemsIsShownTheGoods) {
    CUIManager::ShowWindowByType(UIWindowType::VIPGift);
    rest(), rest();
    for (const char* way : {"AddGems", "GemTab", "AddGems"}) {
        tap(way);
        EXPECT_TRUE(isShown(sixtyGems)) << way;
    }
    tap("Btn_VipInfo");
    tap("AddGems");
    EXPECT_TRUE(isShown(sixtyGems));
}

TEST_F(GemStore, TellsHowLongThePurchaseBonusesRun) {
    openStore();
    EXPECT_EQ(textOf("Lb_ContinueDays"), "");
    back();
    begin({"calendar on"});
    openStore();
    EXPECT_THAT(textOf("Lb_ContinueDays"), testing::StartsWith("Bonus days: "));
    screenshot("StoreWithBonusDays");
    back();
    for (const Ref<Activity>& activity : Main::Instance()->ActivityManager->m_listDBActivity)
        activity->m_bAlways = true;
    openStore();
    EXPECT_EQ(textOf("Lb_ContinueDays"), "");
}

TEST_F(GemStore, OpensAsAWindowOfItsOwnWithAFrame) {
    open<UIStore>(ShowWindowParam::eNone);
    EXPECT_TRUE(isShown("UIStore/Shade"));
    buy(sixtyGems);
    tap("UIStore/CloseButton");
    EXPECT_FALSE(isShown("UIStore"));
}

TEST_F(GemStore, TheBalanceDialogLeadsToAWaitingReceipt) {
    open<IapRecordsDialog>();
    screenshot("GemBalances");
    tap("Btn_Recovery");
    EXPECT_THAT(dialogTexts(), ElementsAre(text("UI560004")));
    confirm();
    server.order("refuse store/verify");
    Purchases::Instance()->Buy(Store(211));
    tap("PayButton");
    confirm();
    confirm();
    tap("Btn_Recovery");
    rest();
    back();
    runFor(3);
    back();
    EXPECT_EQ(textOf("Lb_GemNum"), "Bought gems: 60");
}

TEST_F(GemStore, TheVipPostFollowsAPurchaseAndCanBeSilenced) {
    open<UIVIPPost>();
    EXPECT_THAT(textOf("Chargelb"), HasSubstr(" 60 "));
    tap("ChargeBtn");
    rest();
    buy(sixtyGems);
    back();
    EXPECT_EQ(textOf("VIPlb"), "VIP 2");
    screenshot("VipPost");
    tap("toggle");
    tap("UIVIPPost/CloseButton");
    Preferences::open(Folders::data + "/preferences.json"); // as after a kill
    EXPECT_EQ(Preferences::integer("VIPPost_dailyshow" + Main::PlayerUniqueLabel()), 1);
}

TEST_F(GemStore, PurchaseBonusesCountWhatIsBoughtAndCloseWhenTheyEnd) {
    begin({"calendar on"});
    EXPECT_TRUE(isShown("FirstChargeBtn"));
    open<UIChargePlus>();
    tap("Group1");
    tap("Tier0/m_btn");
    rest();
    buy(weeklyDeal);
    back();
    EXPECT_EQ(textOf("Tier0/m_value"), "120/500");
    EXPECT_FALSE(isShown("FirstChargeBtn"));
    tap("Group0");
    EXPECT_EQ(textOf("Tier0/m_max"), "Received 1/3");
    EXPECT_THAT(toJson(server.ledger()["mail"]), HasSubstr("520001")) << "The bonus comes by mail.";

    server.skip(7 * 86400);
    rest();
    EXPECT_THAT(dialogTexts(), testing::Contains(text("UI220017")));
}

} // namespace
