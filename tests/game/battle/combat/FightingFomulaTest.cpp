/*
 * Checks the damage formulas on two bare attribute sets, and the reaction of a struck target on
 * two dummies from the scene. A blow passes through penetration, armour, pose rate, critical
 * factor and a random factor, and the tests set one or two of these apart at a time. The random
 * factor is foretold from a copy of the shared generator, so the forecast holds until something
 * draws from the original. Further tests cover amounts taken from attributes, the decoding of
 * effect types, and knockback.
 */
#include "game/battle/combat/formulas/FightingFomula.h"

#include "tests/support/CombatTest.h"

namespace {

class FightingFomulaTest : public CombatTest {
protected:
    using Int = Game::CharIntAttrType;
    using Float = Game::CharFloatAttrType;
    using F = FightingFomula;

    /// The random factor that the next blow will draw.
    static float nextLuck() { return Random(Random::shared()).range(0.9f, 1.05f); }

    // Both start without attributes, so what a test doesn't set adds nothing to its results.
    CharacterAttribute attacker, defender;
};

TEST_F(FightingFomulaTest, ABlowTakesItsStepsInOrder) {
    attacker.m_oriIntAttr.SetValue(Int::ARP, 50);
    attacker.m_oriIntAttr.SetValue(Int::CRIADDamage, 700);
    defender.m_oriIntAttr.SetValue(Int::CRIADDamageResist, 200);
    defender.m_oriIntAttr.SetValue(Int::CRIAPDamageResist, 600);
    defender.m_oriFloatAttr.SetValue(Float::AR, 650);
    defender.m_oriFloatAttr.SetValue(Float::MR, 200);
    // What armour lets through is 200 / (200 + armour). For the first row, 650 less the attacker's
    // 50 is 600, and 1000 x 200 / 800 = 250. In the third, 400 of penetration leaves 200, so 500
    // gets through and a pose rate of 80 makes it 400.
    const struct {
        bool magic, critical;
        int poseRate;
        DamageInfo penetration;
        float damage;
    } cases[] = {{false, false, 100, {}, 250},         {false, true, 100, {}, 500}, {false, false, 80, {400, 0}, 400},
                 {false, false, 100, {9000, 0}, 1000}, {true, false, 100, {}, 500}, {true, true, 100, {}, 500},
                 {true, false, 100, {9000, 150}, 800}, {true, false, -50, {}, 0}};
    // Penetration beyond the armour counts as none left, so 9000 gives the full 1000 and no more.
    // Magic uses the second number: 200 - 150 leaves 50, hence 800. A magic critical stays at 500,
    // since the resistance outweighs the bonus and a critical must not hurt less than a plain
    // blow.
    for (const auto& each : cases) {
        // Drawn from a copy, so the shared generator still has the same number ready for the call
        // below. It must be taken afresh before each blow.
        const float luck = nextLuck();
        const auto compute = each.magic ? F::ComputeAPDamage : F::ComputeADDamage;
        EXPECT_FLOAT_EQ(compute(attacker, defender, each.poseRate, each.critical, 1000, each.penetration),
                        each.damage * luck)
            << &each - cases;
    }

    const float luck = nextLuck();
    attacker.AtkRate = 120;
    defender.DefRate = 50;
    defender.m_bonusIntAttr.SetValue(Int::DamageRate, 50);
    // 1000 x 1.2 for the attacker, x 0.5 for the defence and x 1.5 for the bonus makes 900. Armour
    // and luck play no part.
    EXPECT_FLOAT_EQ(F::ComputeFixDamage(attacker, defender, 1000), 900);
    defender.ResistDamageRate = 0.3f;
    defender.SetValue(CharacterAttribute::BaseData::Boss, 2);
    defender.SetValue(CharacterAttribute::BaseData::Resist, 1);
    // The resistance takes 30 % off the 900. The magic blow after it goes through the same rates
    // and then meets 200 of magic armour, which halves 630 to 315.
    EXPECT_FLOAT_EQ(F::ComputeFixDamage(attacker, defender, 1000), 630);
    EXPECT_FLOAT_EQ(F::ComputeAPDamage(attacker, defender, 100, false, 1000, {}), 315 * luck)
        << "fixed damage draws nothing";
}

TEST_F(FightingFomulaTest, AnEffectsAmountComesFromTheAttributeOfItsNumber) {
    for (const auto& [attribute, value] : {std::pair{Int::STR, 16},
                                           {Int::INT, 32},
                                           {Int::AGI, 8},
                                           {Int::VIT, 48},
                                           {Int::AD, 89},
                                           {Int::AP, 179},
                                           {Int::MaxHP, 432},
                                           {Int::MaxMP, 80},
                                           {Int::HP_RECOVER, 6},
                                           {Int::MP_RECOVER, 10},
                                           {Int::MaxUC, 9999},
                                           {Int::CRIADDamage, 300},
                                           {Int::CRIAPDamage, 400}})
        attacker.m_oriIntAttr.SetValue(attribute, value);
    // The gauges are set after their maximum, or they would be clamped to a lower one. The
    // attributes above bring MaxHP to 1000, so 400 is 40 %, and 20 of 80 mana is 25 %.
    attacker.SetHP(400);
    attacker.SetMP(20);
    defender.m_oriIntAttr.SetValue(Int::MaxHP, 5000);
    defender.m_oriIntAttr.SetValue(Int::MaxMP, 10);
    defender.SetMP(5);

    List<int> amounts;
    // The first entry belongs to -1 and the last to 21, both outside the known numbers and
    // therefore 0. Most numbers take 150 % of an attribute: 16 STR gives 24. Number 4 is the plain
    // 150, and 12 and 13 scale it by the attacker's gauges: 150 x 40 % = 60, and 150 x 25 % =
    // 37.5, cut to 37.
    for (int number = -1; number <= 21; ++number) amounts.add(F::Compute101TypeValue(number, 150, attacker, &defender));
    EXPECT_THAT(amounts, ElementsAre(0, 24, 48, 12, 72, 150, 150, 300, 1500, 120, 9, 15, 14998, 60, 37, 7500, 75, 55,
                                     19, 9, 450, 600, 0));
    // These two read the target, so without one they must give 0 instead of following a null
    // pointer.
    EXPECT_EQ(F::Compute101TypeValue(14, 150, attacker) + F::Compute101TypeValue(15, 150, attacker), 0);
    // AD is 100 here. The product 100 x 0.29 falls just short of 29 in double precision and would
    // be cut to 28, so the type of the calculation is part of the rule.
    EXPECT_EQ(F::Compute101TypeValue(5, 29, attacker), 29) << "in double precision it would be 28";
    // 2^30 x 50 overflows 32 bits before the division by 100, and 900 % overflows even after it.
    // The first must come out exact, the second must stop at the limit.
    defender.m_oriIntAttr.SetValue(Int::MaxHP, 1 << 30);
    EXPECT_EQ(F::Compute101TypeValue(7, 50, defender), 1 << 29);
    EXPECT_EQ(F::Compute101TypeValue(7, 900, defender), INT32_MAX);
}

TEST_F(FightingFomulaTest, TheEffectTypeNamesTheKindOfDamageAndOfAttack) {
    // The hundreds choose the kind of damage and the remainder is the attack type: 250 is fixed
    // damage with type 50. Hundreds of 3 put the amount of 70 into resist, and 4 does nothing. The
    // remainder keeps its sign, so -150 gives -50 and no damage.
    const struct {
        int effectType, attackType;
        bool normal, magic, fixed;
        int resist;
    } cases[] = {{1, 1, true, false, false, 0},     {102, 2, false, true, false, 0},
                 {250, 50, false, false, true, 0},  {399, 99, false, false, false, 70},
                 {450, 50, false, false, false, 0}, {-150, -50, false, false, false, 0}};
    for (const auto& each : cases) {
        DamageData d;
        F::Compute101TypeDamage(attacker, defender, 100, false, 70, each.effectType, d, {});
        EXPECT_EQ(std::tuple(static_cast<int>(d.EAttackType), d.normalDamage > 0, d.magicDamage > 0, d.fixedDamage > 0,
                             d.resist),
                  std::tuple(each.attackType, each.normal, each.magic, each.fixed, each.resist));
    }

    DamageData sum;
    F::ComputeSkillDamage(attacker, defender, 0, effect(Sample::hundred, nullptr).get(), false, sum, {});
    EXPECT_EQ(sum.Damage(), 0) << "pose rate 0 holds back even fixed damage";
    // An attack of the magic kind marks the sum as magic even when it adds nothing, and a later
    // SetDamageType must not undo that.
    attacker.m_eNormalAttackType = ENormalAttackType::Magic;
    F::Compute500Damage(attacker, defender, 100, false, sum, {});
    sum.SetDamageType(EDamageType::Normal);
    EXPECT_EQ(sum.DamageType(), EDamageType::Magic) << "although it had no power to hurt with";
}

TEST_F(FightingFomulaTest, SmallRules) {
    EXPECT_EQ((DamageData{1.5f, 0, 1}).Damage(), 3);
    EXPECT_EQ((DamageData{0.4f}).Damage(), 0);
    EXPECT_EQ((DamageData{3e9f}).Damage(), INT32_MAX);
    // The larger share doesn't decide the type: 1 point of fixed damage beside 900 is enough.
    EXPECT_EQ((DamageData{900, 1}).DamageType(), EDamageType::Fixed);
    // The rate is in ten-thousandths: 1234 x 5 % = 61.7, rounded to 62.
    EXPECT_EQ(F::ComuteHeal(1234, 500), 62);
    // Height doesn't count. Along the ground the gap is 7 and the rate holds, while from the
    // origin it is 8 and 75 is halved to 37.5, then cut.
    EXPECT_EQ(F::LongRangePoseRate(75, {1, 9, 0}, {8, 0, 0}), 75);
    EXPECT_EQ(F::LongRangePoseRate(75, {}, {8, 0, 0}), 37);
    for (const auto& [weapon, speed] :
         {std::pair{0, 0.05f}, {1, 0.15f}, {3, 0.15f}, {4, 0.12f}, {15, 0.18f}, {16, 0.05f}})
        EXPECT_EQ(F::GetHitFeedBackSpeed(weapon), speed);
    BscFrameData event;
    // In the arena 1.5 still passes as it is, but a longer push shrinks to 1 and keeps its
    // direction. Elsewhere the hundredths are simply converted.
    for (const auto& [hundredths, inArena] : {std::pair{150, 1.5f}, {160, 1.f}, {-200, -1.f}}) {
        event.IP4 = hundredths;
        EXPECT_EQ(F::KnockDistance(event, true), inArena);
        EXPECT_FLOAT_EQ(F::KnockDistance(event, false), hundredths / 100.f);
    }
}

TEST_F(FightingFomulaTest, ATargetGivesWayToAForceThatReachesItsSteadiness) {
    using enum AnimationID;
    const Ref<Dummy> striker = ally({1, 2, 0}), target = foe({4, 0, 4}); // forces: push 30, stagger 20, launch 10
    const Ref<BscFrameData> event = sweep();
    event->IP4 = 200, event->IP6 = 7, event->FP6 = 1.5f, event->IP11 = 9, event->FP8 = 3;
    // Sets the reaction code and the target's steadiness, then strikes. The forward vector runs
    // from striker to target with the height dropped and is not normalised, so it stays (3, 0, 4)
    // for all codes.
    const auto reaction = [&](int code, int steadiness) {
        event->IP2 = code;
        target->numbers().ResistStiff = steadiness;
        const InterActiveInfo hit = F::ComputeInterActInfo(*striker, *target, *event, 5);
        EXPECT_EQ(hit.m_vForward, (Vec3{3, 0, 4}));
        return std::tuple(hit.m_AnimationID, hit.m_fDistance, hit.m_fCaugthTime);
    };
    // A force equal to the steadiness still moves the target, and one point more of steadiness
    // stops it. Codes 0, 1 and 2 test the push, stagger and launch forces in turn; 3 and 4 take
    // effect even against 99.
    EXPECT_EQ(reaction(0, 30), std::tuple(NONE, 2, 0));
    EXPECT_EQ(reaction(0, 31), std::tuple(NONE, 0, 0));
    EXPECT_EQ(reaction(1, 20), std::tuple(HIT_BACK, 2, 0));
    EXPECT_EQ(reaction(1, 21), std::tuple(NONE, 0, 0));
    EXPECT_EQ(reaction(2, 10), std::tuple(HIT_AIR_UP, 2, 0));
    EXPECT_EQ(reaction(2, 11), std::tuple(NONE, 0, 0));
    EXPECT_EQ(reaction(3, 99), std::tuple(NONE, 2, 0));
    EXPECT_EQ(reaction(4, 99), std::tuple(HIT_MOVE, 0, 1.5f));
    EXPECT_EQ(reaction(5, 0), std::tuple(VOID, 0, 0));
    // For a projectile the time caught comes from FP8 instead of FP6.
    event->isFlyItem = true;
    EXPECT_EQ(reaction(4, 0), std::tuple(HIT_MOVE, 0, 3));

    target->CharAnimation()->SetPlayingAnimationID(HIT_AIR_STAY);
    EXPECT_EQ(reaction(4, 0), std::tuple(NONE, 2, 0)) << "nobody is caught in the air";
    // The event is shared by all targets of a blow, so the switch from catching to pushing must
    // not be written back into it.
    EXPECT_EQ(event->IP2, 4) << "the next target may be";

    // The target is brought down first, so that code 4 is tried on one that could be caught. The
    // buff then holds off each code, even at steadiness 0.
    target->CharAnimation()->SetPlayingAnimationID(WAIT);
    target->engine().AddBuff_(effect(FightEffect::resistKnockBackEffectID, target));
    for (int code = 0; code <= 4; ++code) EXPECT_EQ(reaction(code, 0), std::tuple(NONE, 0, 0));
}

} // namespace
