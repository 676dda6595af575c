/*
 * Checks lookups that combine a hero with table rows: the wording of a condition and whether it is
 * met, the attribute shares a formation gives, and the colour of a skill's top level. Tests fill
 * small tables, settings and texts first, then call the shared data object. Formation bonuses are
 * not returned but written to the player's formation information, so the test holds a reference to
 * that map and reads it again after each call.
 */
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/rules/QuestTypes.h"
#include "tests/support/GameTest.h"

namespace {

class HeroLookups : public GameTest {};

TEST_F(HeroLookups, WordAConditionAndSayWhetherItIsMet) {
    // Relic conditions pick from this list by position, counted from 1: param 2 gives 72, the
    // Horn, while param 3 is past its end and leaves the name blank.
    setSetting("RelicApproach", "[71,72]");
    setTable(data.mItemTable, "ID,Item_Name\n72,Horn");
    setTable(data.mHeroTable, "ID,HeroTitleID,HeroNameID\n1,Sir,Aldric");
    setTable(data.mLevelGroupTable, "ID,Type\n1101,11");
    setTable(data.mLevelTable, "ID,LevelNameID\n110101,1-1");
    // A text that is not set here comes back as its key, which is why some expected results
    // contain names such as UI190071.
    setTexts({{"UI190017", "level %level %min/%max"},
              {"UI190024", "rank %rank"},
              {"UI190012", "%number %color %star"},
              {"UI190015", "%heroname %min/%max"},
              {"UI190148", "all %color %max"},
              {"UI190147", "%type %color %max"},
              {"UI190127", "spend %number %type"},
              {"UI190014", "use %type"},
              {"UI190013", "%type %levelname"},
              {"UI190031", "%number %item"},
              {"UI190027", "%hero %level"},
              {"UI190028", "%money"}});
    using enum QuestType;
    const struct {
        QuestType type;
        int param, value, count;
        const char* text;
        // A lower arena rank is better, so 50 meets a demand of 100 and 101 does not; a count of 0
        // does not meet it either. In the star condition, param 13 puts 3 in the place of the
        // stars. Types or params without a wording give an empty text but are still judged: count
        // 1 meets value 1.
        bool met;
    } cases[] = {
        {PlayerLevel, 0, 30, 25, "level 30 25/30", false},
        {PlayerLevel, 0, 30, 30, "level 30 30/30", true},
        {ArenaBestRank, 0, 100, 0, "rank 100", false},
        {ArenaBestRank, 0, 100, 50, "rank 100", true},
        {ArenaBestRank, 0, 100, 101, "rank 100", false},
        {HadStarHero, 13, 2, 0, "2 UI190071 3", false},
        {HadHero, 1, 5, 0, "SirAldric 0/1", false},
        {CharacterLevel, 1, 5, 0, "Aldric 5", false},
        {relicRank, 10, 8, 0, "all UI190069 8", false},
        {relicRank, 2, 3, 0, "Horn UI190071 %max", false},
        {relicRank, 3, 9, 0, "  %max", false},
        {UseSystem, 18, 50, 0, "spend 50 UI190118", false},
        {UseSystem, 17, 1, 0, "use UI190051", false},
        {Stage, 110101, 1, 0, "UI190116 1-1", false},
        {GetItem, 72, 4, 0, "4 Horn", false},
        {ChargeMoneyCount, 0, 4, 0, "0", false},
        {mineWar, 3, 1, 0, "UI190152", false},
        {mineWar, 7, 1, 1, "", true},
        {rune, 0, 1, 1, "", true},
    };
    for (const auto& each : cases) {
        // Starts as the opposite of the expected answer, so a call that leaves it untouched fails.
        bool met = !each.met;
        EXPECT_EQ(data.GetSkinCondition({static_cast<int>(each.type), each.param, each.value}, each.count, met),
                  each.text);
        EXPECT_EQ(met, each.met) << each.text;
    }
}

TEST_F(HeroLookups, GiveAFormationSharesOfItsHeroesAttributes) {
    setTable(data.mFormationAttribute,
             "ID,MainAttribute1,MainRate1,MainAttribute2,MainRate2,SupAttribute1,SupRate1,SupAttribute2,SupRate2\n"
             "1,STR,50,HP,10,STR,25,AD,0");
    const auto hero = make<Hero>(10101, 1, 1, 1);
    const int strength = roundHalfAway(hero->GetOneTypeHeroAttrbute(ItemAttribute::Str, true));
    const int health = roundHalfAway(hero->GetOneTypeHeroAttrbute(ItemAttribute::HP, true));
    ASSERT_GT(strength, 0);
    const AttributeMap& bonus = ThePlayer().FormationPVPInfor->adddict;

    // The hero fills a main and a support place. Strength is named in both with 50 and 25, so the
    // shares add up to 75 times the strength; percentages are not divided by 100. The AD rate of 0
    // still makes an entry.
    data.GetFormationAttribute(hero, nullptr, hero, 1, true);
    EXPECT_EQ(
        bonus,
        (AttributeMap{{ItemAttribute::Str, strength * 75}, {ItemAttribute::HP, health * 10}, {ItemAttribute::AD, 0}}));
    // Formation 2 has no row: the old bonus is replaced by a single None entry.
    data.GetFormationAttribute(hero, nullptr, nullptr, 2, false);
    EXPECT_EQ(bonus, (AttributeMap{{ItemAttribute::None, 0}}));

    AttributeMap halves;
    // The rate makes each hero's share 12.5. Each is cut to 12 before the two are added, so the
    // sum is 24, not 25.
    data.CaculateFormationAttrTwoHero(ItemAttribute::Str, hero, hero, 0.125f / strength, halves);
    EXPECT_EQ(halves.at(ItemAttribute::Str), 12 + 12);
}

TEST_F(HeroLookups, ColourASkillsTopLevelByTheHerosStars) {
    setTable(data.mSkillTable, "ID,SkillTip\n7,Tip");
    setTexts({{"Tip", "Strikes. %MaxSkillLevel"}, {"UI80089", "Up to %level"}});
    const auto hero = make<Hero>(10101, 1, 1, 6);
    // The hero has six stars, the first count that is green, so the inserted text is wrapped in
    // that colour.
    EXPECT_EQ(data.GetHeroSkillTip(*hero, 0, 7, 1), concat("Strikes. [00FF00]Up to ", data.HeroSkillLevel[0], "[-]"));
    for (const auto& [stars, name] : {std::pair{0, "white"}, {5, "white"}, {6, "green"}, {20, "purple"}, {21, "gold"}})
        EXPECT_EQ(data.GetHeroStarColorString(stars), name);
}

} // namespace
