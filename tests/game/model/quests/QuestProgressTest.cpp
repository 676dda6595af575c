/*
 * The first tests call the quest rules directly with plain numbers: how a report changes a
 * target's progress, when a target is met, and what a guild payment comes to. The others work on a
 * loaded account and check that progress read from the player, progress counted from reports and
 * the server's own view agree. The longest of them plays random moves with some replies cut off
 * and then compares the counted quests with the server's.
 */
#include "game/model/quests/QuestProgress.h"

#include "game/data/CommonData.h"
#include "game/devtools/AccountCheck.h"
#include "game/model/quests/QuestRecord.h"
#include "tests/game/model/player/RandomGrowth.h"
#include "tests/support/quests/QuestTest.h"

namespace {

using enum QuestType;

// The default of 99 lies well above the starting progress of the cases below, so that a target
// isn't already met unless a case asks for that.
QuestCondition targetOf(QuestType type, int param, int value = 99) { return {static_cast<int>(type), param, value}; }

TEST(QuestRules, AReportMovesOnlyTheTargetsThatCountIt) {
    // Starting from 5 and with a present value of 3, the result tells the ways of counting apart:
    // 7 is an added report of 2, 5 an ignored one, and 3 a value read afresh from the player in
    // place of the report. A target of 5 that is already met stays at 5 and doesn't fall to 3. A
    // best value keeps the larger number. Sums stop at both ends: 5 - 6 gives 0, and INT32_MAX + 5
    // stays at INT32_MAX.
    constexpr int before = 5, standing = 3;
    const struct {
        QuestCondition target;
        ProgressReport report;
        int after;
    } cases[] = {
        {targetOf(UseSystem, 6), {UseSystem, 6, 2}, 7},
        {targetOf(UseSystem, 6), {UseSystem, 7, 2}, before},
        {targetOf(UseSystem, 6), {StaticUseSystem, 6, 2}, before},
        {targetOf(StageType, 1011), {StageType, 11, 2}, 7},
        {targetOf(StageType, 1010), {StageType, 10, 2}, 9},
        {targetOf(StageType, 101), {StageType, 1, 2}, before},
        {targetOf(StageType, 1503), {StageType, 3, 1}, 6},
        {targetOf(ChargeMoney, 0), {ChargeMoney, 1, 60}, before},
        {targetOf(AramBestRank, 7), {AramBestRank, 0, 8}, 8},
        {targetOf(ExpeditionBestLevel, 0), {ExpeditionBestLevel, 0, 2}, before},
        {targetOf(ExpeditionLevel, 0), {ExpeditionLevel, 0, 9}, standing},
        {targetOf(ExpeditionLevel, 0, before), {ExpeditionLevel, 0, 9}, before},
        {targetOf(AramBreak, 0), {AramBreak, 0, 1}, standing},
        {targetOf(HeroPower, 0), {HeroPower, 10101, 900}, before},
        {targetOf(UseItem, 511001), {UseItem, 511001, -6}, 0},
        {targetOf(GetItem, 1), {GetItem, 1, INT32_MAX}, INT32_MAX},
    };
    // The last argument supplies the present value, so the rules need no player here.
    for (const auto& [target, report, after] : cases)
        EXPECT_EQ(QuestRules::AfterReport(target, before, report, [](const QuestCondition&) { return standing; }),
                  after)
            << "kind " << target.m_iType << ", parameter " << target.m_iParam;
}

TEST(QuestRules, AnArenaRankIsBetterTheSmallerItIsAndZeroIsNone) {
    // A rank of 0 means none yet, so 80 replaces it, while 60 gives way neither to the worse 80
    // nor to 0. The target is met from 1 to 50, and 0 must not pass merely for being small.
    const QuestCondition top50 = targetOf(ArenaBestRank, 0, 50);
    EXPECT_EQ(QuestRules::Raised(top50, 0, 80), 80);
    EXPECT_EQ(QuestRules::Raised(top50, 60, 80), 60);
    EXPECT_EQ(QuestRules::Raised(top50, 60, 0), 60);
    for (const auto& [rank, isMet] : {std::pair{0, false}, {1, true}, {50, true}, {51, false}})
        EXPECT_EQ(QuestRules::IsMet(top50, rank), isMet) << rank;
}

TEST(QuestRules, GuildMarksGrowByTheFullPercentages) {
    // The pay is the extra on top of the amount: 100 * (0.5 + 1) = 150. Without an activity the
    // rate is 0, which must give 0 and not a loss. In single precision 1.3 - 1 is slightly less
    // than 0.3, so the third case would end as 2 if the fraction were cut off.
    constexpr float noActivity = 0;
    EXPECT_EQ(QuestRules::GuildCoinPay(100, noActivity, 0), 0);
    EXPECT_EQ(QuestRules::GuildCoinPay(100, 1.5f, 100), 150);
    EXPECT_EQ(QuestRules::GuildCoinPay(10, 1.3f, 0), 3);
}

using QuestCounting = QuestTest;

TEST_F(QuestCounting, PresentValuesAreReadFromThePlayer) {
    // The orders after the first set figures that the table reads back: 60 charged, an arena rank
    // of 12 and a relic at level 3. Rows with 0 cover a parameter that doesn't match or something
    // the player doesn't have.
    prepare({"veteran", "set profile.chargeMoney 60", "set profile.pvpHighestRank 12",
             R"(set relics.1 {"relicID": 1, "itemID": 810101, "level": 3, "star": 2})"});
    const struct {
        QuestType type;
        int param, value;
    } cases[] = {{PlayerLevel, 0, 40},
                 {ChargeMoney, 0, 60},
                 {ChargeMoney, 1, 0},
                 {VIPLevel, 5, 1},
                 {VIPLevel, 4, 0},
                 {StageRecord, 100101, 1},
                 {StageTypeRecord, 10, 34},
                 {FullStarStageCount, 1, 32},
                 {CharacterMainAttrCount, 0, 9},
                 {CharacterRankCount, 4, 3},
                 {CharacterLevel, 10201, 37},
                 {HadHero, 11201, 0},
                 {UseItem, 511001, 30},
                 {ArenaBestRank, 0, 12},
                 {relicLevel, 1, 3},
                 {relicStar, 2, 0},
                 {relicRank, 15, 0},
                 {UseSystem, 6, 0}};
    for (const auto& [type, param, value] : cases)
        EXPECT_EQ(QuestProgress::PresentValue(type, param), value) << static_cast<int>(type) << ", " << param;
}

TEST_F(QuestCounting, AQuestForItemsFollowsTheBagAndTakesThem) {
    prepare({"give 511001 4", "set money.coin 500"});
    // Both quests ask for items by ID: the first for three of 511001, the second for 400 of item
    // 1, the coins. The table has to be replaced before the record is made and refreshed, since
    // the quests are built from it.
    setTable(TheTables().mQuestTable, R"(QuestID, TargetType1, TargetParam1, TargetValue1
                                         1, 30, 511001, 3
                                         2, 30, 1, 400)");
    QuestRecord& record = *(player.questrecord = make<QuestRecord>());
    record.Refresh();
    // No refresh follows, so the record has to hear of the deletion through the player: 4 - 1
    // leaves 3.
    player.DeleteItem(511001, 1, true);
    EXPECT_THAT(record.m_Quest.at(1)->m_Progress, ElementsAre(3));

    EXPECT_TRUE(record.m_Quest.at(2)->IsQuestFinish());
    // Progress on items can fall again: a quest that was finished with 500 coins is open once 100
    // are left.
    player.SetCoin(100);
    record.Refresh();
    EXPECT_FALSE(record.m_Quest.at(2)->IsQuestFinish());

    // Closing the quest takes the three items that it asked for, which empties the stack.
    record.CloseQuest(1);
    EXPECT_TRUE(record.IsQuestClear(1));
    EXPECT_EQ(player.GetItemAmountByID(511001), 0);
}

TEST_F(QuestCounting, AQuestAsksForEachKindThatBothSidesCount) {
    // Kinds listed here are exempt from the search. Each other kind below Count must be the target
    // of some quest in the game's table, so a kind added to the enum fails here until a quest uses
    // it or it is listed.
    const List<QuestType> notCounted{
        QuestOver,       PlayedDays,       e11,      DamageRecord, e17, Astro, CharacterEquipment,
        HadEnchanceItem, ChargeMoneyCount, HeroPower};
    const List<QuestType> conditionsOnly{QuestFinished, VIPLevel};
    List<int> asked;
    for (const int id : data.mQuestTable.GetIDList())
        for (const QuestCondition& target : QuestData(id).m_Target) asked.add(target.m_iType);
    for (int kind = 1; kind < static_cast<int>(Count); ++kind)
        if (const QuestType type{kind}; !notCounted.contains(type) && !conditionsOnly.contains(type))
            EXPECT_TRUE(asked.contains(kind)) << kind;
}

TEST_F(QuestCounting, AfterRandomPlayTheProgressEqualsAFreshLoad) {
    constexpr int stars = 1311, enchanting = 1632, relicStars = 1652, relicRanks = 1653, dust = 1654;
    List<std::string> orders = RandomGrowth::riches();
    orders.add("set profile.level 37");
    // The quests that come before the observed ones are entered as finished, so that 1632 and 1654
    // are open and can count during play.
    for (const int earlier : {enchanting - 1, relicStars - 1, relicStars, relicRanks})
        orders.add(concat("set quests.", earlier, R"( {"finishTimes": 1, "progress": "[-1,-1,-1]"})"));
    begin(orders);
    const Value untouched = AccountCheck::Quests();
    RandomGrowth growth(3);
    for (int i = 0; i < 120; ++i) {
        const RandomGrowth::Move move = growth.draw();
        // Every seventh move loses its reply, 18 of the 120, and is sent again when its dialog is
        // confirmed. A move counted at both sendings would put the progress out of step.
        if (i % 7 == 0) server.order("cut " + move.action);
        move.make();
        settle();
        while (!World::all<CUIWindow>().empty()) {
            frame(CUIWindow::tweenSeconds);
            if (!dialogTexts().empty()) confirmDialog();
            else if (const auto open = World::all<CUIWindow>(); !open.empty()) open.back()->OnClose();
            settle();
        }
    }
    const Value counted = AccountCheck::Quests();
    // Without this the comparison below could pass on quests that never moved.
    for (const int quest : {stars, enchanting, dust})
        EXPECT_NE(counted[concat(quest)], untouched[concat(quest)]) << quest;
    expectQuestsInStep();
}

TEST_F(QuestCounting, TheServerPaysAQuestOnceAndOnlyWhenItIsDone) {
    // The reward is a list only when the server has paid, so anything else in its place counts as
    // a refusal.
    const auto isPaid = [this](std::string ids) {
        return server.ask("quest/finishquest", {{"id", ids}})["reward"].isList();
    };
    EXPECT_FALSE(isPaid("1101"));
    server.order("set profile.level 10");
    EXPECT_FALSE(isPaid("1102")) << "It hasn't appeared.";
    // The same quest named twice in one request is paid once. The free gems at the end would show
    // a second payment.
    EXPECT_TRUE(isPaid("1101:1101"));
    EXPECT_FALSE(isPaid("1101"));
    EXPECT_EQ(server.ledger()["money"]["gemfree"], 150);
}

} // namespace
