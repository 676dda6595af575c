/*
 * Measures the movement and collision of 60 walkers among obstacles, and the taking of a single
 * monster from the pool. Both prepare everything beforehand, so that only the step itself is
 * clocked.
 */
#include "game/battle/characters/monster/NPCPool.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "tests/support/FieldTest.h"
#include "tests/support/Measure.h"

namespace {

using CharacterBench = FieldTest;

TEST_F(CharacterBench, SixtyWalkersAmongObstacles) {
    // The fixed seed gives the same obstacles, places and directions in each run, which keeps the
    // figures comparable.
    Random random(5);
    ground.scatter(20, random, 0.5f);
    // A place that collides is drawn again, so the loop counts the fighters that stand and not the
    // tries.
    while (dummies.size() < 60)
        if (const Vec3 place = ground.anyPoint(random); !ground.grid->CollisionCheck(place, 1)) foe(place);
    frame();

    int walked = 0;
    const auto step = [&] {
        for (const Ref<Dummy>& walker : dummies) {
            // New directions come at steps 0, 30, 60 and so on, 31 times in 901 runs. The step
            // whose allocations are counted is number 901, between two changes.
            if (walked % 30 == 0)
                walker->SetAI_DirectionVector(Quat::aroundAxis(Vec3::up, random.range(0.f, 360.f)) * Vec3::forward *
                                              0.08f);
            walker->UpdateMovement(false);
        }
        ++walked;
    };
    reportBudget("movement and collision of 60 fighters", millisecondsOf(step, 901), 0.6);
    reportBudget("their allocations in a frame", allocationsDuring(step), 0, "");
}

TEST_F(CharacterBench, ASpawnFromThePool) {
    const Ref<NPCPool> pool = SceneObject::create("Pool")->add<NPCPool>();
    const auto entry = make<Game::EnemyInfo>();
    entry->m_AI = 1;
    Game::MonsterInfo& imp = *(entry->m_MonsterInfo = make<Game::MonsterInfo>());
    imp.m_ModelName = "Gloam_Imp";
    imp.m_PoseID = 1001;
    imp.m_MinHP = imp.m_MaxHP = 100;
    // One copy for each of the 21 measured spawns, so that none has to be built while the clock
    // runs.
    CharMaker::StockMonsters(imp, 21);
    reportBudget("a spawn from the pool",
                 millisecondsOf([&] { ASSERT_TRUE(CharMaker::CreateMonster(entry, false, 0)); }, 21), 0.3);
}

} // namespace
