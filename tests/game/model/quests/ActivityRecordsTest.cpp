/*
 * These tests drive activities, event quests and level gifts through orders to the test server,
 * then read what the client's records make of them. Most begin by preparing an account, change the
 * server's clock or the player's level, and let the client settle or load again before they look.
 * Where a purchase is involved, the server is also asked directly, so that its own refusal is
 * tested apart from what the client offers.
 */
#include "game/model/activities/ActivityList.h"
#include "game/model/activities/ActivityRanking.h"
#include "game/model/activities/ActivityShop.h"
#include "game/model/activities/ChargeActivity.h"
#include "game/model/activities/LuckyGodManager.h"
#include "game/model/items/Item.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/PlayerSignIn.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "tests/support/quests/QuestTest.h"

namespace {

class ActivityRecords : public QuestTest {
protected:
    static ActivityList& activities() { return *Main::Instance()->ActivityManager; }
    Ref<LevelGift> pack(int id) { return player.PlayerLevelGiftData->LevelGiftRecord.at(id); }
};

TEST_F(ActivityRecords, DiscountsMultiplyAndBonusesAddUpWhileTheyRun) {
    // The two discounts on shop 1 multiply, 0.8 * 0.5 = 0.4, and shop 2 has none, which reads as a
    // factor of 1. The first order ends with 60, its duration, so after the skip below just the
    // 0.5 is left.
    prepare({"activity 6 1 3 80 60", "activity 6 1 3 50", "activity 6 4 3 10", "activity 9 2 1 70",
             "activity 10 0 1 50", "activity 8 2 1 150", "activity 4 200101 11 2"});
    EXPECT_FLOAT_EQ(activities().GetShopDiscount(1), 0.4f);
    EXPECT_FLOAT_EQ(activities().GetShopDiscount(2), 1);
    EXPECT_FLOAT_EQ(activities().GetEnchanceDiscount(1), 0.7f);
    EXPECT_FLOAT_EQ(activities().GetFreeStaminaRate(), 1);
    EXPECT_FLOAT_EQ(activities().GetGuildCoinRate(), 1.5f);
    EXPECT_TRUE(activities().IsActivityStageOpen(2001));
    EXPECT_FALSE(activities().IsActivityStageOpen(2002));
    EXPECT_THAT(activities().m_ActivityInfoList[0]->Content, HasSubstr("20% off"));

    server.skip(60);
    EXPECT_FLOAT_EQ(activities().GetShopDiscount(1), 0.5f);
}

TEST_F(ActivityRecords, TheShareOfQuestsDoneIsExact) {
    // The numbers are chosen for their rounding: in single precision 59 / 100 * 100 comes out
    // slightly below 59, and cutting off the fraction would give 58.
    const auto event = make<ActivityQuestMain>();
    event->questCount = 100;
    const auto quests = make<ActivityQuestRecord>();
    for (int i = 0; i < 59; ++i) {
        const Ref<ActivityQuest>& quest = quests->record[concat(i)] = make<ActivityQuest>();
        quest->SetValue(QuestRules::closed);
    }
    EXPECT_EQ(quests->PhasesOf(*event).percent, 59);
}

TEST_F(ActivityRecords, TheCalendarNeverRunsOut) {
    server.order("calendar on");
    constexpr std::int64_t leapDay = 1'835'438'400, centurysEnd = 4'102'401'600;
    // The times cover the start of a week, the middle of it and the week after, then two far ends
    // of the calendar. The client logs in again at each, so that its lists are built for that
    // time.
    for (const std::int64_t time : {monday, monday + 3 * day, monday + 9 * day, leapDay, centurysEnd}) {
        server.order(concat("clock ", time));
        logIn();
        // A first purchase is a charge, and the forge knows no discount.
        List<int> kinds{ActivityList::FirstCharge, ActivityList::Enchance};
        // Only activities with time left count as running. The two kinds put in beforehand are
        // exempt from the search below, which asks for each kind between the two ends of the
        // range.
        for (const Ref<Activity>& each : activities().m_listDBActivity)
            if (each->EndSeconds() > 0) kinds.add(each->m_iType);
        for (int kind = ActivityList::Gacha; kind <= ActivityList::BondStage; ++kind)
            EXPECT_THAT(kinds, testing::Contains(kind)) << time;
        for (const Ref<ActivityInfo>& entry : activities().m_ActivityInfoList) EXPECT_NE(entry->Title, "") << time;

        EXPECT_GT(activities().getChargeActiviyCount(), 0);
        EXPECT_FALSE(player.m_ActivityShop->m_ShopData.empty());
        EXPECT_TRUE(player.activityQuestRecord->ActivityQuestMap.contains(1001));
        EXPECT_TRUE(player.activityRanking->IsHaveRanking());
        EXPECT_TRUE(LuckyGodManager::Instance()->HasActivite());
        // The list has one gift for each day of the month: 29 in a leap year's February, 31 in the
        // months of the other times.
        EXPECT_EQ(The<PlayerSignIn>().GetDailyGiftList().size(), time == leapDay ? 29 : 31);
    }
}

TEST_F(ActivityRecords, AMilestoneIsMailedOnce) {
    begin({"set profile.level 9"});
    // The count is read from the ledger at each call, so it shows what the server has stored and
    // not what the client has loaded.
    const auto mails = [this] { return server.ledger()["mail"].map().size(); };
    const int before = mails();
    server.order("give 3 100000");
    EXPECT_EQ(mails(), before + 1);
    // Setting the level back lets the same gift pass the milestone a second time. The mail count
    // must not move, so the server has to remember the milestone apart from the level.
    server.order("set profile.level 9");
    server.order("give 3 100000");
    EXPECT_EQ(mails(), before + 1);
}

TEST_F(ActivityRecords, PagesAreOrderedByWhicheverOfOrderAndEndStandsLater) {
    // The order of members within a page decides its place. Page 1 ends with its ET and sorts by
    // 3600, page 2 ends with its O and sorts by 6, so 2 comes before 1. Sorting both by O would
    // give 1, 2. The phases arrive as 30, 10 and must come out ascending.
    prepare({R"(answer quest/getactivityquestlist {"ActivityQuest": {"7": {"PR": {"30": {"2": 3}, "10": {"2": 1}},
                "1": {"O": 5, "ET": 3600}, "2": {"ET": 3600, "O": 6, "4": {"T": "tab", "q": {"TT": 7, "TP": 6, "TV": 2,
                "LT": 3, "LV": 2}}}}, "0": {"9": {"O": 1}}}})"});
    ActivityQuestRecord& record = *player.activityQuestRecord;
    EXPECT_THAT(record.ActivityQuestMap.keys(), ElementsAre(0, 7));
    const auto pagesOf = [&record](int mainID) {
        List<int> ids;
        for (const auto& page : record.ActivityQuestMap.at(mainID)->activityQuestSubList) ids.add(page->subID);
        return ids;
    };
    // The three negative pages aren't in the answer: the client adds them to main entry 0, ahead
    // of the page that was sent.
    EXPECT_THAT(pagesOf(0), ElementsAre(-2, -3, -1, 9));
    EXPECT_THAT(pagesOf(7), ElementsAre(2, 1));
    EXPECT_THAT(record.ActivityQuestMap.at(7)->phaseList, ElementsAre(10, 30));
    EXPECT_FALSE(record.ActivityQuestMap.at(7)->IsTimeOver());
    EXPECT_EQ(record.getTabTitle(7, 2, 4), "tab");

    // Its limit condition asks for level 2.
    player.QuestUseSystem(QuestSystem::SkillLevelUp, 1);
    EXPECT_EQ(record.get7DayLastQuest(7)->value(), 0);

    // A refused load must leave the records of the earlier one in place, so the quest is still
    // there.
    server.order("refuse quest/getactivityquestlist");
    record.loadActivityQuest("", {});
    settle();
    EXPECT_TRUE(record.record.contains("q"));
}

TEST_F(ActivityRecords, ALevelGiftAppearsIsSoldOnceAndRunsOutOfTime) {
    begin({"set profile.level 5", "give 2 500"});
    EXPECT_FALSE(player.PlayerLevelGiftData->IsNowCanBuy());
    server.order("set profile.level 12");
    // The client's level is set to match the server's before the refresh, which is what makes the
    // packs for that level appear.
    The<class PlayerLevel>().level = 12;
    player.QuestRefresh();
    settle();
    player.PlayerLevelGiftData->ChechPopItemIndex();
    EXPECT_EQ(player.PlayerLevelGiftData->popItemIndex, 1);

    LevelGift::BuyGift({}, 1);
    settle();
    EXPECT_EQ(player.Gem(), 520);
    EXPECT_EQ(player.PlayerLevelGiftData->buyItemList.size(), 3);
    player.QuestRefresh();
    EXPECT_FALSE(pack(1)->IsOnOffer());
    // The server refuses a second sale by itself, whatever the client shows. The same error number
    // answers for a pack whose time has run out, further down.
    EXPECT_EQ(server.ask("player/buy_player_level_gift", {{"index", 1}})["error_id"], 1012);

    reload();
    EXPECT_TRUE(pack(2)->IsOnOffer());
    // One second past two days is enough to end pack 2. The client learns of it by loading again.
    server.skip(2 * day + 1);
    reload();
    EXPECT_FALSE(pack(2)->IsOnOffer());
    EXPECT_TRUE(pack(4)->IsOnOffer()) << "It has no time limit.";
    EXPECT_EQ(server.ask("player/buy_player_level_gift", {{"index", 2}})["error_id"], 1012);
}

TEST_F(ActivityRecords, APackThatHasEndedOrIsBoughtUpIsNoLongerPutForward) {
    begin({"set profile.level 30", "give 2 500"});
    server.skip(4 * day);
    PlayerLevelGift& gifts = *player.PlayerLevelGiftData;
    gifts.ChechPopItemIndex();
    // Of the packs that can still be bought after four days, the highest index is put forward, and
    // once 7 is bought, 6 takes its place.
    EXPECT_EQ(gifts.popItemIndex, 7);

    LevelGift::BuyGift({}, 7);
    settle();
    gifts.ChechPopItemIndex();
    EXPECT_EQ(gifts.popItemIndex, 6);
    EXPECT_TRUE(pack(7)->IsOnOffer());
    // Pack 7 is left alone in the record to show that being on offer isn't enough: its time still
    // runs, but a pack that is bought up doesn't count as one to buy.
    gifts.LevelGiftRecord = {{7, pack(7)}};
    EXPECT_FALSE(gifts.IsNowCanBuy());
}

} // namespace
