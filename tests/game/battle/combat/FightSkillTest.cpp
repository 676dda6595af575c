/*
 * Checks how a skill is built from effect ids, how its cooldown and counters run, and how a
 * fighter's engine keeps its skills. The first test drives the counters alone, while the others
 * teach skills to one ally or call InitSkill on its engine. InitSkill fills the skill list, the
 * levels and the skills of projectiles, and calling it again stands for a new life. Later lookups
 * go by position in that list, so empty places matter.
 */
#include "game/battle/characters/factory/CharCreateData.h"
#include "game/data/rows/EnemyInfo.h"
#include "tests/support/CombatTest.h"

namespace {

class FightSkillTest : public CombatTest {
protected:
    const Ref<Dummy> owner = ally();
};

// Each event is recorded twice, then the condition is asked and paid until it no longer passes.
// Sums must exceed the value: hits of 8 against 3 pass at 8 and 5, and the 2 left over stay
// counted. Attack starts need just to reach it, so two starts against 1 fire twice.
TEST(EffectCountersTest, AConditionFiresOnceForEachValueCountedAndKeepsTheRest) {
    using enum CombatRecordType;
    using K = ConditionKinds;
    // For AttackStart the amount is the index of the skill, and index 4 doesn't count as an
    // attack. With value 0 a payment takes the whole sum, so the condition fires once. The last
    // row fires twice because the sum stops at INT32_MAX; a full sum of about 4.29 thousand
    // million would fire four times.
    const struct {
        CombatRecordType event;
        int amount, kind, value, firings;
    } cases[] = {{SkillDamage, 1250, K::SumDamage, 1000, 2},
                 {SkillDamage, 1250, K::SumNormalDamage, 0, 0},
                 {NormalDamage, 3, K::SumNormalDamage, 6, 0},
                 {NormalDamage, 9, K::SumDamage, 0, 1},
                 {SkillDamage, 5, K::SumSkillDamage, 3, 3},
                 {NormalKill, 2, K::SumNormalKills, 1, 3},
                 {SkillKill, 2, K::SumSkillKills, 3, 1},
                 {SkillKill, 1, K::SumKills, 0, 1},
                 {NormalHit, 4, K::SumNormalHits, 3, 2},
                 {SkillHit, 4, K::SumSkillHits, 4, 1},
                 {NormalHit, 4, K::SumHits, 7, 1},
                 {Hurt, 50, K::SumHurts, 1, 1},
                 {Hurt, 300, K::LastHurtPercent, 30, 0},
                 {Hurt, 301, K::LastHurtPercent, 30, 1},
                 {Hurt, 301, K::LastHurt, 100, 1},
                 {Hurt, 301, K::SumHurtPercent, 20, 3},
                 {Hurt, 301, K::SumHurtDamage, 301, 1},
                 {AttackStart, 0, K::Skill1Starts, 1, 2},
                 {AttackStart, 1, K::Skill2Starts, 2, 1},
                 {AttackStart, 2, K::Skill3Starts, 3, 0},
                 {AttackStart, 3, K::AttackStarts, 2, 1},
                 {AttackStart, 4, K::AttackStarts, 1, 0},
                 {Hurt, 1, K::WasHurt, 0, 1},
                 {Die, 0, K::Died, 0, 1},
                 {PCIn, 0, K::CameIn, 0, 1},
                 {Critical, 0, K::DealtCritical, 0, 1},
                 {MeleeHurt, 0, K::WasMeleeHurt, 0, 1},
                 {MeleeHurt, 0, K::WasRangedHurt, 0, 0},
                 {Hurt, INT32_MAX, K::SumHurtDamage, 1'000'000'000, 2}};
    for (const auto& each : cases) {
        EffectCounters counts;
        for (int i = 0; i < 2; ++i) counts.Record(each.event, each.amount);
        int firings = 0;
        // The bound of 9 ends the loop even if a payment fails to use up its condition. The
        // argument 1000 is the base for percentages: 30 % is 300, so a hurt of 300 doesn't pass
        // and 301 does.
        for (; firings < 9 && counts.Passes(each.kind, each.value, 1000); ++firings)
            counts.Pay(each.kind, each.value, 1000);
        EXPECT_EQ(firings, each.firings) << "case " << &each - cases;
    }
}

TEST_F(FightSkillTest, SortsItsEffectsAndTakesItsCostsFromTheFirst) {
    const Ref<FightSkill> skill = teach(owner, {Sample::slash, 0, 4242, Sample::pierce, Sample::stun, Sample::hundred});
    // Six ids give 1 + 2 + 1 effects: 0 and 4242 are left out without disturbing the rest.
    EXPECT_EQ(std::tuple(skill->m_DamageInfo.size(), skill->m_DEffects.size(), skill->m_FEffects.size()),
              std::tuple(1, 2, 1));
    EXPECT_EQ(std::tuple(skill->MPCost(), skill->CoolDown(), skill->Power()), std::tuple(20, 10, 200));
    // The costs come from the first place, not from the first effect that exists. With 0 in front
    // there is no cooldown, although slash follows with its 10.
    EXPECT_EQ(teach(owner, {0, Sample::slash}, 1)->CoolDown(), 0);

    // The same effect is added twice on purpose: the list grows from one to two, not to three.
    owner->engine().AddEffect(0, effect(Sample::poison, owner), *owner);
    owner->engine().AddEffect(0, effect(Sample::poison, owner), *owner);
    owner->engine().Record(CombatRecordType::SkillHit, 3);
    EXPECT_EQ(skill->m_FEffects.size(), 2);
    EXPECT_EQ(skill->CostEffect->sumHit, 3);
    // Reset takes back what was added during the battle and clears the counts, while the skill
    // itself stays.
    owner->engine().Reset();
    EXPECT_FALSE(skill->ContainsEffectID(Sample::poison));
    EXPECT_EQ(skill->CostEffect->sumHit, 0);
}

TEST_F(FightSkillTest, ACooldownRunsOnTheBattleClockEvenFromZero) {
    const Ref<FightSkill> skill = teach(owner, {Sample::slash});
    // Before the first use there is no cooldown to lengthen, so a negative cut must not start one.
    skill->CutLastCoolDownTime(-1);
    EXPECT_FALSE(skill->IsCoolDowning());
    skill->AppointingCoolDownTime();
    Clocks::battle.advance(6);
    EXPECT_EQ(skill->CurrentCoolDownLeft(), 4);
    // The scale works on what is left as well: 4 of the 10 remain, and half of that is 2.
    skill->SetCoolDownScale(0.5f);
    EXPECT_EQ(skill->CurrentCoolDownLeft(), 2);
    // A negative cut moves the start of the cooldown later, even ahead of the clock. That is why
    // the time past can be -1 below.
    skill->CutLastCoolDownTime(-3);
    EXPECT_TRUE(skill->IsCoolDowning());
    Clocks::battle.advance(1);
    EXPECT_EQ(skill->CurrentCoolDownTimePast(), -1);
}

TEST_F(FightSkillTest, EverySkillHasItsIndexAndItsMotions) {
    Influence& engine = owner->engine();
    // Unknown ids and zeros keep an empty place in the first four, so that index and button
    // position still agree. Five built-in skills follow, then those of the suits, where a 0 takes
    // no place. The rate 2.9 is cut to level 2.
    engine.InitSkill({.skillIDs = {11, 4242, 0, 12}, .suitIDs = {0, 7001101}, .AttrRate = 2.9f});
    List<int> ids;
    for (const Ref<FightSkill>& skill : engine.m_Skills) ids.add(skill ? skill->Skill.ID : 0);
    EXPECT_THAT(ids, ElementsAre(11, 0, 0, 12, 6, 7, 8, 9, 10, 7001101));
    EXPECT_THAT(logged, testing::Contains(HasSubstr("Skill does not existed ID: 4242")));
    EXPECT_THAT(engine.oSkillLevel, ElementsAre(2, 2, 2, 2));

    using enum AnimationID;
    for (const auto& [motion, index] :
         {std::pair{SKILL_04, 3}, {ATTACK_10, 4}, {DEAD_REVIVE, 5}, {SECOND_DODGE, 6}, {MOVE2, 7}, {WAIT, 8}})
        EXPECT_EQ(engine.GetFightSkill(motion), engine.m_Skills[index]);
    // SKILL_03 leads to the empty place at index 2, and the other motions have no skill. Both
    // cases must answer with null.
    for (const AnimationID motion : {SKILL_03, DODGE_ATTACK, HIT_MOVE, COUNT})
        EXPECT_FALSE(engine.GetFightSkill(motion));
}

TEST_F(FightSkillTest, ProjectilesGetTheirSkillsAtTheLevelOfThisLife) {
    owner->CharAnimation()->Init(1003, owner);
    // The second round needs the map to be rebuilt: skills kept from the first would still have
    // level 3. Those with a skill index other than 0 stay at level 1.
    for (const int level : {3, 5}) {
        owner->engine().InitSkill({.skillIDs = {2100301, 0, 0, 0}, .AttrRate = static_cast<float>(level)});
        // Without this the loop below would pass on an empty map.
        EXPECT_FALSE(owner->engine().flyItemSkillMap.empty());
        for (const auto& [id, skill] : owner->engine().flyItemSkillMap)
            EXPECT_EQ(skill->level, skill->skillIndex == 0 ? level : 1) << id;
    }
}

TEST_F(FightSkillTest, AnEffectMayDependOnAnotherSkillsLevel) {
    setTable(
        data.mPassiveSkillEffectTable,
        R"(SkillID,EffectID,BelongSkillLevelLimit,DependenceSkillID,DependenceSkillLevelLimit,UseDependenceSkillLevel
                1,      1,       2,                    1,                4,                        "yes"
                1,      1,       4,                    1,                0,                        ""
                1,      2,       0,                    2,                0,                        ""
                1,      3,       0,                    1,                5,                        "")");
    owner->engine().InitSkill({.skillIDs = {11, 0, 0, 0}, .AttrRate = 4});
    // The level is a copy that CheckSkillLimit may overwrite, and it is read after the call. A 0
    // stands for an effect that is held back.
    const auto builtAt = [this](int effectID, int level) {
        return owner->engine().CheckSkillLimit(1, level, effectID) ? 0 : level;
    };
    // Effect 1 is held back at level 1. At level 2 its first row is met and lends it the other
    // skill's level, 4. Effect 2 needs a skill the owner lacks, and effect 3 needs level 5 where
    // it has 4. Effect 4 has no row, so it keeps its 9.
    EXPECT_THAT((List<int>{builtAt(1, 1), builtAt(1, 2), builtAt(2, 9), builtAt(3, 9), builtAt(4, 9)}),
                ElementsAre(0, 4, 0, 0, 9));
}

TEST_F(FightSkillTest, FollowUpsThatNameEachOtherOrNothingAreReported) {
    setTable(data.mEffectTable, R"(EffectID,SkillType,Attr1,ValueID
                                   1,       109,      2,    61
                                   2,       109,      1,    61
                                   3,       109,      4,    5)");
    const Ref<FightEffect> first = effect(1, owner);
    // Effects 1 and 2 name each other. The chain runs 1, 2, 1 and is then cut, since building it
    // further would not end.
    EXPECT_FALSE(first->pPreCreateEffect->pPreCreateEffect->pPreCreateEffect);
    EXPECT_FALSE(effect(3, owner)->pPreCreateEffect);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("its own follow-ups"), HasSubstr("EffectValueID: 5 is not exist."),
                                          HasSubstr("4 is not exist")));
}

} // namespace
