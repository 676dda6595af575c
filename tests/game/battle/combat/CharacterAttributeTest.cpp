/*
 * Checks the numbers a fighter brings into battle: how they are put together, how the gauges are
 * clamped, and what a monster, a hero or a clone starts with. Most tests either fill the layers of
 * a bare attribute set by hand, or take a dummy from the scene and run Init on it. The getters
 * then combine base values, item values and bonuses on demand, so the expectations spell out the
 * rounding at each stage. Init reads battle-wide settings and the fighter's camp, so a test
 * changes these before it calls Init again.
 */
#include "game/battle/characters/factory/CharCreateData.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/rules/CalculateAttr.h"
#include "tests/support/BareScene.h"
#include "tests/support/CombatTest.h"

namespace {

class CharacterAttributeTest : public CombatTest {
protected:
    using Int = Game::CharIntAttrType;
    using Float = Game::CharFloatAttrType;

    // The profile is picked so that each expectation is exact. HP is expected to start from 100,
    // so the upper end 101 must not come up. The growth of INT is negative and the damage rate
    // exceeds 1, to reach the floor and the cap, and the sound name is a zero between blanks.
    static CharCreateData monsterOfKind(int bossKind) {
        CharCreateData from{.EnemyInfo = make<Game::EnemyInfo>(), .AttrRate = 1.5f};
        from.EnemyInfo->m_Boss = bossKind;
        from.EnemyInfo->m_Force = 2;
        Game::MonsterInfo& profile = *(from.EnemyInfo->m_MonsterInfo = make<Game::MonsterInfo>());
        profile.m_MinHP = 100, profile.m_MaxHP = 101, profile.m_MaxResist = 40;
        profile.m_Str = 10, profile.m_StrUp = 2.5f, profile.m_IntUp = -1;
        profile.m_MoveSpeed = 0, profile.m_BodySize = 2, profile.m_ResistDamageRate = 1.5f;
        profile.hurtSFX = " 0 ";
        return from;
    }

    CharacterAttribute bare;
};

// The three layers are the base values, the items and the bonuses. Each part is rounded by itself
// before the parts are added, so rounding just the final sum would give other results.
TEST_F(CharacterAttributeTest, DerivesItsNumbersFromThreeLayers) {
    for (const auto& [attribute, value] : {std::pair{Int::STR, 6},
                                           {Int::INT, 12},
                                           {Int::AGI, 4},
                                           {Int::VIT, 20},
                                           {Int::AD, 101},
                                           {Int::AP, 35},
                                           {Int::MaxHP, 500},
                                           {Int::MaxMP, 45},
                                           {Int::CRI, 11},
                                           {Int::ARP, 3}})
        bare.m_oriIntAttr.SetValue(attribute, value);
    bare.m_oriFloatAttr.SetValue(Float::AR, 10.5f);
    bare.m_bonusIntAttr.AddValue(Int::MoreAP, 50);
    // Item values are in hundredths of a point: Str 250 counts as 2.5, and HP 350 as 3.5, which
    // makes the 504 below out of a base of 500.
    bare.AddItemAttr({{ItemAttribute::Str, 250}, {ItemAttribute::HP, 350}, {ItemAttribute::MR, 150}});
    // A percentage. It raises base values such as AR, 10.5 x 1.5 = 15.75, but leaves MaxMP as it
    // is.
    bare.difficultForceRate = 150;

    EXPECT_EQ(bare.STR(), 8) << "2.5 points of items round to 2";
    EXPECT_EQ(bare.AD(), 158) << "151.5 -> 152, and 5.5 -> 6";
    // The bonus MoreAP of 50 works on the finished sum: 52 + 8 = 60, and half as much again is 90.
    EXPECT_EQ(bare.AP(), 90) << "(52.5 -> 52, and 8) x 150 %";
    EXPECT_EQ(bare.MaxHP(), 996) << "504 x 1.5, and 160 + 12 + 32 + 36";
    EXPECT_EQ(bare.MaxMP(), 45) << "difficulty leaves mana alone";
    EXPECT_EQ(bare.AR(), 15.75f + 15.5f);
    EXPECT_EQ(bare.MR(), 3 + 5);
    EXPECT_EQ(bare.CRI(), 16 + 3) << "16.5 goes down to the even number, 2.5 away from zero";
    EXPECT_EQ(bare.CR(), 5);
    EXPECT_EQ(bare.ARP(), 4 + 6);
    EXPECT_EQ(bare.MRP(), 4);

    CharacterAttribute minion;
    // The clone takes half of the 504 and the whole 240, without the difficulty rate of its
    // source. Mana is halved too: 22.5 becomes 22.
    minion.InitCloneAttr(bare, 50);
    EXPECT_EQ(minion.HP(), 252 + 240);
    EXPECT_EQ(minion.MaxMP(), 22);
}

TEST_F(CharacterAttributeTest, GaugesStayBetweenZeroAndTheirMaximum) {
    bare.m_oriIntAttr.SetValue(Int::MaxHP, -5);
    EXPECT_EQ(bare.MaxHP(), 1);
    // Nothing has given these two gauges a maximum, so the percentages must answer 0 without
    // dividing by it.
    EXPECT_EQ(bare.SPPersent(), 0);
    EXPECT_EQ(bare.GetMPPercentage(), 0);

    bare.m_oriIntAttr.SetValue(Int::MaxHP, 200);
    // The comma operator makes the change first and reads HP afterwards, so each expectation sees
    // the new value. The changes build on each other within the test.
    const auto after = [this](auto change) { return change(), bare.HP(); };
    EXPECT_EQ(after([&] { bare.SetHP(201); }), 200);
    EXPECT_EQ(after([&] { bare.SetHP(-1); }), 0);
    // 0.0001 of 200 is 0.02, yet a share above zero leaves at least one point. Just a share of
    // exactly 0 empties the gauge.
    EXPECT_EQ(after([&] { bare.SetHPPercentage(0.0001f); }), 1);
    EXPECT_EQ(after([&] { bare.SetHPPercentage(0); }), 0);
    EXPECT_EQ(after([&] { bare.SetHPPercentage(0.0625f); }), 13);
    // This adds to the gauge instead of setting it: 13 + 43 % of 200 = 13 + 86 = 99. The
    // percentage read next is 49.5, cut to 49.
    EXPECT_EQ(after([&] { bare.SetPercentHP(43); }), 99);
    EXPECT_EQ(bare.HPPersent(), 49);
}

TEST_F(CharacterAttributeTest, HugeNumbersStopAtTheLimit) {
    bare.m_oriIntAttr.SetValue(Int::MaxHP, 2'000'000'000);
    bare.SetHP(1'000'000'000);
    // One thousand million times 100 doesn't fit in 32 bits, so the percentage needs a wider type
    // on the way.
    EXPECT_EQ(bare.HPPersent(), 50);
    bare.SetPercentHP(90);
    EXPECT_EQ(bare.HP(), 2'000'000'000);

    // Each bonus is added twice so that the stored sum itself passes the limit. It has to stop
    // there, since a wrapped sum would come out negative.
    for (const Int attribute : {Int::MaxHP, Int::VIT, Int::AD, Int::MoreAD})
        for (int i = 0; i < 2; ++i) bare.m_bonusIntAttr.AddValue(attribute, INT32_MAX);
    EXPECT_EQ(bare.MaxHP(), INT32_MAX);
    EXPECT_EQ(bare.AD(), INT32_MAX);

    bare.AddItemAttr({{ItemAttribute::Max, 5}});
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("no attribute number 28")));
}

TEST_F(CharacterAttributeTest, TheChanceOfACriticalHitIsInThousandths) {
    // Resistance is taken off the chance: 250 - 50 leaves 200 in 1000, or about 2000 of 10,000
    // draws. The standard deviation is 40, so the tolerance of 200 is five of them.
    const auto criticals = [](int chance, int resistance) {
        int count = 0;
        for (int i = 0; i < 10'000; ++i) count += CalculateAttr::IsCritical(chance, resistance);
        return count;
    };
    EXPECT_EQ(criticals(300, 300), 0);
    EXPECT_NEAR(criticals(250, 50), 2000, 200);
    EXPECT_EQ(criticals(1000, 0), 10'000);
}

TEST_F(CharacterAttributeTest, AMonsterGrowsWithItsForceAndIsAsSteadyAsItsKind) {
    const Ref<Dummy> monster = foe({});
    CharacterAttribute& numbers = monster->numbers();
    const struct {
        int kind, stiff, dizzy;
        bool canResist;
    } cases[] = {{0, 0, 0, false}, {1, 40, 300, false}, {2, 100, 700, true}, {3, 100, 700, true}, {4, 20, 0, false}};
    // The same dummy goes through Init five times, so values of one kind must not linger in the
    // next. The expectations after the loop look at the last round, kind 4.
    for (const auto& each : cases) {
        numbers.Init(monsterOfKind(each.kind), monster);
        EXPECT_EQ(std::tuple(numbers.ResistStiff, numbers.DizzyResist(), numbers.CanResist()),
                  std::tuple(each.stiff, each.dizzy, each.canResist));
    }
    EXPECT_EQ(numbers.STR(), 18) << "10 + 2.5 x 3.5, cut off";
    // The growth of -1 would push INT below zero, where it is held at 0.
    EXPECT_EQ(numbers.INT(), 0);
    EXPECT_EQ(numbers.HP(), 100 + 18 * 4);
    EXPECT_EQ(numbers.KnockBack, 30);
    // The profile asks for 1.5, and the rate is capped at 1.
    EXPECT_EQ(numbers.ResistDamageRate, 1);
    EXPECT_EQ(numbers.m_RecoilRate, 0);
    EXPECT_EQ(numbers.HurtSFX, "");
    // The body size 2 is applied to the stored scale, not to the present one. Otherwise five
    // rounds of Init would have doubled the object five times.
    EXPECT_EQ(monster->object().localScale(), numbers.localScale * 2) << "however many lives it has had";

    // Both settings must be in place before Init. The rate raises the 100 to 150 but not the 72
    // that strength adds, and the sum of 222 is then taken 2.5 times.
    BattleInfo::Instance()->ForceRate = 150;
    scene.as<BareScene>()->type = Game::BattleType::Expedition;
    numbers.Init(monsterOfKind(0), monster);
    EXPECT_EQ(numbers.HP(), 555) << "(150 + 72) x 2.5";
}

TEST_F(CharacterAttributeTest, AHeroFightsWithTheNumbersOfItsSheet) {
    const Ref<Dummy> fighter = ally();
    const auto hero = make<Hero>(10101, 3, 20, 4);
    CharacterAttribute& numbers = fighter->numbers();
    numbers.Init({.Hero = hero}, fighter);
    EXPECT_THAT((List<int>{numbers.STR(), numbers.HP(), numbers.MP(), numbers.AD(), numbers.AP(), numbers.CRI(),
                           numbers.ARP()}),
                ElementsAre(hero->STR(), hero->HP(), hero->MP(), hero->AD(), hero->AP(), hero->CRI(), hero->ARP()));
    EXPECT_THAT((List<int>{numbers.HeroID(), numbers.Rank(), numbers.Level(), numbers.Star(), numbers.MaxUC()}),
                ElementsAre(10101, 3, 20, 4, 9999));
    EXPECT_TRUE(numbers.HeadTexture);

    BattleInfo::Instance()->ForceRate = 150;
    BattleInfo::Instance()->_heroForce = 99;
    // The camp must change before Init. The hero now stands with the enemy and gets a difficulty
    // rate of its own: 99 % of 150 is 148.5, which ends as 148.
    fighter->SetCamp(CampType::EnemyCamp);
    numbers.Init({.Hero = hero}, fighter);
    EXPECT_EQ(numbers.difficultForceRate, 148);
}

TEST_F(CharacterAttributeTest, ANewLifeKeepsNothingOfTheLast) {
    const Ref<Dummy> monster = foe({});
    CharacterAttribute& numbers = monster->numbers();
    monster->engine().AddBuff_(effect(Sample::moreAD, monster));
    numbers.AddItemAttr({{ItemAttribute::AD, 900}});
    numbers.m_bonusIntAttr.AddValue(Int::AD, 1000); // as a summoner's likeness inherits

    numbers.Init(monsterOfKind(0), monster);
    // Time runs on, so that a buff surviving from the former life would have a chance to change AD
    // once more.
    runFor(6);
    EXPECT_EQ(numbers.AD(), 11) << "from its strength alone";
    EXPECT_EQ(numbers.MaxMP(), 0);
}

} // namespace
