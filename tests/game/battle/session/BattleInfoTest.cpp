#include "game/model/battle/BattleInfo.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/PlayerGuildCounters.h"
#include "game/model/special/ExpeditionManager.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "tests/game/battle/contents/PlannedGold.h"
#include "tests/support/AccountTest.h"

namespace {

using BattleIDs = GameTest;

TEST_F(BattleIDs, ADropsIDHoldsItsItemAndItsQuality) {
    struct Case {
        const char* id;
        int item, quality;
    };
    const Case cases[] = {{"", -1, 1},
                          {"12", 12, 1},
                          {"100", 1, 1},
                          {"10005", 10005, 5},
                          {"51100103", 511001, 3},
                          {"90300", 90300, 1},
                          {"111001030000000000", 111001, 4}};
    for (const Case& each : cases) {
        EXPECT_EQ(BattleInfo::getItemID_Int(each.id), each.item) << each.id;
        EXPECT_EQ(BattleInfo::getQuality(each.id), each.quality) << each.id;
    }
    EXPECT_EQ(BattleInfo::combineItemDataID("100", 5), "10005");
    EXPECT_EQ(BattleInfo::combineItemDataID("511001", 5), "511001");
}

TEST_F(BattleIDs, ADifficultyReplacesItsOwnDigitsOnly) {
    EXPECT_EQ(BattleInfo::CalcDifficulty(2'01'1006, 12), 2'12'1006);
    EXPECT_EQ(BattleInfo::CalcDifficulty(999'999, 2), -1);
    EXPECT_EQ(BattleInfo::CalcDifficulty_NotCharacter_(7'01'003, 9), 7'09'003);
    EXPECT_EQ(BattleInfo::CalcDifficulty_NotCharacter_(99'999, 9), -1);
    EXPECT_EQ(BattleInfo::CalcDifficulty_NotCharacter_(99'999, 0), 99'999);
}

/// The requests about a battle, without the battle. The player is new, so only the first level is open.
class BattleReports : public AccountTest {
protected:
    static constexpr int level = 100101;

    bool enter(int levelID = level) {
        bool entered = false;
        session.teamGroupID = TheTables().mLevelTable.GetValue(levelID, "Team", 0);
        session.EnterInstance(levelID, {nullptr, [&entered] { entered = true; }});
        settle();
        return entered;
    }
    /// Finds that battle unfinished at a login, and goes on with it up to the loading page.
    void resume(int levelID) {
        server.order(concat("set battle ", toJson(ValueMap{{"levelID", levelID}, {"dungeonID", levelID}})));
        BattleInfo::CheckReStart([] {});
        settle();
        confirmDialog();
        session.stopRoutines();
    }
    void reportClear(ValueMap pickedUp) {
        session.ClearInfo = {{"getDrop", std::move(pickedUp)}, {"getRank", 2}};
        session.returnDataToServer({});
        settle();
    }
    std::int64_t paid(std::string_view itemID) { return session.returnData["reward"][itemID].toInteger().value_or(0); }

    BattleInfo& session = *BattleInfo::Instance();
};

TEST_F(BattleReports, ATeamIsRatedByTheFirstRowBelowTheDifference) {
    setTable(TheTables().mpvpPower, "Power,Rate,Color\n130,115,FF4040\n90,100,FFFFFF\n0,95,60FF60");
    Hero& hero = *player.GetHeroByID(10101);
    const int own = hero.Power() + hero.GetOtherAddPower(), team = TheTables().mLevelTable.GetValue(level, "Team", 0);
    session.levelID = level;
    const auto rate = [&](Game::BattleType type, int power, int teamID) {
        return session.PowerData(type, power, teamID)["Rate"];
    };
    EXPECT_EQ(rate(Game::BattleType::Normal, own + 1201, team), "125");
    EXPECT_EQ(rate(Game::BattleType::Normal, own + 1200, team), "110");
    EXPECT_EQ(rate(Game::BattleType::PVP, own, team), "100");
    EXPECT_EQ(rate(Game::BattleType::PVP, 1, 77), "115") << "against no team at all";
    EXPECT_EQ(rate(Game::BattleType::PVP, 0, 77), "95") << "the last row";
}

TEST_F(BattleReports, ABattleIsAsHardAsItsOwnLevelWhateverWasLookedAtBefore) {
    setTable(TheTables().mlevelPower, "Power,Rate,Color\n100000,125,FF4040\n-1000000,100,FFFFFF");
    session.LevelPower = 1'000'000;
    ASSERT_TRUE(enter());
    EXPECT_EQ(session.ForceRate, 100);
}

TEST_F(BattleReports, AFightInTheLanesThatWasCutShortMakesNoOtherHarder) {
    static constexpr int soldier = 1'01'1002;
    const auto matchInTheLanes = [this] {
        session.m_aramDifficulty = session.e_aramDifficulty = 10;
        session._heroForce = 90;
    };
    const auto expectForgotten = [this] {
        EXPECT_EQ(session.CalcARAMDifficulty(soldier, CampType::EnemyCamp), soldier);
        EXPECT_EQ(session.CalcARAMDifficulty(soldier, CampType::PcCamp), soldier);
        EXPECT_EQ(session._heroForce, 100);
    };
    matchInTheLanes();
    ASSERT_TRUE(enter());
    expectForgotten();
    matchInTheLanes();
    Main::Instance()->EndSession();
    expectForgotten();
}

TEST_F(BattleReports, AnEntryCostsStaminaAndBringsThePlan) {
    const unsigned stamina = player.Stamina();
    ASSERT_TRUE(enter());
    EXPECT_EQ(player.Stamina(), stamina - TheTables().mLevelTable.GetValue(level, "StaminaCost", 0));
    EXPECT_EQ(session.dungeonID, level);
    EXPECT_TRUE(session.IsNewGuide);
    EXPECT_EQ(session.DropInfo["chestDrop"].list().size(), 4);
    expectQuestsInStep();
}

TEST_F(BattleReports, ARefusedEntryIsExplainedAndChangesNothing) {
    EXPECT_FALSE(enter(100102)) << "the level before it hasn't been cleared";
    confirmDialog();
    for (const auto& [reply, key] :
         {std::pair(R"({"errorcode":8})", "UI20820"), std::pair(R"({"errorcode":1013})", "UI1013")}) {
        runFor(1);
        server.order(concat("answer fighting/enterinstance ", reply));
        EXPECT_FALSE(enter());
        EXPECT_THAT(dialogTexts(), testing::ElementsAre(Translations::text(key)));
        confirmDialog();
        settle();
    }
    EXPECT_EQ(session.levelID, 0);
    expectQuestsInStep();
}

TEST_F(BattleReports, AClearIsPaidOnceAndNoMoreThanWasOffered) {
    ASSERT_TRUE(enter());
    const std::int64_t offered = plannedGold(session.DropInfo);
    reportClear({{"100", 1'000'000}, {"56000101", 5}});
    EXPECT_EQ(paid("1"), offered);
    EXPECT_EQ(paid("560001"), 0);
    EXPECT_EQ(player.GetStageRecordData(level, "Rank"), 2);

    const Value ledger = server.ledger();
    reportClear({{"100", 10}});
    EXPECT_THAT(dialogTexts(), testing::ElementsAre("No Battle"));
    EXPECT_EQ(player.GetStageRecordData(level, "Clear"), 1);
    EXPECT_EQ(server.ledger(), ledger);
}

TEST_F(BattleReports, WhoIsPutOutOfTheGuildDuringAStageHearsOfItAndEarnsItNothing) {
    prepare({"populate", "guild 1002"});
    ASSERT_EQ(TheGuild().GuildInfor->guildid, 1002);
    for (const bool isMember : {true, false}) {
        const int before = The<PlayerGuildCounters>().todayguildactive;
        ASSERT_TRUE(enter());
        if (!isMember) server.order("expel");
        reportClear({});
        EXPECT_EQ(The<PlayerGuildCounters>().todayguildactive > before, isMember);
        EXPECT_EQ(TheGuild().GuildInfor->guildid != 0, isMember);
    }
    EXPECT_EQ(dialogTexts().size(), 1);
}

TEST_F(BattleReports, ABattleIsLeftEvenWhenTheServerRefusesTheReport) {
    ASSERT_TRUE(enter());
    server.order("refuse fighting/leaveinstance");
    session.isLeave = session.isDead = true;
    session.ClearInfo = {{"getRank", 0}};
    bool left = false;
    session.leaveInstanceToServer({nullptr, [&left] { left = true; }});
    settle();
    confirmDialog();
    EXPECT_TRUE(runUntil([&left] { return left; }, 2));
    EXPECT_FALSE(session.IsShowBattleReward());
}

TEST_F(BattleReports, RevivalsGetDearerWithinADay) {
    ASSERT_TRUE(enter());
    for (const unsigned gemsLeft : {80u, 40u}) {
        session.Revive({});
        settle();
        EXPECT_EQ(player.Gem(), gemsLeft);
    }
    bool revived = false;
    session.Revive(Action{nullptr, [&revived] { revived = true; }});
    settle();
    EXPECT_FALSE(revived) << "the third costs 60";
    expectQuestsInStep();
}

TEST_F(BattleReports, OnlyTheOpeningBattleHasRevivalsWithoutHavingBeenEntered) {
    session.levelID = level;
    session.Revive({});
    settle();
    confirmDialog();
    EXPECT_EQ(player.Gem(), 100);
    session.levelID = BattleInfo::openingLevelID;
    session.Revive({});
    settle();
    EXPECT_EQ(player.Gem(), 80);
}

TEST_F(BattleReports, DecliningAnUnfinishedBattleClosesIt) {
    ASSERT_TRUE(enter());
    int logins = 0;
    const Action goOn{nullptr, [&logins] { ++logins; }};
    BattleInfo::CheckReStart(goOn);
    settle();
    EXPECT_THAT(dialogTexts(), testing::ElementsAre(Translations::text("UI20028")));
    TheWindows().UndoLastWindow();
    settle();
    EXPECT_EQ(dialogTexts().size(), 1) << "a stray key gives nothing up";
    EXPECT_EQ(logins, 0);
    cancelDialog();
    settle();
    EXPECT_EQ(logins, 1);

    BattleInfo::CheckReStart(goOn);
    settle();
    EXPECT_EQ(logins, 2);
}

TEST_F(BattleReports, ABattleThatBeginsAnewKeepsTheHeroWhoWasHiredForIt) {
    ASSERT_TRUE(enter());
    server.order("set guest " + toJson(server.ledger()["heroes"]["10101"]));
    BattleInfo::CheckReStart([] {});
    settle();
    confirmDialog();
    session.stopRoutines();
    EXPECT_EQ(session.Mercenary.size(), 1);
}

TEST_F(BattleReports, AnExpeditionThatGoesOnStillCountsTheCallsOfItsHiredHero) {
    ExpeditionManager& expedition = *player.expeditionManager;
    expedition.exmercenary = make<ExpeditionMercenary>(player.GetHeroByID(10101), 77, "Lender", 1);
    resume(400101);
    EXPECT_EQ(session.MercenaryUseCount, 1);

    session.MercenaryUseCount = 2;
    session.KeepExpeditionMercenary();
    EXPECT_EQ(expedition.exmercenary->Count, 2);
}

TEST_F(BattleReports, AGuildsMonstersAreNoStrongerWhenItsBattleGoesOn) {
    setTable(TheTables().mlevelPower, "Power,Rate,Color\n-1000000,125,FF4040");
    resume(500101);
    EXPECT_EQ(session.ForceRate, 100);
}

TEST_F(BattleReports, ALoginHearsWhenTheWorldBossOfAnUnfinishedFightCantBeHad) {
    server.order(R"(answer fighting/checkrestart {"BossID": 1000001})");
    server.order("refuse fighting/getWorldBoss");
    bool hasFailed = false;
    BattleInfo::CheckReStart({{nullptr, [] {}}, {nullptr, [&hasFailed](const std::string&) { hasFailed = true; }}});
    settle();
    confirmDialog();
    EXPECT_TRUE(runUntil([&hasFailed] { return hasFailed; }, 2));
}

} // namespace
