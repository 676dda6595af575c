/*
 * Measures combat in two settings. In the first, 60 prepared dummies serve for a blow, for the
 * updates of skills and buffs and for projectiles. In the second, real monsters in a battle room
 * are struck, so that their reactions count as well. Warm-up frames and blows come first, because
 * the budgets for allocations are 0 and lists that still grow would break them.
 */
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/projectiles/ProjectileComponent.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "tests/support/Measure.h"
#include "tests/support/RoomContentsTest.h"
#include "tests/support/combat/SkirmishTest.h"

namespace {

/// Ten against fifty, too healthy to die, each with passives and timed buffs.
class CombatBench : public SkirmishTest {
protected:
    CombatBench() {
        for (int i = 0; i < 60; ++i) {
            // Rows of eight, 1.5 apart. Dummy 18 stands at (3, 0, 3), and as a multiple of 6 it is
            // one of the ten allies.
            const Vec3 place{i % 8 * 1.5f, 0, i / 8 * 1.5f};
            const Ref<Dummy> dummy = i % 6 == 0 ? ally(place) : foe(place);
            dummy->takesNotes = false;
            // The maximum is raised before the health, so that the new health doesn't exceed it.
            dummy->numbers().m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxHP, 10'000'000);
            dummy->SetHP(10'000'000);
            teach(dummy, {Sample::slash, Sample::pierce, Sample::poison});
            teach(dummy, {Sample::hasteWhenLow, Sample::healOnKill, Sample::block, Sample::cooldownCut}, 3);
            for (const int id : {Sample::moreAD, Sample::poison, Sample::regrowth, Sample::shield})
                dummy->engine().AddBuff_(effect(id, dummy));
        }
        frames(2);
    }
};

TEST_F(CombatBench, ABlowAmongSixty) {
    const Ref<BscFrameData> event = sweep();
    // Dummy 18 is an ally with others on all sides, and the skill is the first of those it was
    // taught.
    const auto blow = [&] { strike(dummies[18], dummies[18]->engine().m_Skills[0], event); };
    reportBudget("a blow among 60 fighters", millisecondsOf(blow), 0.1);
    EXPECT_EQ(allocationsDuring(blow), 0);
}

TEST_F(CombatBench, SkillsAndBuffsOfSixty) {
    const auto update = [&] {
        for (const Ref<Dummy>& dummy : dummies) dummy->UpdateComponents();
    };
    reportBudget("skills and buffs of 60 fighters", millisecondsOf(update), 0.4);
    // Seventy updates and not one, so that an allocation that comes only now and then is caught
    // too.
    EXPECT_EQ(allocationsDuring([&] {
                  for (int i = 0; i < 70; ++i) update();
              }),
              0);
}

TEST_F(CombatBench, FiftyProjectiles) {
    for (const Ref<Dummy>& dummy : dummies) strike(dummy, dummy->engine().m_Skills[0], sweep(20)); // sizes their lists
    // The cost of the same frame before the launch, which is subtracted below so that only the
    // projectiles remain.
    const double without = millisecondsOf([&] { frame(); });
    for (int i = 0; i < 50; ++i) {
        const Ref<BscFrameData> event = ball();
        // FP1 runs from 0 to 5 frames, so the 50 don't all act in step.
        event->FP1 = i % 6 * frameSeconds, event->FP2 = 0.1f, event->FP6 = 3;
        event->IP9 = i % 5 == 0 ? 2 : -1;
        // The index goes through 0, 6, 12 up to 54, the ten allies, and each launches five.
        launch(dummies[i % 10 * 6], event);
    }
    frames(30);
    reportBudget("50 projectiles with their effects, a fifth of them following",
                 millisecondsOf([&] { frame(); }) - without, 0.3);
    EXPECT_EQ(allocationsDuring([&] { frames(6); }), 0);
}

using CombatInBattleBench = RoomContentsTest;

// With all that a hit sets off: reactions, effects, sounds, bars and numbers.
TEST_F(CombatInBattleBench, AHerosBlowStrikesFiveOfSixtyMonsters) {
    const auto entry = make<Game::EnemyInfo>();
    entry->m_MonsterID = 1011001, entry->m_AI = 1, entry->m_Camp = CampType::EnemyCamp;
    entry->m_MonsterInfo = TheTables().GetMonsterInfo(entry->m_MonsterID);
    List<Ref<NPCController>> monsters;
    for (int i = 0; i < 60; ++i) {
        CharMaker::StockMonsters(*entry->m_MonsterInfo, 1);
        monsters.add(battle().CreateEnemy(entry, false, 1));
    }
    // The AI is switched off before each frame and not just once, so that monsters whose AI comes
    // on in the meantime stay passive.
    for (int i = 0; i < 120; ++i) battle().DisableAllAI(), frame();

    const auto skill = make<FightSkill>(SkillTable{1, {Sample::slash}}, hero(), 1, 0);
    const auto event = make<BscFrameData>();
    event->IP1 = 10, event->IP2 = 1, event->IP5 = 100, event->FP5 = 2;
    event->SP1 = "hit_slash", event->SP3 = "impact_slash";
    const auto blow = [&] {
        hero()->Influence()->OnEventAttackPoint2_(*event, skill, &hero()->object(), nullptr, *hero()->CharAttr());
    };
    List<double> times;
    std::int64_t allocations = 0;
    for (int round = 0; round < 21; ++round) {
        // Health and places are restored before each blow, as the last one hurt and may have moved
        // them.
        for (int i = 0; i < monsters.size(); ++i) {
            monsters[i]->CharAttr()->m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxHP, 1'000'000);
            monsters[i]->SetHP(1'000'000);
            // The first five stand 1.5 away, 72 degrees apart, the other 55 in a ring at 5. Each
            // further five are turned by 6 degrees, so no two share a place: monster 7 stands at 7
            // * 72 + 6 = 510, which is 150 degrees.
            monsters[i]->PlaceAt(middle +
                                 Quat::aroundAxis(Vec3::up, i * 72.f + i / 5 * 6) * Vec3{0, 0, i < 5 ? 1.5f : 5});
        }
        // The time of every round is kept, but the allocations are overwritten, so the report
        // shows those of the last round, when pools and lists have grown.
        times.add(millisecondsOf([&] { allocations = allocationsDuring(blow); }, 1));
        // Monster 4 is the last of the near five; unless it lost health, the blow missed and the
        // time means nothing.
        ASSERT_LT(monsters[4]->CharAttr()->HP(), 1'000'000);
        // Lets the reactions run on before the next round, so that they don't mix with its blow.
        for (int i = 0; i < 40; ++i) battle().DisableAllAI(), frame();
    }
    std::ranges::sort(times);
    // The middle one of 21 sorted times, at index 10, which a few slow rounds can't shift much.
    reportBudget("a hero's blow on 5 of 60 real monsters", times[times.size() / 2], 0.1);
    reportBudget("allocations for their reactions and sounds", static_cast<double>(allocations), 0, "");
}

} // namespace
