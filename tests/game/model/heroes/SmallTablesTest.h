#pragma once
#include "game/model/items/Item.h"
#include "game/model/relics/RelicRecord.h"
#include "tests/support/GameTest.h"

/// A `GameTest` whose hero, item and relic tables are small enough to reckon with by hand; HeroSheet.md does.
/// Texts read as their keys, but for the one that shows a rank.
class SmallTablesTest : public GameTest {
protected:
    static constexpr int knight = 1, mage = 2, knightSkin = 11, mageSkin = 21;
    static constexpr int relicItem = 810001, rune = 830001;
    static constexpr const char* sword = "110001030400000000";
    static constexpr const char* enchantedSword = "110001030400010200";
    static constexpr const char* helm = "120001020100000000";
    static constexpr const char* boots = "140001010000000000";

    SmallTablesTest();

    /// A hero from the members of its JSON object.
    static Ref<Hero> heroFrom(std::string_view members);
    /// That many relics of level 2 and star 2, each with a level break and a rune.
    static RelicMap grownRelics(int count);

private:
    void setHeroTables();
    void setItemTables();
    void setRelicTables();
};
