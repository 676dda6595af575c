#include "tests/game/model/heroes/SmallTablesTest.h"

namespace {

class Relics : public SmallTablesTest {
protected:
    using enum ItemAttribute;

    static Value serverRelics(int count, int level) {
        ValueMap relics;
        for (int id = 1; id <= count; ++id)
            relics[concat("r", id)] = ValueMap{{"relicID", id}, {"itemID", relicItem}, {"level", level}, {"star", 1}};
        return relics;
    }
    static List<std::string> listed(const List<Ref<Item>>& items) {
        List<std::string> texts;
        for (const Ref<Item>& item : items) texts.add(concat(item->Amount, "x", item->ID));
        return texts;
    }

    RelicRecord record;
};

TEST_F(Relics, NextStepComesFromTheRowOfThePresentLevel) {
    Relic relic;
    relic.Init(1, relicItem);
    const std::pair<int, List<int>> cases[] = {
        {0, {0, 0, 0, 2}}, {1, {8, 200, 0, 2}}, {2, {9, 300, 7, 4}}, {4, {0, 0, 0, 4}}, {5, {0, 0, 0, 0}}};
    for (const auto& [level, expected] : cases) {
        relic.level = level;
        EXPECT_EQ((List<int>{relic.getLevelCost(), relic.getLevelCoinCost(), relic.getLevelBreakMid(),
                             relic.getnextBreakLevel()}),
                  expected)
            << level;
    }
    EXPECT_EQ(relic.getStarCost(), 20);

    relic.level = 2;
    EXPECT_FALSE(relic.IsNeedLvBreak());
    relic.Load({{"levelBreak", false}});
    EXPECT_TRUE(relic.IsNeedLvBreak());
    EXPECT_EQ(relic.DattrString(), "UI290007");
}

TEST_F(Relics, TenthStarShowsFullUntilItsBreakIsMade) {
    std::string rows = "ID, BreakMat";
    for (int star = 1; star <= 30; ++star) rows += star == 20 ? "\n1, 7" : "\n1, 0";
    setTable(data.mRelicStarAttr, rows);
    const std::tuple<int, bool, int> cases[] = {
        {10, false, 0}, {20, false, 10}, {20, true, 0}, {25, false, 5}, {30, true, 10}};
    for (const auto& [star, isBroken, marks] : cases) {
        Relic relic;
        relic.Load({{"itemID", relicItem}, {"star", star}, {"starBreak", isBroken}});
        EXPECT_EQ(relic.StarCount(), marks) << star;
    }
}

TEST_F(Relics, ItemThatIsNoRelicGivesNothing) {
    Relic relic;
    relic.Init(1, 200001);
    AttributeMap attributes;
    RelicRecord::getRelicAttr(attributes, relic, EMainAttr::None, true);
    EXPECT_THAT(attributes, IsEmpty());
    EXPECT_EQ(RelicRecord::getPower(relic), 0);
    EXPECT_EQ(relic.getLevelCost(), 0);
    EXPECT_EQ(relic.DattrString(), "");
}

TEST_F(Relics, SharedMainAttributeDoublesAllButTheBreaks) {
    const auto given = [](EMainAttr main) {
        AttributeMap all;
        RelicRecord::getAllAttr(all, main, grownRelics(1));
        return List<int>{all.at(AD), all.at(HP), all.at(AD_Crit_Damage), all.at(Dex), all.at(CR)};
    };
    EXPECT_THAT(given(EMainAttr::Int), ElementsAre(1500 + 150 + 70 + 300, 499, 11, 150, 0));
    EXPECT_THAT(given(EMainAttr::Str), ElementsAre(3000 + 300 + 70 + 600, 999, 11, 300, 0));
}

TEST_F(Relics, ResonanceTakesEightAndFollowsTheLowest) {
    EXPECT_EQ(RelicRecord::getAllPower(grownRelics(7)), 7 * 334);
    const RelicMap relics = grownRelics(8);
    EXPECT_EQ(RelicRecord::getAllPower(relics), 8 * 334 + 200 + 50);
    relics.at(5)->star = 1;
    EXPECT_EQ(RelicRecord::getAllPower(relics), 7 * 334 + 244 + 200);
}

TEST_F(Relics, RecordKnowsItsStepHoweverItGotThere) {
    const auto steps = [&] {
        return List<int>{record.miniLevel, record.LevelResonanc, record.getLevelResonanc(),
                         record.getNextLevelResonanc()};
    };
    record.SetRecord(serverRelics(8, 2));
    EXPECT_THAT(steps(), ElementsAre(2, 2, 1, 3));
    EXPECT_EQ(record.getStarResonanc(), 0);

    for (const auto& [id, relic] : record.record) relic->level = 4;
    record.setMiniLevel();
    EXPECT_THAT(steps(), ElementsAre(4, 4, 3, 4));

    AttributeMap opponents;
    record.getAllAttr(opponents, EMainAttr::Str, grownRelics(8));
    EXPECT_THAT(steps(), ElementsAre(4, 4, 3, 4));

    record.SetRecord(serverRelics(7, 4));
    EXPECT_THAT(steps(), ElementsAre(0, 0, 0, 2));
    EXPECT_THAT(record.LevelResonancLv, ElementsAre(2, 3, 4));
}

TEST_F(Relics, SettingThatIsNoNumberMeansNoResonance) {
    setSetting("RelicLvResonance", "high");
    EXPECT_EQ(RelicRecord::getAllPower(grownRelics(8)), 8 * 334 + 50);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("RelicLvResonance")));
}

TEST_F(Relics, Materials) {
    record.SetRecord(serverRelics(1, 1));
    EXPECT_THAT(listed(record.getRankUPMat(1)), ElementsAre("4x200002", "500x1"));
    EXPECT_THAT(record.getRankUPMat(2), IsEmpty());
    EXPECT_THAT(listed(RelicRecord::getBreakMatList(7)), ElementsAre("2x200001", "5x200002"));
}

TEST_F(Relics, TextListsWhatIsAboveZeroWithOneDecimal) {
    const AttributeMap attributes{{HP, 1234}, {AP, 0}, {AD, 100}};
    EXPECT_EQ(RelicRecord::getAttrString(attributes, false), "[FFFFFF]12.3\n[FFFFFF]1.0");
    EXPECT_EQ(RelicRecord::getAttrString({{AD, 250}}, true), "[FFE300]IT_AD_Attr[FFFFFF]2.5");
}

} // namespace
