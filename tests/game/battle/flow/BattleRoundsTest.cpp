#include "engine/assets/Preferences.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/hud/panels/HUDMessageBar.h"
#include "game/battle/hud/panels/HUDMissionInfo.h"
#include "game/battle/session/PauseController.h"
#include "game/battle/session/checkpoint/PlayerPrefController.h"
#include "game/battle/session/rules/Manager.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/data/rows/RoundInfo.h"
#include "tests/support/BattleTest.h"

namespace {

class BattleRounds : public BattleTest {
protected:
    static constexpr std::int64_t firstRound = 10010201;
};

TEST_F(BattleRounds, AHoldOutEndsAfterItsOwnSecondsAndNotDuringAPause) {
    constexpr int holdOut = 2, limitSeconds = 4;
    load();
    Game::RoundInfo& round = *battle().Dungeon->GetRoundInfo(firstRound);
    round.m_MissionParams[0] = holdOut;
    round.m_LimitedTime = limitSeconds;
    begin();
    await("A monster", [] { return battle().CurrentMonsterCount() > 0; });

    PauseController::Instance()->SetUIPause(true);
    runFor(limitSeconds);
    PauseController::Instance()->SetUIPause(false);
    runFor(limitSeconds - 1);
    EXPECT_EQ(battle().Round, firstRound);
    await("The round's end", [] { return battle().Round == firstRound + 1; }, 3);
    EXPECT_EQ(battle().manager->eResult(), FightingBehavior::Manager::EResult::None);
}

TEST_F(BattleRounds, EachKillIsCountedOnTheScreenAtOnce) {
    load();
    begin();
    const Ref<Label> line = battle().GameUI->m_ctrl->HUD_Bottom->MissionMsg->Label;
    await("The mission", [&line] { return line->text() == "Defeat every enemy"; });
    await("The first monsters", [] { return battle().MonstersStillAlive().size() > 2; });

    for (const char* text : {"Defeated: 1", "Defeated: 2", "Defeated: 3"}) {
        strike(*battle().MonstersStillAlive().front(), 100'000'000);
        runFor(0.2f);
        EXPECT_EQ(line->text(), text);
    }
}

TEST_F(BattleRounds, AMonsterWithoutAModelIsNamedAndTheOthersDecideTheRound) {
    load();
    Game::RoundInfo& round = *battle().Dungeon->GetRoundInfo(firstRound);
    Game::EnemyInfo& imps = *round.enemyInfos.front();
    const auto unseen = make<Game::EnemyInfo>(imps);
    unseen->m_Num = 1;
    unseen->m_MonsterInfo = make<Game::MonsterInfo>(*imps.m_MonsterInfo);
    unseen->m_MonsterInfo->m_ModelName = "Nobody";
    --imps.m_Num;
    round.enemyInfos.add(unseen);
    begin();
    await("The next round", [] {
        for (const Ref<CharController>& monster : List(battle().MonstersStillAlive())) strike(*monster, 100'000'000);
        return battle().Round == firstRound + 1;
    });
    EXPECT_EQ(battle().FightState->KillCount, imps.m_Num);
    EXPECT_THAT(takeErrors(), testing::ElementsAre(testing::HasSubstr("can't be made and is left out")));
}

TEST_F(BattleRounds, AStoredRoundCountsOnlyWhenItIsTheRooms) {
    load();
    const std::pair<std::int64_t, std::int64_t> storedAndTaken[] = {
        {firstRound + 1, firstRound + 1}, {firstRound + 2, firstRound}, {5, firstRound}};
    for (const auto& [stored, taken] : storedAndTaken) {
        battle().SaveController()->LoadedRoundID = concat(stored);
        EXPECT_EQ(battle().StartRound(), taken) << stored;
    }
}

TEST_F(BattleRounds, APauseKeepsTheRoundOfAResumedBattleButNeverAFallenTeam) {
    load();
    battle().SaveController()->LoadedRoundID = concat(firstRound);
    begin();
    battle().SaveController()->OnApplicationQuitSave();
    EXPECT_EQ(Preferences::text("RID"), concat(firstRound));

    const std::string leader = Preferences::text("Cr_Idx0");
    wipeOutTheTeam();
    battle().SaveController()->OnApplicationQuitSave();
    EXPECT_EQ(Preferences::text("Cr_Idx0"), leader);
}

} // namespace
