#include "game/model/battle/BattleInfo.h"
#include "game/model/items/Item.h"
#include "game/model/player/PlayerCounters.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/special/WorldBossManager.h"
#include "game/ui/screens/trials/boss/UIBossMain.h"
#include "game/ui/screens/trials/boss/UIClearBoss.h"
#include "tests/support/FeatureTest.h"

namespace {

using Outcome = ClearWorldBossData::State;
using testing::HasSubstr;

constexpr int fullHealth = 500'000;

TEST(WorldBossHealth, IsNeverShownAsWholeWhenHurtNorAsGoneWhileItLives) {
    for (const auto& [health, percent] : {std::pair(1000, 100), {999, 99}, {505, 51}, {1, 1}, {0, 0}, {-5, 0}})
        EXPECT_EQ(UIBossMain::ShownPercent(health, 1000), percent) << health;
}

/// Battles are entered past the game, and reported through it; a real one is among the plays.
class WorldBoss : public FeatureTest {
protected:
    WorldBoss() {
        server.order("veteran");
        reload();
        server.skip(standing()["stage_end_time"].integer() + 3600);
        reload();
    }

    Value standing() { return server.ask("fighting/getWorldBoss")["boss_data"]; }
    void openBoss() {
        backOutOfAll();
        CUIManager::ShowWindowByType(UIWindowType::WorldBoss);
        rest();
    }
    void beVeteran(std::string_view device) {
        logIn(device);
        prepare({"veteran"});
    }
    bool enter() {
        return server.ask("fighting/enterWorldBoss", ValueMap{{"stageID", standing()["stage_id"]}})["BossHP"]
            .toInteger()
            .has_value();
    }
    const ClearWorldBossData& report(int damage) {
        player.worldBossManager->ClearWorldBoss(damage, true, {});
        rest();
        if (isShown("ItemRewardDialog")) runFor(1), tap("ItemRewardDialog/OKBtn");
        return *player.worldBossManager->ClearData;
    }
    List<std::string> rankMails() {
        List<std::string> texts;
        for (const Value& mail : server.ledger()["mail"].map().values())
            if (toJson(mail).find("against the Dusk King") != std::string::npos) texts.add(toJson(mail));
        return texts;
    }
};

TEST_F(WorldBoss, TwoAccountsWearDownTheSameHealthAndAreEachPaidOnceWhenItFalls) {
    ASSERT_TRUE(enter());
    EXPECT_EQ(report(300'000).HPNew, fullHealth - 300'000);
    expectInStepWithLedger();
    ASSERT_TRUE(enter());

    beVeteran("second-device");
    openBoss();
    EXPECT_EQ(textOf("bossHPLabel"), "40%");
    tap("rewardBtn");
    EXPECT_EQ(textOf("Row0/rankLabel"), "Rank 1");
    EXPECT_EQ(textOf("Row1/rankLabel"), "Top 3");
    back();
    ASSERT_TRUE(enter());
    const ClearWorldBossData& lastBlow = report(250'000);
    EXPECT_EQ(lastBlow.Damage, 200'000);
    EXPECT_EQ(lastBlow.KillerID, player.AccountID());
    EXPECT_FALSE(lastBlow.KillerReward.empty());
    backOutOfAll();
    expectInStepWithLedger();
    openBoss();
    EXPECT_THAT(textOf("finalAttackLabel"), HasSubstr(server.ledger()["profile"]["name"].text()));
    EXPECT_FALSE(enter());
    EXPECT_THAT(rankMails(), ElementsAre(HasSubstr("rank 2")));

    // The first was fighting it when it fell.
    backOutOfAll();
    logIn();
    const ClearWorldBossData& late = report(100'000);
    EXPECT_EQ(late.ClearState, Outcome::RoundEnd);
    EXPECT_EQ(late.Damage, 0);
    EXPECT_TRUE(late.KillerReward.empty());
    expectInStepWithLedger();
    EXPECT_FALSE(server.ask("fighting/clearWorldBoss", ValueMap{{"dmg", 9}, {"finished", true}})["dmg"].toInteger());

    server.skip(600);
    EXPECT_EQ(standing()["Hp"], fullHealth + 100'000) << "it is back, stronger";
    EXPECT_THAT(rankMails(), ElementsAre(HasSubstr("rank 1")));
}

TEST_F(WorldBoss, LeavesByTheServersClockUnderAFightAndAnOpenWindowAndIsBackTheNextDay) {
    ASSERT_TRUE(enter());
    report(1000);
    server.skip(standing()["Time"].integer() - 10);
    openBoss();
    EXPECT_THAT(textOf("gameObnjectBossAlive/Countdown"), HasSubstr("00:00:"));
    ASSERT_TRUE(enter());
    server.skip(10);
    runFor(1);
    rest();
    EXPECT_TRUE(isShown("gameObnjectBossLeave"));
    tap("fightButton");
    EXPECT_FALSE(isShown("UITeam"));

    EXPECT_EQ(report(1000).ClearState, Outcome::StageEnd);
    open<UIClearBoss>();
    EXPECT_TRUE(isShown("tooLateLabel"));
    backOutOfAll();
    openBoss();
    EXPECT_TRUE(isShown("gameObnjectBossLeave"));

    server.skip(3600);
    runFor(1);
    rest();
    EXPECT_EQ(textOf("bossHPLabel"), "100%") << "in the window that has been open all night";
    tap("fightButton");
    EXPECT_TRUE(isShown("UITeam"));
    EXPECT_THAT(rankMails(), ElementsAre(HasSubstr("rank 1")));
    expectInStepWithLedger();
}

TEST_F(WorldBoss, IsNotOnTheRampageWhenTheServerTellsOnlyOfThePlayer) {
    server.order(R"(answer fighting/getWorldBoss {"player_record": {"Damage": 5}})");
    openBoss();
    EXPECT_TRUE(isShown("gameObnjectBossLeave"));
    EXPECT_FALSE(isShown("gameObnjectBossAlive") || isUsable("fightButton"));
}

TEST_F(WorldBoss, IsFoughtThoughTheServerTellsOnlyWhatIsNew) {
    server.order(concat(R"(answer fighting/getWorldBoss {"boss_data": )", toJson(standing()), "}"));
    openBoss();
    EXPECT_TRUE(isShown("UIBossMain")) << "A player who has never fought has no record.";

    WorldBossManager& boss = *player.worldBossManager;
    const std::int64_t health = boss.BossData->BossHP;
    ASSERT_GT(health, 0);
    server.order(R"(answer fighting/enterWorldBoss {"boss_stamina": 4, "boss_stamina_time": 600})");
    boss.EnterWorldBoss(boss.BossData->StageID, {});
    settle();
    BattleInfo::Instance()->stopRoutines();
    EXPECT_EQ(BattleInfo::Instance()->BattleType, Game::BattleType::WorldBoss) << takeAlert();
    EXPECT_EQ(boss.BossData->BossHP, health);

    const int potions = player.GetItemAmountByID(511001);
    server.order(R"(answer fighting/clearWorldBoss {"battle_reward": [{"AttachmentID": "511001", "Amount": 2}]})");
    report(1000);
    EXPECT_EQ(player.GetItemAmountByID(511001), potions + 2);
}

TEST_F(WorldBoss, AFightIsOfferedAgainOnlyWhileItWouldCount) {
    ASSERT_TRUE(enter());
    EXPECT_TRUE(server.ask("fighting/checkrestart")["BossID"].toInteger());
    server.skip(standing()["stage_end_time"].integer() + 3600);
    BattleInfo::CheckReStart([] {});
    rest();
    EXPECT_THAT(dialogTexts(), testing::IsEmpty()) << "the next day's boss is another";
}

TEST_F(WorldBoss, TheInhabitantsWearItDownButLeaveTheLastBlowToAPlayer) {
    prepare({"populate"});
    server.skip(6 * 3600);
    EXPECT_THAT(standing()["Hp"].integer(), testing::AllOf(testing::Gt(fullHealth / 4), testing::Lt(fullHealth)));
    server.skip(standing()["Time"].integer() - 60);
    EXPECT_NEAR(standing()["Hp"].integer(), fullHealth / 10, 2000);

    reload();
    openBoss();
    ASSERT_TRUE(enter());
    EXPECT_EQ(report(fullHealth).KillerID, player.AccountID());
    EXPECT_THAT(rankMails(), ElementsAre(HasSubstr("rank 1")));
    open<UIClearBoss>();
    runFor(2.5f);
    EXPECT_TRUE(isShown("finalKilledObject"));
}

TEST_F(WorldBoss, ItsStaminaRunsOutIsBoughtAndIsNotBoughtWhenFull) {
    openBoss();
    tap("Energy/Add");
    tap("UIBuyBossStaminaDialog/OKBtn");
    EXPECT_THAT(server.requests("player/buybossstamina"), testing::IsEmpty());
    EXPECT_FALSE(takeAlert().empty() && dialogTexts().empty());

    backOutOfAll();
    for (int i = 0; i < 5; ++i) ASSERT_TRUE(enter());
    player.worldBossManager->EnterWorldBoss(standing()["stage_id"].integer(), {});
    rest();
    EXPECT_THAT(dialogTexts(), testing::ElementsAre("You have no boss stamina left."));
    confirm();
    reload();
    openBoss();
    const Ref<Button> counter = shownObject("Energy")->get<Button>();
    counter->onPress();
    runFor(0.3f);
    EXPECT_EQ(textOf("Purchases/Value"), "3 / 3");
    counter->onRelease();
    runFor(0.5f);
    EXPECT_FALSE(isShown("Purchases/Value"));

    const auto gems = player.Gem();
    tap("Energy/Add");
    tap("UIBuyBossStaminaDialog/OKBtn");
    EXPECT_EQ(player.Gem(), gems - 30);
    EXPECT_THAT(textOf("Energy/Amount"), HasSubstr("1"));
    backOutOfAll();
    expectInStepWithLedger();
    EXPECT_TRUE(enter());
}

TEST_F(WorldBoss, AHigherVipLevelFromTheStoreAllowsMoreOfItsStaminaAtOnce) {
    openBoss();
    tap("Energy/Add");
    The<PlayerResources>().SetBossStamina(0, 60);
    The<PlayerCounters>().boss_stamina_recovery_count = 3;
    tap("UIBuyBossStaminaDialog/OKBtn");
    confirm();
    The<PlayerVip>().SetVIPExp(3000);
    back();
    EXPECT_THAT(textOf("UIBuyBossStaminaDialog/Text"), HasSubstr("[5DFF00]3/4"));
}

} // namespace
