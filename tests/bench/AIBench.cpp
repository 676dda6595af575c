#include "game/battle/ai/heroes/AutoCharAI.h"
#include "game/battle/ai/monsters/NPCAI.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Measure.h"

using AIBench = BattleTest;

TEST_F(AIBench, ACrowdThinks) {
    constexpr int monsters = 25, heroes = 9, asAHero = -1, rounds = 600;
    enter();
    List<Ref<NPCController>> crowd;
    for (int i = 0; i < monsters + heroes; ++i) {
        // Rushers and archers in turn, and on the player's side those that fight as heroes do.
        const auto entry = make<Game::EnemyInfo>(1, i % 2);
        if (i >= monsters) entry->m_AI = asAHero, entry->m_Camp = CampType::PcCamp;
        entry->Init(0);
        CharMaker::StockMonsters(*entry->m_MonsterInfo, monsters + heroes);
        crowd.add(battle().CreateEnemy(entry, false, 1));
    }
    battle().invincible = true;
    runFor(4);

    const auto think = [&crowd] {
        for (const Ref<NPCController>& fighter : crowd) {
            if (const auto mind = fighter->AI.as<NPCAI>()) mind->Think();
            else fighter->AI.as<AutoCharAI>()->Think();
        }
    };
    double total = 0;
    std::int64_t allocations = 0;
    for (int i = 0; i < rounds; ++i, frame())
        total += millisecondsOf([&] { allocations += allocationsDuring(think); }, 1);
    ASSERT_GE(battle().CurrentMonsterCount(), monsters);
    reportBudget("the AI of 25 monsters and 9 heroes, with the motions that it starts", total / rounds, 0.5);
    reportBudget("the same", static_cast<double>(allocations) / rounds, 0, "allocations");
}

TEST_F(AIBench, ARoomChange) {
    enter();
    battle().ChangeRoom("10010202", "door1");
    double total = 0;
    while (battle().Dungeon->State != Dungeon::RoomState::Normal) total += millisecondsOf([this] { frame(); }, 1);
    reportBudget("a room change, with reading its model", total, 250);
}
