#include "game/assets/localization/LocalizationEx.h"
#include "game/model/items/Item.h"
#include "tests/support/GameTest.h"

namespace {

/// The model on the game's own tables and texts.
class SampleHeroes : public GameTest {
protected:
    SampleHeroes() {
        LocalizationEx::LoadResourceTable(false);
        LocalizationEx::LoadAssetBundleTable(nullptr, false);
        LocalizationEx::SetLanguage("en-US");
    }
    static auto ShowsNoKey() { return testing::Not(testing::ContainsRegex("UI[0-9]{4}|%")); }
};

TEST_F(SampleHeroes, EveryRankAndStarAddsPowerAndReadsWell) {
    for (const int id : data.mHeroStarGrowTable.GetIDList()) {
        SCOPED_TRACE(id);
        Hero hero(id, 1, 20, 1);
        const auto gainsBy = [&](auto step) {
            const int before = hero.Power();
            step();
            hero.RefreshPower();
            return hero.Power() > before + 1;
        };
        while (hero.m_iRank < hero.MaxRank()) EXPECT_TRUE(gainsBy([&] { hero.RankUp(); })) << hero.m_iRank;
        while (data.mHeroStarGrowTable.HasKey(id, hero.m_iStar + 1))
            EXPECT_TRUE(gainsBy([&] { hero.StarUp(); })) << hero.m_iStar;
        EXPECT_THAT(hero.ColorName() + hero.AttrString(), ShowsNoKey());
    }
}

TEST_F(SampleHeroes, EveryPieceIsWorthSomethingAndReadsWell) {
    for (const int id : data.mItemTable.GetIDList()) {
        const Item item(id);
        if (item.Type != ItemType::Equip && item.Type != ItemType::NewEquip && item.Type != ItemType::Rune) continue;
        EXPECT_GT(item.GetPowerValue(), 0) << id;
        EXPECT_THAT(item.AttrString("", "", ""), ShowsNoKey()) << id;
    }
}

} // namespace
