#include "engine/assets/Preferences.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightEffect.h"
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
#include "game/data/CommonData.h"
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

TEST_F(BattleRounds, ARoomIsAlsoDoneWhenTheGoblinIsItsLastAndLeavesByItself) {
    enter();
    const auto entry = make<Game::EnemyInfo>();
    entry->m_MonsterID = battle().IntoGoblinID(), entry->m_AI = battle().IntoGoblinAI();
    entry->m_Boss = BossKind::Goblin, entry->m_Camp = CampType::EnemyCamp;
    entry->m_MonsterInfo = TheTables().GetMonsterInfo(entry->m_MonsterID);
    CharMaker::StockMonsters(*entry->m_MonsterInfo, 1);
    Ref<NPCController> goblin;
    const auto fellTheOthers = [&goblin] {
        for (const Ref<CharController>& monster : battle().MonstersStillAlive())
            if (monster != goblin) strike(*monster, 100'000'000);
        return battle().IsRoundEnd();
    };
    const auto isReminded = [] {
        const HUDMessageBar& bar = *battle().FightState->m_pHUDMession->MissionMsg;
        return bar.IsShowing() && bar.Label->text() == "Finish off the rest";
    };
    for (const bool isFinalRoom : {false, true}) {
        goblin = battle().CreateEnemy(entry, false, 1);
        await("The rounds' end", fellTheOthers, 60);
        CharacterAttribute& hero = *battle().MainPC()->CharAttr();
        hero.SetMP(0);
        await("The reminder", isReminded, 10);
        EXPECT_EQ(hero.MP(), 0);
        EXPECT_EQ(battle().manager->eResult(), FightingBehavior::Manager::EResult::None);
        goblin->PopOut();
        await("Its exit", [&goblin] { return goblin->isPooled; });
        frame();
        EXPECT_GT(hero.MP(), 0);
        if (isFinalRoom) break;
        EXPECT_TRUE(runUntil([&] { return !isReminded(); }, 2.5f));
        await("The doors", [] { return battle().CurrentRoom()->doorOpenEnd; });
        battle().ChangeRoom("10010203", "door1");
        await("The last room",
              [] { return battle().IsFinalRoom() && battle().State() == ZephMainController::GameState::FIGHTING; });
    }
    EXPECT_EQ(battle().manager->eResult(), FightingBehavior::Manager::EResult::Win);
}

TEST_F(BattleRounds, AGuildsRoundAlsoEndsWhenAMinionIsItsLastAndFades) {
    enter(500101);
    const std::int64_t round = battle().Round;
    await("A monster", [] { return battle().CurrentMonsterCount() > 0; });
    Game::EnemyInfo& row = *battle().FightState->m_pRoundInfo->enemyInfos.front();
    const Ref<NPCController> minion =
        battle().CreateMinion(make<Game::EnemyInfo>(row), false, 1, battle().Monsters().front());
    ZephMainController::PutOnTheGround(*minion, battle().MainPC()->Position());
    const auto fellTheOthers = [&minion] {
        for (const Ref<CharController>& monster : battle().MonstersStillAlive())
            if (monster != minion) strike(*monster, 100'000'000);
        return false;
    };
    EXPECT_FALSE(runUntil(fellTheOthers, 15));
    ASSERT_EQ(battle().Round, round);
    minion->FadeSelf();
    await("The round's end", [round] { return battle().Round == round + 1; }, 2);
}

TEST_F(BattleRounds, ItGoesOnWhileAHerosMinionsHaveTheBodiesOfItsMonsters) {
    enter();
    await("A monster", [] { return battle().CurrentMonsterCount() > 0; });
    EffectTable row(88053);
    row.Attr1 = static_cast<int>(battle().FightState->m_pRoundInfo->enemyInfos.front()->m_GroupID);
    row.Attr2 = 0; // they stay
    PCController& hero = *battle().MainPCCtrl();
    hero.Influence()->Summon(make<FightEffect>(row, &hero), nullptr, nullptr);
    await("The round's end", [] {
        for (const Ref<CharController>& monster : battle().MonstersStillAlive()) strike(*monster, 100'000'000);
        return battle().IsRoundEnd();
    });
}

TEST_F(BattleRounds, TheFallOfAHerosOwnMinionCountsForNothing) {
    enter();
    await("A monster", [] { return battle().CurrentMonsterCount() > 0; });
    Game::EnemyInfo& row = *battle().FightState->m_pRoundInfo->enemyInfos.front();
    const Ref<NPCController> minion = battle().CreateMinion(make<Game::EnemyInfo>(row), false, 1, battle().MainPC());
    strike(*minion, 100'000'000);
    EXPECT_TRUE(minion->IsDead());
    EXPECT_EQ(battle().FightState->KillCount, 0);
    EXPECT_EQ(battle().FightState->KillTarget, 0);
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
