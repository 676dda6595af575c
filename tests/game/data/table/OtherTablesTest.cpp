/*
 * Reads texts with the other kinds of table and checks what they keep. GUtTableSetting gives a
 * name its list of values, SmallTableDictionary holds rows by key, and GUtTableLoader hands rows
 * to a callback. They differ over a repeated key: settings let the later one win, the small table
 * and the SFX and scene tables keep the first, and card drops keep both.
 */
#include "game/data/rows/CardDropTable.h"
#include "game/data/rows/SFXTable.h"
#include "game/data/rows/SceneRenderTable.h"
#include "game/data/table/GUtTableSetting.h"
#include "game/data/table/SmallTableDictionary.h"
#include "tests/support/EngineTest.h"

namespace {

class SettingTable : public EngineTest {};
class SmallTable : public EngineTest {};
class TableLoader : public EngineTest {};

TEST_F(SettingTable, SplitsValuesByTheNumberOfColumns) {
    GUtTableSetting table("settings");
    // The number of quoted columns decides the splitting. With two, the second is a list, so
    // 1,2,,3 becomes three values and the empty one is dropped; with three, [1,2] stays whole and
    // the remark becomes a value as well. A line that starts with a blank is skipped like one that
    // starts with #.
    table.SetTextAsset("\xEF\xBB\xBF\"One\",\"40\"\r\n# remark\n \"Indented\",\"1\"\n\"Several\",\"1,2,,3\"\n"
                       "\"List\",\"[1,2]\",\"remark\"\n\"Bare\"\n\"Twice\",\"old\"\n\"Twice\",\"new\"");
    using Settings = Dictionary<std::string, List<std::string>>;
    EXPECT_EQ(table.m_mapData, (Settings{{"One", {"40"}},
                                         {"Several", {"1", "2", "3"}},
                                         {"List", {"[1,2]", "remark"}},
                                         {"Bare", {}},
                                         {"Twice", {"new"}}}));
    EXPECT_THAT(logged, ElementsAre("Duplicate Game Setting ID:Twice"));
    EXPECT_EQ(table.FirstValue("Bare"), "");
    // A name without values gives an empty string, an unknown one gives nothing at all, and case
    // matters.
    EXPECT_FALSE(table.FirstValue("one"));

    // A second text adds to the first, five names and one more, until Reset empties the map.
    table.SetTextAsset("\"More\",\"1\"");
    EXPECT_EQ(table.m_mapData.size(), 6);
    table.Reset();
    EXPECT_THAT(table.m_mapData, IsEmpty());
}

TEST_F(SmallTable, FindsItsRowsWithAnyLineEndAndMark) {
    const std::string text = "Table: 1\nDimension: 1,3,3\nID,Name,HP\n5,木桶,\"\"\n\n5,Again,1\n7,Orc,12";
    for (const std::string& form : {text, replaceAll(text, "\n", "\r\n"), "\xEF\xBB\xBF" + text + "\n"}) {
        SmallTableDictionary<int> table("objects");
        table.SetTextAsset(form);
        EXPECT_THAT(table.m_mapEntry.Keys(), ElementsAre(5, 7));
        // The keys are known as soon as the text is set, but TryGetValueBase finds a row only
        // after operator[] has fetched it once.
        EXPECT_FALSE(table.m_mapEntry.TryGetValueBase(7));
        EXPECT_EQ(table.m_mapEntry[7], (TableContent{{"ID", "7"}, {"Name", "Orc"}, {"HP", "12"}}));
        EXPECT_TRUE(table.m_mapEntry.TryGetValueBase(7));
        EXPECT_EQ(table.GetValue(5, "Name", ""), "木桶");
        EXPECT_EQ(table.GetValue(5, "HP", 9), 9);
        EXPECT_EQ(table.GetValue(6, "HP", 9), 9);
        EXPECT_THROW(table.m_mapEntry[6], Fault);

        table.m_mapEntry.Set(8, {{"HP", "3"}});
        EXPECT_EQ(table.GetValue(8, "HP", 0), 3);
        EXPECT_EQ(table.m_mapEntry.Count(), 3);
        table.Reset();
        EXPECT_FALSE(table.m_mapEntry.ContainsKey(7));
    }
}

TEST_F(TableLoader, GivesEveryRowToTheCallback) {
    struct Collector : GUtTableLoader {
        Collector() {
            m_ParseEntry = {nullptr, [this](const List<std::string>& row) { return cells.append(row), true; }};
        }
        List<std::string> cells;
    } loader;
    EXPECT_FALSE(loader.ParseText(""));
    // With true as the second argument the wide comma turns into a plain one without parting the
    // cell, so 1,2 arrives as a single cell. The next call leaves the argument out and the wide
    // comma stays.
    EXPECT_TRUE(loader.ParseText("\xEF\xBB\xBFTable: 1\r\nDimension: 1,2,3\nRawData:\nKEY,a\\nb\n\n1，2", true));
    loader.ParseText("Table: 1\n1，2");
    EXPECT_THAT(loader.cells, ElementsAre("KEY", "a\nb", "1,2", "1，2"));
    // The last text had no Dimension line, so the 3 is still that of the text before.
    EXPECT_EQ(loader.m_Column, 3);
}

TEST_F(TableLoader, LogsABadRowAndGoesOn) {
    Game::SFXTable effects("sfx");
    effects.ParseText("Table: 1\nID,A,B,C,D\n1,s,m,l,xl\n1,no,no,no,no\n2,short\n3,a,b,c,d");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("資料=[1,no,no,no,no]"), HasSubstr("表格(sfx)")));
    // Sizes run from 1 to 4; 0 and 5 lie outside and fall back to the first name.
    for (const auto& [size, name] : {std::pair{0, "s"}, {1, "s"}, {2, "m"}, {3, "l"}, {4, "xl"}, {5, "s"}})
        EXPECT_EQ(effects.GetSFXName(1, size), name);
    EXPECT_EQ(effects.GetSFXName(3, 1), "a");
    EXPECT_EQ(effects.GetSFXName(4, 1), "");
}

TEST_F(TableLoader, ReadsSceneSettingsAndCardDrops) {
    SceneRenderTable scenes("scenes");
    scenes.ParseText(
        "Table: 1\nCave,1,2,FF000080,3,0.5,10,90,00FF00FF,4,5\nCave,0,0,0,0,0,0,0,0,0,0\n12,0,0,0,0,0,0,0,0,0,0");
    EXPECT_THAT(scenes.Data().keys(), ElementsAre("Cave"));
    const SceneRenderEntry& cave = *scenes.Data().at("Cave");
    EXPECT_EQ(cave._cFogColor, Color::fromBytes(255, 0, 0, 128));
    EXPECT_EQ(cave._cAmbientLight, Color::green);
    EXPECT_THAT((List<float>{cave._fFogDensity, cave._fFogStart, cave._fFogEnd}), ElementsAre(0.5f, 10, 90));
    EXPECT_THAT((List<int>{cave._iDayOrNight, cave._iFog, cave._iFogMode, cave._iCondition, cave._iLocation}),
                ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THROW(SceneRenderEntry::ConverToColor("#FF0000"), Fault);

    Game::CardDropTable cards("cards");
    cards.ParseText("Table: 1\n1,501,2,700\n2,502,1,1000\n1,503,4,300");
    ASSERT_EQ(cards.Data().at(1).size(), 2);
    const Game::CardDropInfo& card = *cards.Data().at(1)[1];
    EXPECT_THAT((List<int>{card.m_CardInfoID, card.m_Level, card.m_DropChance}), ElementsAre(503, 4, 300));
}

} // namespace
