/*
 * Checks the power ratings that CommonData derives from attributes, along with two lookups by step
 * and by checklist. A rating multiplies a value by the factor in its row and column, then divides
 * it by the "Per" row's divisor for that column. Whole-number values are in hundredths,
 * floating-point ones are plain.
 */
#include "tests/support/GameTest.h"

namespace {

class PowerLookups : public GameTest {
protected:
    using enum ItemAttribute;
};

TEST_F(PowerLookups, RateAValueByItsColumnAndDivisor) {
    setTable(data.mHeroPowerTable, R"(ID,  AD, AR, HP, MainAttr, Skill
                                      ATK, 2,  3,  1,  1,        0
                                      Per, 4,  "", 0,  10,       5
                                      ALL, 0,  0,  0,  0,        20)");
    data.MakeHeroPower();
    EXPECT_EQ(std::pair(data.PerHeroSkillPower, data.AddHeroSkillPower), std::pair(5, 20));
    // 1000 stands for 10.00, so 10 * 2 / 4 = 5. In the next check AD is the main attribute and
    // adds 10 * 1 / 10 = 1.
    EXPECT_EQ(data.GetPowerValue(AD, 1000, Str, "ATK", "AD"), 5);
    EXPECT_EQ(data.GetPowerValue(AD, 10.f, AD, "ATK", "AD"), 6);
    // AD gives 5 and AR gives 1 * 3 = 3, its empty divisor counting as 1. Str has no column and
    // adds nothing.
    EXPECT_EQ(data.GetPowerByKey("ATK", {{AD, 1000}, {AR, 100}, {Str, 9999}}, Str), 8);
    EXPECT_EQ(data.GetPowerByKey("DEF", {{AD, 1000}}, Str), 0);
    EXPECT_EQ(data.GetPowerByKey("ATK", {{HP, 1000}}, Str), 0);
    // Only the zero divisor is logged; the missing DEF row gives 0 silently.
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("column HP: \"0\" is not a divisor")));
}

TEST_F(PowerLookups, DeriveABonusAndCutEachPartOff) {
    setTable(data.mHeroPowerTable, "ID,AD\nATK,1\nDEF,1\nHEAL,1");
    AttributeMap bonus{{AD, 128}, {Str, 100}, {AR, 1}, {HP, 0}, {MP, 5}};
    // AD ends at 1.91, which each of the three rows cuts to 1, so the sum is 3 and not 5. The map
    // is changed in place: Str raises AD, AR and HP, and absent attributes are entered as 0.
    EXPECT_EQ(data.GetChangePower(bonus, Str, EMainAttr::Str), 3);
    EXPECT_EQ(bonus, (AttributeMap{{AD, 191}, {Str, 100}, {AR, 13}, {HP, 400}, {MP, 5}, {Dex, 0}, {Int, 0}, {Vit, 0}}));
}

TEST_F(PowerLookups, GiveATeamTheRatesOfTheFirstStepThatItExceeds) {
    setTable(data.mPCTeamPower, "Power,AtkRate,DefRate\n150,1,10\n120,2,20\n100,3,30\n80,4,40");
    int attack = 0, defence = 0;
    // The team's power is taken as a percentage of the second argument and must exceed a step: 101
    // passes 100, while 100 itself falls to the step of 80. Below all steps the last one applies.
    // The largest int would overflow if multiplied by 100 in 32 bits.
    for (const auto& [power, step] : {std::pair{151, 1}, {101, 3}, {100, 4}, {0, 4}, {INT32_MAX, 1}}) {
        EXPECT_TRUE(data.TryGetPowerRate(power, 100, attack, defence));
        EXPECT_EQ(std::pair(attack, defence), std::pair(step, step * 10)) << power;
    }
    // A reference power of 0 cannot be divided by and gives false.
    EXPECT_FALSE(data.TryGetPowerRate(100, 0, attack, defence));
}

TEST_F(PowerLookups, TakeTheHigherChecklistValueUnlessTheNormalOneIsNegative) {
    setTable(data.mGoddnessTable, "ID,Tag\n3,3\n5,5\n1,-1");
    // The first argument is the normal entry: its -1 wins over the 5 of the other, which would be
    // higher.
    EXPECT_THAT((List<int>{data.GetGoddnessData(3, 5, "Tag"), data.GetGoddnessData(5, 3, "Tag"),
                           data.GetGoddnessData(1, 5, "Tag")}),
                ElementsAre(5, 5, -1));
}

} // namespace
