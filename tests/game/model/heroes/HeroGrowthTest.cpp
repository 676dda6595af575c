/*
 * Checks how a hero grows and what that costs: experience, ranks, stars, refreshed pieces and
 * album membership. The expected figures follow from the tables that SmallTablesTest supplies and
 * shift with them. Heroes are built directly or from a JSON fragment through heroFrom, changed by
 * a call, then read back.
 */
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/player/Player.h"
#include "tests/game/model/heroes/SmallTablesTest.h"

namespace {

class HeroGrowth : public SmallTablesTest {
protected:
    Player& player = ThePlayer();
};

TEST_F(HeroGrowth, ExperienceCarriesOverAndStopsAtTheTablesEnd) {
    // Level, experience and gain; then levels gained, experience and what the level requires.
    const std::array<int, 6> cases[] = {{1, 0, 99, 0, 99, 100}, {1, 0, 100, 1, 0, 200},  {1, 50, 400, 2, 150, 300},
                                        {1, 0, 650, 2, 300, 0}, {3, 300, 50, 0, 300, 0}, {2, 1, INT32_MAX, 1, 300, 0},
                                        {5, 10, 20, 0, 10, 0}};
    // From level 1 with 50 experience, a gain of 400 makes 450; paying 100 and 200 leaves 150
    // towards the 300 of level 3. That level is the last: experience stops at 300 and the
    // requirement reads 0. The INT32_MAX case would overflow a 32-bit sum.
    for (const auto& [level, exp, gain, levelsGained, newExp, levelExp] : cases) {
        List<int> preview(3);
        Hero::CalculateExp(level, exp, gain, preview[0], preview[1], preview[2]);
        EXPECT_THAT(preview, ElementsAre(levelsGained, newExp, levelExp)) << level << " + " << gain;
    }
}

TEST_F(HeroGrowth, GainMayPassTheCapButNotStartThere) {
    Hero hero(knight, 1, 1, 1);
    const int before = hero.Power();
    // 350 pays 100 and 200 and ends at level 3 with 50, past the cap of 2: the cap is compared
    // with the level before the gain.
    EXPECT_TRUE(hero.AddExp(350, 2));
    EXPECT_THAT((List<int>{hero.m_iLevel, hero.m_iEXP, hero.MaxExp()}), ElementsAre(3, 50, 300));
    EXPECT_GT(hero.Power(), before + 1);

    EXPECT_FALSE(hero.AddExp(10, 3));
    hero.m_iLevel = 4;
    EXPECT_FALSE(hero.AddExp(10, 99));
    EXPECT_EQ(hero.m_iEXP, 50);
}

TEST_F(HeroGrowth, RankUpEmptiesTheSlotsAndKeepsTheirLevels) {
    const Ref<Hero> hero = heroFrom(R"("heroID":1,"equipment":[1,1,1,1,1,1],"equipmentExp":[7])");
    hero->m_listEquipment[0].m_iLevel = 2;
    EXPECT_TRUE(hero->IsRankUp());
    EXPECT_EQ(hero->GetEquipment(0)->EnchanceLevel(), 2);
    EXPECT_EQ(hero->GetEquipAttr(0).at(ItemAttribute::Str), 333);

    hero->RankUp();
    EXPECT_EQ(hero->m_iRank, hero->MaxRank());
    EXPECT_EQ(hero->m_HeroEquipment.m_iCost, 900u);
    EXPECT_FALSE(hero->IsRankUp());
    // Slot 0 keeps level 2 while its experience drops to 0; index 6 is one past the six slots and
    // reads as 0.
    EXPECT_THAT((List<int>{hero->EquipmentLevel(0), hero->m_listEquipment[0].m_iExp, hero->EquipmentLevel(6)}),
                ElementsAre(2, 0, 0));
    EXPECT_THAT(hero->GetEquipAttr(0), IsEmpty());
}

TEST_F(HeroGrowth, StarsCostTheirEntryOrTheLast) {
    Hero hero(mage, 1, 1, 1);
    EXPECT_EQ(hero.GetSummonCost(), 10 + 20 + 30);
    EXPECT_EQ(hero.StarUpCost(), 40);
    EXPECT_EQ(hero.StarUpCostMoney(), 200u);
    // An index below the first entry costs the first, 10; a star count past the end uses 100,
    // which is 10 + 20 + 30 + 40.
    EXPECT_EQ(Hero::GetStarUpCost(-1), 10);
    EXPECT_EQ(Hero::GetUsedSoulItem(9), 100);

    hero.StarUp(2);
    EXPECT_EQ(hero.m_iStar, 3);
    hero.m_HeroData.m_iStartStar = 4;
    EXPECT_EQ(hero.GetSummonCost(), 0);
}

TEST_F(HeroGrowth, RefreshedPieceGoesBackIntoItsWearersSlot) {
    const Ref<Hero> hero = heroFrom(concat(R"("heroID":1,"parts":["","","",")", sword, "\"]"));
    Hero::Part& hand = *hero->m_listParts[Hero::PartType::RightHand];
    const auto enchant = [&] {
        Item& piece = *hand.GetItem();
        // The piece points to a copy of the hero, so RefreshItem has to reach the wearer through
        // the player's heroes rather than through this pointer.
        piece.belongHero = make<Hero>(*hero);
        piece.ID = enchantedSword;
        piece.RefreshItem();
    };
    enchant();
    EXPECT_EQ(hand.ID(), sword) << "The player doesn't own that hero.";

    player.Heros->AddHero(hero);
    enchant();
    EXPECT_EQ(hand.ID(), enchantedSword);
    EXPECT_EQ(hand.GetItem()->enchantingSkill, 8002);
}

TEST_F(HeroGrowth, AlbumHoldsEachHeroAndSkinOnce) {
    HeroAlbum& album = *player.Heros;
    const auto hero = make<Hero>(knight, 1, 1, 1);
    EXPECT_TRUE(album.AddHero(make<Hero>(knightSkin, 1, 1, 1)));
    EXPECT_TRUE(album.AddHero(hero));
    EXPECT_FALSE(album.AddHero(make<Hero>(knight, 2, 9, 2)));

    EXPECT_THAT(album.GetHeroIDLists(), ElementsAre(knightSkin, knight));
    // A skin has its own entry among the IDs but isn't an active hero.
    EXPECT_THAT(album.GetActiveHeroLists(), ElementsAre(hero));
    EXPECT_EQ(hero->m_iNowskin, knight);
    EXPECT_EQ(hero->Power(), 203) << "171, and the bonus of the skin that came before it";
}

} // namespace
