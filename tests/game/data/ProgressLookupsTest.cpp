/*
 * Checks lookups that depend on the player's progress: stage records, level, running activities,
 * server time and version switches. The fixture's clear method replaces all stage records, so a
 * test states its whole progress with one call. SystemLookups adds a table of systems with their
 * required level, stage and switch, and its tests ask what is open, what has just opened and what
 * may be recommended or sold as a result. The tests change shared state, so the order of calls
 * within a test matters.
 */
#include "engine/widgets/controls/Button.h"
#include "game/lobby/screen/LobbyButtons.h"
#include "game/lobby/screen/UILobby.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerProfile.h"
#include "game/model/player/PlayerStages.h"
#include "game/model/quests/LevelGiftData.h"
#include "game/model/store/StoreIAP.h"
#include "game/platform/billing/Product.h"
#include "game/session/Main.h"
#include "game/session/ServerClock.h"
#include "tests/support/GameTest.h"

namespace {

class ProgressLookups : public GameTest {
protected:
    void clear(const List<int>& levels) {
        The<PlayerStages>().stagerecord.clear();
        for (const int levelID : levels) The<PlayerStages>().stagerecord[levelID] = {{"Clear", 1}};
    }

    Player& player = ThePlayer();
};

TEST_F(ProgressLookups, FindTheNextLevelToPlay) {
    setTable(data.mLevelGroupTable, "ID,Type\n1001,10\n1002,10\n2001,20");
    // Levels with a time of -1 can be skipped once they are cleared, and the others cannot. The
    // IDs do not follow LevelOrder, so 100109 comes before 100103.
    setTable(data.mLevelTable, R"(ID,     LevelOrder, LevelTime
                                  100101, 1,          0
                                  100109, 2,          -1
                                  100103, 3,          0
                                  100104, 4,          -1
                                  100201, 1,          -1
                                  100202, 2,          0
                                  200101, 1,          0
                                  200102, 02,         0)");
    const struct {
        // With record 0 the next level is given even if it is cleared. With record 1, cleared
        // levels of time -1 are passed over, also into the next group: from 100103 with 100104
        // cleared the answer is 100201.
        int level, record;
        List<int> cleared;
        int next;
    } cases[] = {
        {100101, 0, {100109}, 100109},
        {100104, 0, {}, 100201},
        {100202, 0, {}, 0},
        {200101, 0, {}, 0},
        {100101, 1, {}, 100109},
        {100101, 1, {100109, 100103}, 100103},
        {100103, 1, {100104}, 100201},
        {100103, 1, {100104, 100201, 100202}, 100202},
    };
    for (const auto& [level, record, cleared, next] : cases) {
        clear(cleared);
        EXPECT_EQ(data.GetNextStageID(level, record), next) << level << " with " << cleared.size() << " cleared";
    }
    EXPECT_EQ(data.GetLevelIDByOrder(1001, 2), 100109);
    // Orders are compared as text, so the "02" in the table does not match 2.
    EXPECT_EQ(data.GetLevelIDByOrder(2001, 2), 0);
}

TEST_F(ProgressLookups, NameALevelWithItsKind) {
    setTable(data.mLevelGroupTable, "ID,Type\n1001,10\n1101,11");
    // Level 200101 has no group row, so its name gets no kind in front even when that is asked
    // for.
    setTable(data.mLevelTable, "ID,LevelTipID\n100101,Gate\n110101,Gate\n200101,Cave");
    setTexts({{"UI20023", "Normal"}, {"UI20024", "Elite"}});
    EXPECT_THAT((List<std::string>{data.getSimpleLevelName(100101, true), data.getSimpleLevelName(110101, true),
                                   data.getSimpleLevelName(110101, false), data.getSimpleLevelName(200101, true)}),
                ElementsAre("Normal Gate", "Elite Gate", "Gate", "Cave"));
}

TEST_F(ProgressLookups, CountTodaysPlaysOfACave) {
    The<PlayerStages>().stagerecord[200101] = {{"DailyClear", 1}, {"DailyRaids", 4}, {"DailyReset", 1}};
    The<PlayerStages>().stagerecord[200110] = {{"DailyClear", 2}, {"DailyReset", 3}};
    The<PlayerStages>().stagerecord[200111] = {{"DailyClear", 50}};
    setTable(data.mFetterLevelTable, "ID,LevelGroupID\n1,2001\n2,2002");
    // The second argument limits how many levels are counted, and 0 stands for all ten: 3 covers
    // 200101 to 200103 and gives 1, while 0 adds 200110 and gives 3. Level 200111 lies outside.
    // Resets are not summed; the highest, 3, counts.
    EXPECT_THAT(
        (List<int>{data.getCaveUseCount(2001, 3), data.getCaveUseCount(2001, 0), data.getCaveRaidsCount(2001, 0),
                   data.getCaveDailyResetCount(2001), data.getFetterUseCount()}),
        ElementsAre(1, 3, 4, 3, 3));
    data.resetCaveUseCount(2001);
    // The reset empties the day's plays and raises the reset count by one, from 3 to 4.
    EXPECT_EQ(std::pair(data.getCaveUseCount(2001, 0), data.getCaveDailyResetCount(2001)), std::pair(0, 4));
}

TEST_F(ProgressLookups, TakeTheDailyLimitFromTheLastRunningActivityThatFits) {
    const auto activity = [](int type, int param, int param2, int value) {
        const auto made = make<Activity>();
        std::tie(made->m_iType, made->m_iParam, made->m_iParam2, made->m_iValue) =
            std::tuple(type, param, param2, value);
        // Makes the activity count as running without any dates being set.
        made->m_bAlways = true;
        return made;
    };
    setTable(data.mVIPTable, "ID,CaveTimes\n0,10");
    ActivityList& activities = *Main::Instance()->ActivityManager;
    activities.m_listActivity = {activity(4, 2001, 11, 5), activity(4, 0, 11, 6), activity(4, 2001, 3, 7),
                                 activity(16, 0, 9001, 3)};
    // The cave's limit is the VIP row's 10 plus the activity's value, here the 5 of the entry that
    // names cave 2001. The entry with 3 in m_iParam2 does not fit. The festival's limit is the
    // value alone.
    EXPECT_EQ(data.getCaveMaxCount(2001), 15);
    EXPECT_EQ(data.getFestivalMaxCount(9001), 3);
    activities.m_listDBActivity = {activity(4, 0, 11, 2), activity(16, 0, 9001, 1), activity(16, 1, 9001, 8)};
    // A fitting entry in m_listDBActivity takes precedence: 10 + 2 = 12. For the festival, the
    // later entry with m_iParam 1 is not used.
    EXPECT_EQ(data.getCaveMaxCount(2001), 12);
    EXPECT_EQ(data.getFestivalMaxCount(9001), 1);
    for (const Ref<Activity>& toCome : activities.m_listDBActivity) toCome->m_bAlways = false;
    // Entries that are no longer running give way to m_listActivity again.
    EXPECT_EQ(data.getCaveMaxCount(2001), 15);
    EXPECT_EQ(data.getFestivalMaxCount(9001), 3);
}

TEST_F(ProgressLookups, FollowTheArenasWeekOnTheServersCalendar) {
    setTable(data.mPeakArenaTimeTable, "ID,WeekDay,Hour\n2,5,20\n1,1,10");
    // This is midnight UTC at the start of a Sunday, from which the hours below are counted.
    constexpr std::int64_t sunday = 1'700'352'000, hour = 3600;
    // Row 1 starts on Monday at 10, hour 34, and row 2 on Friday at 20, hour 140. Sunday and early
    // Monday come before both starts and still belong to row 2 of the week before.
    for (const auto& [hours, row] : {std::pair{12, 2}, {33, 2}, {34, 1}, {139, 1}, {140, 2}, {167, 2}}) {
        // The second time lies eight hours behind the first. The expected rows follow the first,
        // since by the second hour 34 would still be Monday at 2.
        ServerClock::SetServerTime(sunday + hours * hour, sunday + (hours - 8) * hour);
        EXPECT_EQ(data.GetPeakArenaState(), row) << hours;
    }
}

class SystemLookups : public ProgressLookups {
protected:
    SystemLookups() {
        // A level or stage of 0 and an empty or zero version demand nothing. ClearStageShow
        // decides whether a system is announced when its stage is cleared.
        setTable(data.mSystemOpenLevelTable, R"(Label,    Level, Stage,  Version, ClearStageShow
                                                Guild,    10,    0,      "",      0
                                                PVP,      0,     100103, 0,       1
                                                Relic,    10,    100103, "",      0
                                                Rune,     10,    100103, 10033,   1
                                                AramRank, 11,    0,      "",      0)");
    }
    List<std::string> openAt(int level) {
        List<std::string> labels{"Guild", "PVP", "Relic", "Rune", "Unlisted"};
        labels.removeIf([&](const std::string& label) { return !data.IsSystemOpen(level, label); });
        return labels;
    }
};

TEST_F(SystemLookups, OpenByLevelStageAndSwitch) {
    // A label without a row counts as open.
    EXPECT_THAT(openAt(9), ElementsAre("Unlisted"));
    EXPECT_THAT(openAt(10), ElementsAre("Guild", "Unlisted"));
    clear({100103});
    EXPECT_THAT(openAt(9), ElementsAre("PVP", "Unlisted"));
    // Relic needs both level and stage, and has them only here. Rune meets both too, but its
    // switch is off.
    EXPECT_THAT(openAt(10), ElementsAre("Guild", "PVP", "Relic", "Unlisted"));
    EXPECT_TRUE(data.IsShopOpen(4));
    EXPECT_FALSE(data.IsShopOpen(6));

    clear({});
    // A GM level opens everything, even Rune with its switch off and no stage cleared.
    The<PlayerProfile>().gmLevel = 1;
    EXPECT_EQ(openAt(1).size(), 5);
}

TEST_F(SystemLookups, TellWhatHasJustOpened) {
    // Relic opens with the same stage but has ClearStageShow 0, and Rune waits for its switch.
    EXPECT_THAT(data.GetSystemOpen(100103), ElementsAre("PVP"));
    // With two arguments the call compares levels and names the systems whose level lies above the
    // first and no higher than the second, so 10 to 10 is empty.
    EXPECT_THAT(data.GetSystemOpen(10, 10), IsEmpty());
    setSwitch(VersionControl::Rune);
    EXPECT_THAT(data.GetSystemOpen(100103), ElementsAre("PVP", "Rune"));
    EXPECT_THAT(data.GetSystemOpen(10, 11), ElementsAre("AramRank"));

    const Ref<UILobby> lobby = SceneObject::create("Lobby")->add<UILobby>();
    lobby->buttons = lobby->object().add<LobbyButtons>();
    lobby->buttons->PVPOpenBtn = SceneObject::create("PVPOpenBtn")->add<Button>();
    // Starts inactive, so that only GetSystemOpen can be what activates it below.
    lobby->buttons->PVPOpenBtn->object().setActive(false);
    // Relic and Rune are named by level alone, although no stage has been cleared.
    EXPECT_THAT(data.GetSystemOpen(9, 10), ElementsAre("Guild", "Relic", "Rune"));
    EXPECT_FALSE(lobby->buttons->PVPOpenBtn->isRunning());
    data.GetSystemOpen(1, 30);
    EXPECT_TRUE(lobby->buttons->PVPOpenBtn->isRunning());
}

TEST_F(SystemLookups, RecommendOnlyEquipmentThatCanBeHad) {
    // Items refer to these rows by the places in their Item_DropInfo. Item 20 comes only from
    // place 1 and so depends on PVP, which needs stage 100103.
    setTable(data.mItemGuideTable, "ID,OpenSystem,Version\n1,PVP,10002\n2,\"\",0\n3,Unlisted,0\n60,Unlisted,0");
    setTable(data.mItemTable,
             "ID,Item_Type,EquipType,Item_ItemLevel,Item_DropInfo\n10,8,1,10,2:3\n20,8,1,20,1\n30,8,1,30,60");
    data.MakeItemAssociation();
    EXPECT_EQ(data.GetHeroRecommandItem(1, 40), 10);
    clear({100103});
    // Clearing the stage opens PVP, so the higher item is now recommended although switch 10002 is
    // still off; only IsItemDropGuideVersion looks at that switch.
    EXPECT_EQ(data.GetHeroRecommandItem(1, 40), 20);

    EXPECT_TRUE(data.IsItemDropGuideOpen(100101));
    EXPECT_FALSE(data.IsItemDropGuideOpen(100102));
    EXPECT_TRUE(data.IsItemDropGuideVersion(2));
    // Place 1 fails by its switch, and 100101 has no row in the guide table.
    EXPECT_FALSE(data.IsItemDropGuideVersion(1) || data.IsItemDropGuideVersion(100101));
}

TEST_F(SystemLookups, OfferTheProductsOfThePlatform) {
    // Products 1 and 4 pass. Product 2 is not open, product 3 belongs to a system that is not
    // offered here, and switch 10043 for product 5 is off.
    for (const auto& [id, open, system, version] :
         {std::tuple{1, 1, 2, 0}, {2, 0, 2, 0}, {3, 1, 1, 0}, {4, 1, 11, 0}, {5, 1, 2, 10043}}) {
        const ValueMap row{{"ProductID", concat("p", id)},
                           {"Open", open},
                           {"System", system},
                           {"Version", version},
                           {"Price_Real", "$1"}};
        data.mStoreTable[id] = make<StoreIAP>(CJsonValue::CreateFromObject(row));
    }
    data.mLevelGiftTable[1] =
        make<LevelGiftData>(CJsonValue(R"({"GoogleID": "gift", "IsQuery": 1, "Price_Real": 4.99})"));
    data.mLevelGiftTable[2] = make<LevelGiftData>(CJsonValue(R"({"GoogleID": "free", "IsQuery": 0})"));
    const auto offered = [&](bool withGifts) {
        List<std::string> offers;
        for (const AppStore::Product& product : data.GetIAPProductList(Platforms::GooglePlay, withGifts))
            offers.add(product.ID + " " + product.PriceString);
        return offers;
    };
    EXPECT_THAT(offered(false), ElementsAre("p1 $1", "p4 $1"));
    // Gifts follow the store's products, and only those with IsQuery 1. A price given as a number
    // becomes text.
    EXPECT_THAT(offered(true), ElementsAre("p1 $1", "p4 $1", "gift 4.99"));
}

TEST_F(SystemLookups, ReadTheSmallTables) {
    setTable(data.mVIPTable, "ID,A,B\n0,0,5\n1,2,5");
    // Zeros are left out, and so is a value that the previous VIP level already had: B is 5 in
    // both rows, so level 1 shows only A.
    EXPECT_EQ(data.GetVIPContent(0), (Dictionary<std::string, int>{{"B", 5}}));
    EXPECT_EQ(data.GetVIPContent(1), (Dictionary<std::string, int>{{"A", 2}}));

    setTable(data.mGuildLevelTable, "ID,A\n1,0\n2,0");
    // The drop of 0 is skipped, and 503 is left out because no guild level 3 exists.
    setTable(data.mTreasureListTable, "ID,Drop_ItemID\n1,501\n1,502\n2,502\n2,0\n3,503");
    data.MakeGuildGfit();
    EXPECT_EQ(data.m_guildgift, (Dictionary<std::string, int>{{"501", 1}, {"502", 2}}));

    setTable(data.mBuyMoneyTable, "ID,Amount,MoneyTypeCost,Cost\n4,100,2,10\n4,100,2,20");
    // Rows with the same ID are successive purchases, counted from 0, so 1 is the second row. Past
    // the last row the cost is of type None.
    EXPECT_EQ(data.GetBuyMoneyData(CurrencyType::PVPCoin, 1).CostAmount, 20);
    EXPECT_EQ(data.GetBuyMoneyData(CurrencyType::PVPCoin, 2).CostCoin, CurrencyType::None);

    // The list is read as pairs of level and type. The 2 is a type and not found as a level, and
    // 100102 has no partner, so both give 0.
    setSetting("TutorialInitButtonType", "[100001,2,100101,5,100102]");
    for (const auto& [level, type] : {std::pair{100001, 2}, {100101, 5}, {2, 0}, {100102, 0}})
        EXPECT_EQ(data.GetTutorialInitButtonType(level), type);
}

} // namespace
