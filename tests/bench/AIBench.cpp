/*
 * Measures what the AI of a crowd costs in a frame, and how long a room change takes. For the
 * crowd, the AI of each fighter is exchanged for a subclass that clocks its own thinking and adds
 * to sums in the fixture. These are cleared after a warm-up and then divided by the number of
 * frames.
 */
#include "game/battle/ai/heroes/AutoCharAI.h"
#include "game/battle/ai/monsters/NPCAI.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "tests/support/BattleTest.h"
#include "tests/support/Measure.h"

namespace {

struct ThinkingCosts {
    double milliseconds = 0;
    std::int64_t allocations = 0;
};

/// Thinks at its usual place in the frame, and adds up what that costs.
template<class Mind> struct Timed : Mind {
    // The allocations are counted inside the clocked call, so a single run of Think yields both
    // figures, and the fighter thinks once per update.
    void update() override {
        costs->milliseconds +=
            millisecondsOf([this] { costs->allocations += allocationsDuring([this] { this->Think(); }); }, 1);
    }

    // Points to the fixture's sums and must be set before the first update.
    ThinkingCosts* costs = nullptr;
};

// The old AI is destroyed at once, so that two never steer one fighter. The caller still has to
// call Init on the result, since its arguments differ from mind to mind.
template<class Mind> Mind& replaceMind(CharController& fighter, ThinkingCosts& costs) {
    fighter.AI->destroyNow();
    const Ref<Timed<Mind>> mind = fighter.object().add<Timed<Mind>>();
    mind->costs = &costs;
    fighter.AI = mind;
    return *mind;
}

class AIBench : public BattleTest {
protected:
    ThinkingCosts costs;
};

TEST_F(AIBench, ACrowdThinks) {
    constexpr int monsters = 25, heroes = 9, asAHero = -1, rounds = 600;
    enter();
    for (int i = 0; i < monsters + heroes; ++i) {
        // Rushers and archers in turn, and on the player's side those that fight as heroes do.
        const auto entry = make<Game::EnemyInfo>(1, i % 2);
        // Entries 0 to 24 stay monsters, 25 to 33 become the nine on the player's side.
        if (i >= monsters) entry->m_AI = asAHero, entry->m_Camp = CampType::PcCamp;
        entry->Init(0);
        CharMaker::StockMonsters(*entry->m_MonsterInfo, monsters + heroes);
        const Ref<NPCController> fighter = battle().CreateEnemy(entry, false, 1);
        if (i >= monsters) replaceMind<AutoCharAI>(*fighter, costs).Init();
        else replaceMind<NPCAI>(*fighter, costs).Init(entry->m_AI, false);
    }
    battle().invincible = true;
    runFor(30); // by then everybody has struck in every way, and its motions are bound

    costs = {};
    frames(rounds);
    // A crowd that had shrunk would make the figure look better than it is.
    ASSERT_GE(battle().CurrentMonsterCount(), monsters);
    // A sum of 0 would mean that no exchanged mind had been updated.
    ASSERT_GT(costs.milliseconds, 0);
    reportBudget("the AI of 25 monsters and 9 heroes, with the motions that it starts", costs.milliseconds / rounds,
                 0.5);
    reportBudget("the same", static_cast<double>(costs.allocations) / rounds, 0, "allocations");
}

TEST_F(AIBench, ARoomChange) {
    enter();
    battle().ChangeRoom("10010202", "door1");
    // Adds up only the frames until the room is Normal again; the call of ChangeRoom itself isn't
    // in the total.
    double total = 0;
    while (battle().Dungeon->State != Dungeon::RoomState::Normal) total += millisecondsOf([this] { frame(); }, 1);
    reportBudget("a room change, with reading its model", total, 250);
}

} // namespace
