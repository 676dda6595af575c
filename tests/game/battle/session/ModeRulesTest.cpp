#include "engine/assets/Preferences.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/controls/HUDButton.h"
#include "game/battle/hud/controls/HUDLevelOption.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/hud/panels/HUDLevelInfo.h"
#include "game/battle/session/checkpoint/PlayerPrefController.h"
#include "game/battle/session/checkpoint/PlayerPrefsKey.h"
#include "game/battle/session/rules/SimpleModes.h"
#include "game/battle/session/rules/SpecialPauseCtrl.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "game/model/battle/BattleInfo.h"
#include "tests/support/BareStage.h"
#include "tests/support/BattleTest.h"

namespace {

using EResult = FightingBehavior::Manager::EResult;

class ModeRules : public BattleTest {
protected:
    static constexpr int expedition = 400101, guildInstance = 500101, endless = 800101, nexusDefence = 900201;

    void awaitEnd() {
        await("The end", [this] { return !session.inBattle; });
        settle();
    }
    void winThoughTheTeamFalls(int levelID) {
        enter(levelID);
        wipeOutTheTeam();
        battle().manager->OnFinalShowHandle();
        await("The report", [this] { return !server.requests("fighting/clearinstance").empty(); });
        EXPECT_EQ(server.requests("fighting/clearinstance")[0]["params"]["getRank"], Value(1));
        EXPECT_EQ(leaveReports(), 0);
    }
    int leaveReports() { return server.requests("fighting/leaveinstance").size(); }

    BattleInfo& session = *BattleInfo::Instance();
};

TEST_F(ModeRules, WithoutRevivalsAFallenTeamLosesAtOnceAndReportsItOnce) {
    enter(endless);
    wipeOutTheTeam();
    await("The defeat", [] { return battle().manager->eResult() == EResult::Lose; });
    battle().manager->Lose(battle().MainPCCtrl());
    awaitEnd();
    EXPECT_EQ(leaveReports(), 1);
    EXPECT_FALSE(session.IsShowBattleReward());
}

TEST_F(ModeRules, ABattleWhoseTimeIsUpSaysSoForAMomentBeforeItIsLeft) {
    enter();
    HUDLevelInfo::Instance()->SyncTimer(1);
    await("The defeat", [] { return battle().manager->eResult() == EResult::Lose; });
    runFor(1.5f);
    EXPECT_EQ(leaveReports(), 1);
    EXPECT_TRUE(session.inBattle);
    EXPECT_THAT(alertTexts(), ElementsAre(Translations::text("BattleTimeOut")));
    screenshot("TimeIsUp");
    EXPECT_FALSE(battle().GameUI->m_ctrl->HUD_LevelOption->PauseBtn->Enable());
    awaitEnd();
}

TEST_F(ModeRules, ATeamWhoseLastHeroFallsWithTheLastMonsterHasWon) { winThoughTheTeamFalls(plainLevel); }
TEST_F(ModeRules, SoHasOneThatCouldNotBeRevived) { winThoughTheTeamFalls(endless); }
TEST_F(ModeRules, SoHasOneThatDefendedItsNexus) { winThoughTheTeamFalls(nexusDefence); }

TEST_F(ModeRules, TheNexusFallsWithTheTeamAndTheDefeatIsReportedOnce) {
    enter(nexusDefence);
    wipeOutTheTeam();
    awaitEnd();
    EXPECT_EQ(leaveReports(), 1);
}

TEST_F(ModeRules, ABattleThatIsDecidedInTheFrameOfAPauseStillEnds) {
    enter(nexusDefence);
    play("tap PauseBtn");
    ASSERT_EQ(Clocks::scaled.speed, 0);
    // The blows of that frame land after the tap.
    const ActorList breakables = battle().iCtrlManager->DObjects();
    const auto isNexus = [](const Ref<IController>& each) { return each->Camp() == CampType::PcCamp; };
    strike(**breakables.findIf(isNexus), 100'000'000);
    awaitEnd();
    EXPECT_EQ(leaveReports(), 1);
}

TEST_F(ModeRules, AGuildsScoreIsCappedAndReportedEvenAfterADefeat) {
    enter(guildInstance);
    FightingBehavior::GuildCopies& rules = *battle().manager.as<FightingBehavior::GuildCopies>();
    rules.AddScore(-5);
    EXPECT_EQ(rules.GetScore(), 0);
    for (int i = 0; i < 3; ++i) rules.AddScore(400);
    wipeOutTheTeam();
    await("The record", [this] { return !session.ClearInfo.empty(); });
    EXPECT_EQ(session.ClearInfo["Guild"], Value(1000));
    awaitEnd();
    EXPECT_EQ(leaveReports(), 0);
}

TEST_F(ModeRules, AnExpeditionsRecordNeverCallsALivingHeroDead) {
    constexpr int risesOnce = 88009;
    enter(expedition);
    battle().MainPC()->CharAttr()->SetHP(1);
    const Ref<CharController> fallen = battle().iCtrlManager->PlayerTeam()[2].as<CharController>();
    const auto revival = make<FightEffect>(EffectTable(risesOnce), fallen);
    revival->Init(1, 0);
    fallen->Influence()->AddBuff(fallen, revival);
    fallen->SetHP(1);
    strike(*fallen, 2);
    battle().manager->OnToLobbyScene();
    const ValueList& members = session.ClearInfo["Members"].list();
    ASSERT_EQ(members.size(), 3);
    EXPECT_EQ(members[0]["HP"], Value(1));
    EXPECT_EQ(members[1]["HP"], Value(100));
    EXPECT_EQ(members[2]["HP"], Value(1)) << "it was about to rise";
}

TEST_F(ModeRules, ADefenceIsLostThoughTheLastHeroFallsInItsUltraSkillsCloseUp) {
    prepare({"set teams.12 [10101,0,0]"});
    enterLobby();
    enter(nexusDefence);
    const Ref<CharController> hero = battle().MainPC();
    hero->CharAttr()->SetUC(hero->CharAttr()->MaxUC());
    await("The ultra skill", [&] { return hero->DoSkill(CharController::UltraSkill); });
    await("Its close-up", [] { return battle().MainCameraCtrl->currentState == SmoothFollow::CameraState::Skill; }, 3);
    strike(*hero, 100'000'000);
    awaitEnd();
    EXPECT_EQ(leaveReports(), 1);
}

TEST_F(ModeRules, TimeInTheBackgroundIsCaughtUpAtTenTimesTheSpeedOnceTheBattleHasBegun) {
    const auto leaveForTenSeconds = [this] {
        FrameLoop::setPaused(true);
        battle().GameUI->waitClickPause = false; // as in the modes that catch up
        frames(static_cast<int>(10 / frameSeconds));
        FrameLoop::setPaused(false);
    };
    load();
    battle().object().add<FightingBehavior::SpecialPauseCtrl>()->Init(&battle());
    frame();
    leaveForTenSeconds();
    EXPECT_EQ(Clocks::scaled.speed, 1);
    play("tap Start\nwait 0.5");
    leaveForTenSeconds();
    EXPECT_EQ(Clocks::scaled.speed, 1) << "The opening is no part of the battle.";

    await("The fight", [] { return battle().State() == ZephMainController::GameState::FIGHTING; });
    battle().invincible = true;
    leaveForTenSeconds();
    runFor(0.9f);
    EXPECT_EQ(Clocks::scaled.speed, 10);
    runFor(0.2f);
    EXPECT_EQ(Clocks::scaled.speed, 1);
}

using RulesAlone = BareStage;

TEST_F(RulesAlone, OnlyAResumedBattleTakesTheTimeThatWasLeftOfTheLast) {
    BattleInfo& session = *BattleInfo::Instance();
    session.levelID = 90021;
    for (const char* key : {PlayerPrefsKey::DungeonID, PlayerPrefsKey::DungeonRoom, PlayerPrefsKey::EntryExitName})
        Preferences::setText(key, "1");
    Preferences::setInteger(PlayerPrefsKey::FTiming, 37);
    const auto timeLimit = [this] {
        const auto rules = FightingBehavior::Manager::CreateInstance(*scene);
        rules->destroy();
        frame();
        return rules->timeLimit;
    };
    EXPECT_EQ(timeLimit(), 480);
    session.SaveController()->LoadDungeonInfo();
    EXPECT_EQ(timeLimit(), 37);
}

} // namespace
