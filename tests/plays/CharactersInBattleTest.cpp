#include "engine/render/Camera.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/data/rows/RoundInfo.h"
#include "tests/support/BattleTest.h"

namespace {

/// The first round of a real battle, whose monsters only stand about.
class CharactersInBattle : public BattleTest {
protected:
    void SetUp() override {
        enter();
        await("A monster", [] { return !battle().Monsters().empty() && battle().FightState->AllEnemyPop(); });
        hero = battle().MainPCCtrl();
    }
    void frame(float seconds = frameSeconds, Drawing drawing = Drawing::skip) override {
        if (hero) battle().SetAIEnable(EICtrlType::Monster, false);
        BattleTest::frame(seconds, drawing);
    }

    Ref<PCController> hero;
};

TEST_F(CharactersInBattle, TheStickWalksTheHeroAsTheCameraSeesItThenRunsAndNeverLeavesTheRoom) {
    const Vec3 start = hero->Position(), away = battle().Camera3D()->object().forward();
    play("steer 0 1");
    runFor(0.25f);
    EXPECT_EQ(hero->CharAnimation()->PlayingAnimationID(), AnimationID::MOVE);
    EXPECT_LT(angleDegrees(hero->Position() - start, {away.x, 0, away.z}), 5);
    runFor(0.45f);
    EXPECT_EQ(hero->CharAnimation()->PlayingAnimationID(), AnimationID::MOVE2);

    for (const char* push : {"0 1", "1 0.3", "-0.4 -1", "-1 0", "1 1"}) {
        play(concat("steer ", push));
        runFor(6);
        ASSERT_EQ(hero->grid()->zone, battle().GridSystem()->CurrentZoneIndex()) << push;
    }
    play("steer 0 0");
    runFor(0.5f);
    EXPECT_EQ(hero->CharAnimation()->PlayingAnimationID(), AnimationID::WAIT);
}

TEST_F(CharactersInBattle, ABlowFillsTheGaugeAndAKillCountsOnce) {
    const Ref<CharController> monster = battle().Monsters().front();
    monster->PlaceAt(hero->Position() + hero->Face() * 1.2f);
    const int charge = hero->CharAttr()->UC();
    await("Its death", [&] { return hero->DoAttack(), monster->IsDead(); }, 10);
    EXPECT_GT(hero->CharAttr()->UC(), charge);
    const int kills = battle().FightState->KillCount;
    EXPECT_GE(kills, 1);
    hero->ResetToWait();
    strike(*monster, 100);
    EXPECT_EQ(battle().FightState->KillCount, kills);
    EXPECT_FALSE(monster->HUDObject());
}

TEST_F(CharactersInBattle, AHerosThirdSummonSendsTheFirstAway) {
    EffectTable row(88001);
    row.Attr1 = static_cast<int>(battle().FightState->m_pRoundInfo->enemyInfos.front()->m_GroupID);
    row.StackLimit = 2;
    const auto call = make<FightEffect>(row, hero);
    const auto minionsAfterCall = [&] {
        hero->Influence()->Summon(call, nullptr, nullptr);
        frames(3);
        return battle().iCtrlManager->PcMinion().size();
    };
    const int group = minionsAfterCall();
    ASSERT_GT(group, 0);
    for (const Ref<IController>& minion : battle().iCtrlManager->PcMinion()) {
        EXPECT_LT(distance(minion->Position(), hero->Position()), 5);
        EXPECT_EQ(minion->Camp(), CampType::PcCamp);
    }
    EXPECT_EQ(minionsAfterCall(), 2 * group);
    EXPECT_EQ(minionsAfterCall(), 2 * group);
}

TEST_F(CharactersInBattle, AGoblinLeavesAfterItsTimeAndCountsAsNoKill) {
    const auto entry = make<Game::EnemyInfo>();
    entry->m_MonsterID = battle().IntoGoblinID();
    entry->m_AI = battle().IntoGoblinAI();
    entry->m_Boss = BossKind::Goblin;
    entry->m_Camp = CampType::EnemyCamp;
    entry->m_MonsterInfo = TheTables().GetMonsterInfo(entry->m_MonsterID);
    CharMaker::StockMonsters(*entry->m_MonsterInfo, 1);
    const Ref<NPCController> goblin = battle().CreateEnemy(entry, false, 1);
    runFor(14.5f);
    strike(*goblin, 1);
    EXPECT_TRUE(battle().Dungeon->intoGoblinNow);
    await("Its exit", [&] { return goblin->isPooled; }, 6);
    EXPECT_FALSE(battle().Dungeon->intoGoblinNow || goblin->HUDObject());
    EXPECT_EQ(battle().FightState->KillCount, 0);
}

} // namespace
