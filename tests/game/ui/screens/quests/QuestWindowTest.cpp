#include "game/model/player/PlayerStages.h"
#include "game/model/quests/QuestRecord.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/quests/list/UIQuest.h"
#include "game/ui/screens/quests/list/UIQuestData.h"
#include "tests/support/quests/QuestTest.h"
#include "tests/support/tutorial/Lessons.h"

namespace {

class QuestWindow : public QuestTest {
protected:
    void openDailies() {
        tap("QuestBtn");
        tap("PageTab1");
    }
    /// Three skill levels finish the daily quest "Practice".
    void practise() {
        server.order("set heroes.10101.level 5");
        server.ask("hero/skilllevelup", {{"id", 10101}, {"skills", R"({"1": 4})"}});
        reload();
        enterLobby();
    }
};

TEST_F(QuestWindow, AFinishedQuestIsPaidOnceAndTheNextOfItsChainAppears) {
    begin({R"(set stages.100101 {"Clear": 1, "Rank": 3})"});
    const unsigned stamina = player.Stamina();
    tap("QuestBtn");
    EXPECT_EQ(textOf("UIQuestData0/Progress"), "Done");
    screenshot("UIQuest");

    server.order("cut quest/finishquest");
    tap("UIQuestData0/Button");
    confirm();
    takeReward();

    EXPECT_EQ(player.Stamina(), stamina + 20);
    EXPECT_THAT(textOf("UIQuestData0/Tip"), HasSubstr("1-3"));
    EXPECT_EQ(textOf("UIQuestData0/Progress"), "0/1");
    expectQuestsInStep();
}

TEST_F(QuestWindow, TheLobbysGuideFollowsItsQuestOnAfterANewDay) {
    wait(day);
    const std::string before = textOf("MissionTargetNormal/Text");
    The<PlayerStages>().AddStageRecord(100101, 1, false);
    player.QuestRefresh();
    tap("QuestBtn");
    back();
    EXPECT_NE(textOf("MissionTargetNormal/Text"), before);
}

TEST_F(QuestWindow, ALessonsQuestComesFirstAndTakingItMovesTheLessonOn) {
    begin({"set profile.level 10", R"(set stages.100101 {"Clear": 1, "Rank": 3})"});
    setTable(data.mNewGuideStepTable, "StepID,Type,Param,Value,NextStep,LockAll\nTake,Quest,\"\",1101,\"\",1");
    tap("QuestBtn");
    startLessonAt("Take");
    windows.GetWindow<UIQuest>()->Redraw();
    rest();
    ASSERT_TRUE(NewGuide::Instance()->IsNewGuide());

    tap("UIQuestData0/Button");
    takeReward();
    EXPECT_TRUE(player.questrecord->IsQuestClear(1101));
    EXPECT_FALSE(NewGuide::Instance()->IsNewGuide());
}

TEST_F(QuestWindow, TakeAllFollowsTheChainsAndShowsOneReward) {
    begin({"veteran"});
    tap("QuestBtn");
    tap("btnGetAll");
    settle();
    for (int round = 0; round < 10; ++round) rest();
    takeReward();

    EXPECT_FALSE(isShown("ItemRewardDialog"));
    EXPECT_TRUE(player.questrecord->IsQuestClear(1008));
    EXPECT_FALSE(isUsable("btnGetAll"));
    expectQuestsInStep();
}

TEST_F(QuestWindow, TakeAllSpendsNoStaminaWhenItsGiftsPassTheCap) {
    begin({"veteran", "set resources.stamina.amount 950"});
    tap("QuestBtn");
    tap("btnGetAll");
    settle();
    takeReward();

    EXPECT_EQ(player.Stamina(), 999u);
    expectQuestsInStep();
}

TEST_F(QuestWindow, TakeAllSpendsNoStaminaThatRecoversBetweenItsRounds) {
    begin({"veteran", "set resources.stamina.amount 10"});
    tap("QuestBtn");
    server.order("pass quest/finishquest");
    takeRewardWhileStaminaRecovers("btnGetAll", "quest/finishquest");
    expectQuestsInStep();
}

TEST_F(QuestWindow, TakeAllCreditsWhatItHasGatheredWhenARoundIsRefused) {
    begin({"veteran"});
    tap("QuestBtn");
    server.order("pass quest/finishquest");
    server.order("refuse quest/finishquest");
    tap("btnGetAll");
    confirm();
    takeReward();

    EXPECT_TRUE(player.questrecord->IsQuestClear(1001));
    EXPECT_FALSE(player.questrecord->IsQuestClear(1002));
    EXPECT_TRUE(isUsable("btnGetAll"));
    expectQuestsInStep();
}

TEST_F(QuestWindow, TakeAllPaysTheOthersWhenOnlyTheClientTakesOneForDone) {
    constexpr int farRoads = 2111, practice = 2031;
    begin({"set profile.level 20"});
    practise();
    player.QuestAddRecord(QuestType::StageType, static_cast<int>(Game::BattleType::Expedition), 2);
    openDailies();
    tap("btnGetAll");
    takeReward();
    EXPECT_TRUE(player.questrecord->IsQuestClear(practice));
    EXPECT_FALSE(player.questrecord->IsQuestClear(farRoads));
    expectQuestsInStep();
}

TEST_F(QuestWindow, DailiesFillTheBarOpenAChestAndBeginAnewWithTheDay) {
    begin({"set profile.level 10", "set today.counters.activiteValue 10"});
    practise();
    openDailies();
    tap("UIQuestData0/Button");
    takeReward();
    EXPECT_EQ(textOf("lbActiviteValue"), "30");
    screenshot("UIQuestDaily");

    tap("UIActiviteValueBox1");
    EXPECT_FALSE(isShown("Ok_Btn"));
    back();
    tap("UIActiviteValueBox0");
    tap("Ok_Btn");
    takeReward();
    EXPECT_TRUE(isShown("UIActiviteValueBox0/opened"));

    wait(day);
    EXPECT_EQ(textOf("lbActiviteValue"), "0");
    EXPECT_FALSE(isShown("UIActiviteValueBox0/opened"));
    EXPECT_FALSE(player.questrecord->IsQuestClear(2031));
    expectQuestsInStep();
}

TEST_F(QuestWindow, ADailyPackCountsAsTakenOnlyOnceItIsGranted) {
    begin({concat("set vipPacks.10011 ", monday / day + 5)});
    openDailies();
    server.order("refuse player/vipReward");
    tap("UIQuestData0/Button");
    confirm();
    tap("UIQuestData0/Button");
    takeReward();
    EXPECT_EQ(player.Gem(), 200);

    tap("UIQuestData0/Button");
    EXPECT_THAT(dialogTexts(), ElementsAre(HasSubstr("tomorrow")));
    EXPECT_EQ(server.requests("player/vipReward").size(), 2);
    expectInStepWithLedger();
}

TEST_F(QuestWindow, ADailyPackWaitsAgainInTheOpenWindowWhenTheNextDayBegins) {
    begin({concat("set vipPacks.10011 ", monday / day + 5)});
    openDailies();
    tap("UIQuestData0/Button");
    takeReward();
    EXPECT_NE(textOf("UIQuestData0/Progress"), "Done");

    wait(day);
    EXPECT_EQ(textOf("UIQuestData0/Progress"), "Done");
}

TEST_F(QuestWindow, AMealRowServesItsStaminaOnce) {
    begin();
    const unsigned stamina = player.Stamina();
    const Ref<UIQuest> window = open<UIQuest>();
    window->Rows->At<UIQuestData>(0)->FreeStamina(window);
    EXPECT_EQ(textOf("UIQuestData0/Name"), "Lunch");
    tap("UIQuestData0/Button");

    EXPECT_EQ(player.Stamina(), stamina + 40);
    EXPECT_EQ(textOf("UIQuestData0/Name"), "Supper");
    EXPECT_FALSE(isShown("UIQuestData0/Button"));
    expectInStepWithLedger();
}

TEST_F(QuestWindow, GoHidesTheWindowUntilThePlayerIsBack) {
    begin();
    tap("QuestBtn");
    const Ref<CUIWindow> quests = windows.LastWindow();
    tap("UIQuestData0/Button");
    EXPECT_TRUE(isShown("UILevelInfo"));
    EXPECT_TRUE(quests->IsHidden());
    back();
    EXPECT_FALSE(quests->IsHidden());
}

TEST_F(QuestWindow, GoLeadsOverTheMapToAStageThatIsNotOpenYet) {
    begin(
        {R"(set stages.100101 {"Clear": 1, "Rank": 3})", R"(set quests.1001 {"finishTimes": 1, "progress": "[-1]"})"});
    tap("QuestBtn");
    ASSERT_THAT(textOf("UIQuestData0/Tip"), HasSubstr("1-3"));
    tap("UIQuestData0/Button");
    EXPECT_EQ(windows.LastPath(), ScreenLinks::Campaign.path);
    EXPECT_THAT(alertTexts(), testing::IsEmpty());
    screenshot("QuestOnTheMap");
    back();
    EXPECT_EQ(windows.LastPath(), UIQuest::Path);
}

TEST_F(QuestWindow, AQuestForARankShowsTheBestOneAndNotAShareOfIt) {
    begin({"set profile.level 10", "set profile.pvpHighestRank 41"});
    tap("QuestBtn");
    tap("PageTab2");
    screenshot("QuestForARank");
    EXPECT_THAT(textOf("UIQuestData1/Tip"), HasSubstr("rank 20"));
    EXPECT_EQ(textOf("UIQuestData1/Progress"), "Rank 41");
}

} // namespace
