#include "game/audio/GameSoundManager.h"
#include "game/battle/hud/HUDMovieScreen.h"
#include "game/battle/hud/panels/HUDGuildCopies.h"
#include "game/battle/hud/panels/HUDLevelInfo.h"
#include "game/battle/hud/panels/HUDMessageBar.h"
#include "game/battle/hud/panels/HUDMissionInfo.h"
#include "game/battle/session/PauseController.h"
#include "game/platform/Option.h"
#include "tests/support/HUDPanelTest.h"

namespace {

class BattleTimer : public HUDPanelTest {
protected:
    void start(int seconds, float delay = 0, HUDLevelInfo::ETimeType type = HUDLevelInfo::ETimeType::Countdown) {
        timer->haveTiming = true;
        timer->ToggleHUDTimer(true, seconds, delay, {nullptr, [this] { ++timeOuts; }}, type);
        timer->TurnOnTimeBarTimer(true);
    }

    const Ref<HUDLevelInfo> timer = place<HUDLevelInfo>("UILocal/Prefabs/HUD_LevelInfo");
    int timeOuts = 0;
};

class MessageBars : public HUDPanelTest {
protected:
    /// The texts that come up on a bar in that time, in order.
    List<std::string> watch(HUDMessageBar& strip, float seconds) {
        List<std::string> texts;
        bool wasFull = false;
        for (float passed = 0; passed < seconds; passed += frameSeconds) {
            frame();
            if (const bool isFull = strip.Label->alpha() == 1; !std::exchange(wasFull, isFull) && isFull)
                texts.add(strip.Label->text());
        }
        return texts;
    }

    const Ref<HUDMissionInfo> bars = place<HUDMissionInfo>("UILocal/Prefabs/HUD_Bottom");
};

using HUDBanners = HUDPanelTest;

} // namespace

TEST_F(BattleTimer, CountsTheLastSecondsAloudAndCallsBackOnce) {
    start(12);
    EXPECT_EQ(textOf("Timer/Value"), "00 : 12");
    runFor(1.1f);
    EXPECT_EQ(timer->labTimeValue->color(), Color::white);
    runFor(1);
    EXPECT_EQ(timer->labTimeValue->color(), Color::red);
    EXPECT_TRUE(GameSoundManager::Instance()->IsPlaySoundVoice("Voice_Count_10"));
    EXPECT_EQ(textOf("UI_Timesup10(Clone)"), "10");
    EXPECT_FALSE(scene->GameUI->canCountDownVoice);

    runFor(9.7f);
    EXPECT_EQ(timeOuts, 0);
    runFor(0.6f);
    screenshot("HUD-TimeUp");
    runFor(3);
    EXPECT_EQ(timeOuts, 1);
    EXPECT_EQ(textOf("Timer/Value"), "00 : 00");
}

TEST_F(BattleTimer, LosesTheSecondsOfADelayOrARoomChangeButNotThoseOfAFreeze) {
    start(600, 4.01f);
    runFor(4.9f);
    EXPECT_EQ(textOf("Timer/Value"), "10 : 00");
    runFor(0.6f);
    timer->isChangeRoom = true;
    runFor(3);
    timer->isChangeRoom = false;
    timer->FreezeTimer();
    runFor(3);
    EXPECT_EQ(textOf("Timer/Value"), "09 : 59");
    start(-1, -1);
    frame();
    EXPECT_EQ(timer->CurrentSeconds(), 596);

    PauseController::Instance()->SetARAMFsatForwardSpeed(2);
    runFor(2);
    EXPECT_EQ(timer->CurrentSeconds(), 592);
    timer->allreadyWin = true;
    runFor(2);
    EXPECT_EQ(timer->CurrentSeconds(), 592);
}

TEST_F(BattleTimer, ANewTimeOwesNothingOfAFreeze) {
    start(600, -1);
    timer->FreezeTimer();
    runFor(3);
    start(6, -1);
    frames(2);
    EXPECT_EQ(timer->CurrentSeconds(), 6);
}

TEST_F(BattleTimer, CountsUpWithoutWrappingAndFollowsAHost) {
    timer->SyncTimer(65);
    runFor(1.1f);
    EXPECT_EQ(textOf("Timer/Value"), "01 : 04");
    start(INT32_MAX - 1, 0, HUDLevelInfo::ETimeType::Timing);
    runFor(3);
    EXPECT_EQ(timer->CurrentSeconds(), INT32_MAX);
}

TEST_F(BattleTimer, MovesIntoThePanelOfTheRuneMine) {
    scene->type = Game::BattleType::Mine;
    timer->ARAM_SetScoreLeft(7);
    timer->PushARAMTempPrefabs(HUDLevelInfo::MinePrefabsName);
    start(65);
    runFor(1.1f);
    EXPECT_EQ(textOf("TimePos"), "01:04");
    EXPECT_EQ(textOf("leftScoreLabel"), "0");
    EXPECT_FALSE(isShown("Timer"));

    timer->ARAM_SetScoreRight(120);
    timer->ARAM_SetBar(0.25f);
    timer->ARAM_SetRuneFullInfo(CampType::EnemyCamp);
    EXPECT_EQ(shownObject("arrow")->localPosition().x, -75);
    screenshot("HUD-Mine");
}

TEST_F(MessageBars, ShowMissionsInTurnAndThenOnlyTheNewestMinorText) {
    bars->ShowMission("second", 0);
    bars->ShowMission("first", 1, HUDMissionInfo::Mission, true);
    bars->ShowMission("stale", 1, HUDMissionInfo::Minor, false, true);
    bars->ShowMission("minor", 1, HUDMissionInfo::Minor, false, true);
    bars->ShowMission(" ", 1);
    EXPECT_THAT(watch(*bars->MissionMsg, 9), ElementsAre("first", "second", "minor"));

    bars->ShowMission("dropped", 1);
    bars->ShowMission("Defeat the rest of the Gloam", 9999, HUDMissionInfo::Mission, false, true, true);
    bars->ShowMission("Iron Sword", 9, HUDMissionInfo::Message, false, false, false, 3);
    runFor(4.9f);
    screenshot("HUD-Messages");
    runFor(1.3f);
    EXPECT_FALSE(bars->DropMsg->IsShowing());
    EXPECT_THAT(watch(*bars->MissionMsg, 8), ElementsAre("Defeat the rest of the Gloam"));
}

TEST_F(MessageBars, RepeatTheGoblinsNoticeButNoMissionThatWaitsBesideIt) {
    const std::string goblin = Translations::text("UI20337");
    bars->ShowMission("before", 1);
    bars->SetGoblinMission(true);
    bars->ShowMission("after", 1);
    EXPECT_THAT(watch(*bars->MissionMsg, 10), ElementsAre("before", goblin, goblin));
    bars->SetGoblinMission(false);
    runFor(3.5f);
    EXPECT_THAT(watch(*bars->MissionMsg, 10), ElementsAre("after"));
}

TEST_F(MessageBars, GoOnAfterAnotherSlotHasCutIn) {
    bars->ShowMission("first", 5);
    bars->ShowMission("second", 1);
    runFor(1);
    bars->ShowMission2("3", 1);
    EXPECT_EQ(bars->MissionMsg->Background->width(), 731);
    EXPECT_THAT(watch(*bars->MissionMsg, 5), ElementsAre("second"));
    EXPECT_FALSE(isShown("Label3"));

    Option::Instance()->autoRepeating.Set(true);
    frame();
    Option::Instance()->autoRepeating.Set(false);
    frame();
    EXPECT_EQ(textOf("Label3"), Translations::text("UI20128"));
}

TEST_F(HUDBanners, ARoundIsAnnouncedAnewEachTime) {
    const auto banner = place<HUDGuildCopies>("UILocal/Prefabs/HUD_GuildCopies");
    banner->ShowRound(0);
    EXPECT_TRUE(GameSoundManager::Instance()->IsPlaySoundVoice("Voice_Count_Round01"));
    runFor(1.2f);
    screenshot("HUD-Round");
    banner->ShowRound(10);
    EXPECT_EQ(textOf("roundLabel"), "Round 11");
    EXPECT_EQ(banner->roundLabel->alpha(), 0);
    runFor(1.9f);
    EXPECT_TRUE(isShown("roundLabel"));
    runFor(0.3f);
    EXPECT_FALSE(isShown("roundLabel"));
}

TEST_F(HUDBanners, TheBlackBarsSlideDuringAPauseAndCallEverybodyBackOnce) {
    const auto bars = place<HUDMovieScreen>("UILocal/Prefabs/HUDMovieScreen");
    PauseController::Instance()->SetUIPause(true);
    std::string ended;
    bars->Show({nullptr, [&] { ended += "in "; }});
    frames(30);
    EXPECT_NEAR(bars->top->screenRect().min().y, 640 - 60, 1);
    EXPECT_NEAR(bars->bottom->screenRect().max().y, 60, 1);
    bars->Hide({nullptr, [&] { ended += "out"; }});
    frames(90);
    EXPECT_EQ(ended, "in out");
    EXPECT_NEAR(bars->top->screenRect().min().y, 640, 0.01);
}
