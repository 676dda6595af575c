/*
 * Feeds small texts to the table readers and checks the cells, numbers, keys and errors that come
 * out. The TableFormat tests go from SplitCells and ConvertCell up to whole tables read by
 * ParseText or SetTextAsset; the KeyedViews tests then ask such tables for rows by one, two or
 * three keys. Errors collect until takeErrors hands them over, so a test calls it after the steps
 * whose errors it expects.
 */
#include "game/data/table/KeyedViews.h"
#include "tests/support/EngineTest.h"

namespace {

std::string TableText(int columns, std::string_view rows) {
    return concat("Table: 1\nDimension: 1, 0, ", columns, "\nRawData:\n", rows);
}

class TableFormat : public EngineTest {};
class KeyedViews : public EngineTest {};

TEST_F(TableFormat, CutsLinesIntoCells) {
    // An empty cell counts only in quotes: 7,,3 gives two cells, but with "" in the middle it
    // gives three. Outside quotes spaces vanish while tabs stay. A quote, single or double, starts
    // a cell of its own and drops the bare text before it: in it's the letters "it" are lost and,
    // with no closing quote, the rest of the line becomes one cell.
    const std::pair<const char*, List<std::string>> cases[] = {
        {"7,,3", {"7", "3"}},
        {R"(7,"",3,)", {"7", "", "3"}},
        {", ,two words,\ta ", {"twowords", "\ta"}},
        {R"("two words, kept",'say "hi"')", {"two words, kept", "say \"hi\""}},
        {R"(lost"kept"more,"a""b")", {"kept", "more", "a", "b"}},
        {"1,it's open, to the end", {"1", "s open, to the end"}},
        {"\"", {""}},
        {"", {}},
    };
    for (const auto& [line, cells] : cases) EXPECT_EQ(SplitCells(line), cells) << line;
}

TEST_F(TableFormat, ConvertsCellsStrictly) {
    EXPECT_EQ(ConvertCell<int>(" +12 "), 12);
    EXPECT_EQ(ConvertCell<unsigned>("4294967295"), 4294967295u);
    EXPECT_EQ(ConvertCell<float>("-1.5E2"), -150.f);
    EXPECT_EQ(ConvertCell<float>("1,234.5"), 1234.5f);
    for (const char* cell : {"", "12x", "1.0", "2147483648", "0x10"}) EXPECT_FALSE(ConvertCell<int>(cell)) << cell;
    for (const char* cell : {"-1", "4294967296"}) EXPECT_FALSE(ConvertCell<unsigned>(cell)) << cell;
    // Commas may group digits before the point, as in 1,234.5, but may not follow it or come
    // first.
    for (const char* cell : {"", "1.5f", "1.2,3", ",5", "nan"}) EXPECT_FALSE(ConvertCell<float>(cell)) << cell;
}

TEST_F(TableFormat, ReadsHeadersWithAnyLineEndAndLeadCharacter) {
    // Three spellings of one table. The character straight after "Table:" is not part of the
    // number, so Table:17 still gives 7. The key # is an ordinary row, and a carriage return
    // inside a quoted cell disappears.
    for (const char* text :
         {"Table: 7\nDimension:1,2,2\nID,Name\n#,\"a b\"",
          "\xEF\xBB\xBFTable:\t7\r\nDimension: 1 , 2 , 2, 9\r\nRawData:\r\nID,Name\r\n\r\n#,\"a\r b\"\r\n",
          "?Table:17\nID,Name\nDimension:1,2,2\n#,'a b'\n"}) {
        GUtTableKey1<std::string> table("t");
        EXPECT_TRUE(table.ParseText(text));
        EXPECT_THAT((List<int>{table.m_iTableID, table.m_iDimension, table.m_iRows, table.m_iNum}),
                    ElementsAre(7, 1, 2, 2));
        EXPECT_EQ(table.GetValue("#", "Name", ""), "a b");
    }
}

TEST_F(TableFormat, LeavesOutARowOfTheWrongWidth) {
    GUtTableKey0List table("steps");
    // The width is counted in cells that survive the cutting: 3,, leaves one and 4,5,6 leaves
    // three. Both rows are left out and later ones move up, so index 1 is the row 7,8.
    table.SetTextAsset(TableText(2, "A,B\n1,2\n3,,\n4,5,6\n7,8"));
    EXPECT_THAT(takeErrors(), ElementsAre("steps Error: line 6: 1 cells instead of 2", HasSubstr("line 7")));
    EXPECT_EQ(table.Count(), 2);
    EXPECT_EQ(table.GetValue(1, "A", 0), 7);
    EXPECT_EQ(table.GetValue(-1, "A", 9), 9);
    EXPECT_EQ(table.GetValue(2, "A", 9), 9);
}

TEST_F(TableFormat, StopsAtDamageAndSaysWhere) {
    const struct {
        std::string text;
        const char* place;
        int rowsKept;
    } cases[] = {
        {"\n" + TableText(2, "ID,A\n1,2"), "line 1", 0},    {"Table:\nDimension:1,1,2", "line 1", 0},
        {"Table: 1\nDimension: 1, 2", "line 2", 0},         {"Table: 1\nID,A\n1,2", "line 3", 0},
        {TableText(-3, "ID,A\n1,2"), "line 5", 0},          {TableText(3, "ID,A,A\n1,2,3"), "line 4", 0},
        {TableText(2, "ID,A\n1,2\nx,3\n4,5"), "line 6", 1},
    };
    for (const auto& [text, place, rowsKept] : cases) {
        GUtTableKey1<int> table("broken");
        table.SetTextAsset(text);
        EXPECT_EQ(table.Count(), rowsKept) << text;
        EXPECT_FALSE(table.HasKey(4));
        EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr(concat("broken Error: ", place)))) << text;

        EXPECT_TRUE(table.ParseText(TableText(2, "ID,A\n4,5")));
        EXPECT_THAT(table.GetIDList(), ElementsAre(4));
    }
}

TEST_F(KeyedViews, AnswerWhatIsMissingWithTheDefault) {
    GUtTableKey1<std::int64_t> table("item");
    EXPECT_EQ(table.GetValue(1, "Price", 9), 9);
    table.SetTextAsset(TableText(4, "ID,Price,Name,Rate\n5000000000,\"\",\"\",0.5"));

    EXPECT_EQ(table.GetValue(5'000'000'000, "Rate", 0.f), 0.5f);
    // An empty cell is no number and gives the default, yet as a string it is a real value: the
    // name is "" and not "none".
    EXPECT_EQ(table.GetValue(5'000'000'000, "Price", 9), 9);
    EXPECT_EQ(table.GetValue(5'000'000'000, "Name", "none"), "");
    // The key column is not among the labels, and labels are case-sensitive. Both questions are
    // reported, while the one put to the table before it had a text left no error.
    for (const char* label : {"ID", "name"}) EXPECT_EQ(table.GetValue(5'000'000'000, label, "none"), "none");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr(R"(no column "ID")"), HasSubstr(R"(no column "name")")));
    EXPECT_EQ(table.GetValue(1, "Name", "none"), "none");
    EXPECT_THAT(table.GetLabelList(), ElementsAre("Price", "Name", "Rate"));
    EXPECT_THAT(*table.GetDataList(5'000'000'000), ElementsAre("", "", "0.5"));
    EXPECT_FALSE(table.GetDataList(1));
}

TEST_F(KeyedViews, ReportACellThatIsNoNumberOnce) {
    GUtTableKey1<int> table("item");
    table.SetTextAsset(TableText(3, "ID,Price,Gems\n1,cheap,-1"));
    for (int i = 0; i < 2; ++i) EXPECT_EQ(table.GetValue(1, "Price", 9), 9);
    EXPECT_EQ(table.GetValue(1, "Gems", 9u), 9u);
    EXPECT_EQ(table.GetValue(1, "Price", ""), "cheap");
    EXPECT_THAT(takeErrors(),
                ElementsAre("item Error: line 5, column Price: \"cheap\" is not an integer", HasSubstr("Gems")));
}

TEST_F(KeyedViews, KeepTheOrderOfTheTextAndTheFirstOfTwoRows) {
    const std::string text = TableText(2, "ID,A\n5,10\n2,20\n5,\"\"\n5,30");
    GUtTableKey1<int> single("single", true);
    single.SetTextAsset(text);
    EXPECT_THAT(takeErrors(), ElementsAre("single Key Conflict: line 7", "single Key Conflict: line 8"));
    EXPECT_THAT(single.GetIDList(), ElementsAre(5, 2));
    EXPECT_EQ(single.GetValue(5, "A", 0), 10);

    GUtTableKey1List<int> several("several");
    several.SetTextAsset(text);
    EXPECT_THAT(several.GetIDList(), ElementsAre(5, 2));
    // The list form takes no default, so the empty cell in the middle becomes 0.
    EXPECT_THAT(several.GetValueList<int>(5, "A"), ElementsAre(10, 0, 30));
    EXPECT_THAT(several.GetValueList<int>(5, "B"), IsEmpty());
    EXPECT_EQ(several.GetValue(5, 2, "A", 9), 30);
    EXPECT_EQ(several.GetValue(5, several.GetIDCount(5), "A", 9), 9);
    EXPECT_EQ(several.GetIDCount(7), 0);
}

TEST_F(KeyedViews, FindRowsByTwoAndThreeKeys) {
    GUtTableKey2<std::string, std::string> pairs("pairs");
    pairs.SetTextAsset(TableText(3, "A,B,V\nzh,TW,1\nen,\"\",2\nzh,CN,3\nzh,TW,4"));
    EXPECT_THAT(pairs.GetID2List("zh"), ElementsAre("TW", "CN"));
    EXPECT_EQ(pairs.GetValue("zh", "TW", "V", 0), 1);
    EXPECT_TRUE(pairs.HasKey("en", ""));
    EXPECT_FALSE(pairs.HasKey("en", "TW"));
    EXPECT_EQ(pairs.GetIDCount("de"), 0);
    EXPECT_THROW(pairs.GetID2List("de"), Fault);

    GUtTableKey3<int, int, int> days("days");
    days.SetTextAsset(TableText(4, "Y,M,D,V\n1,2,9,10\n1,2,3,20\n1,4,3,30\n1,2,3,40"));
    EXPECT_THAT(days.GetID3List(1, 2), ElementsAre(9, 3));
    EXPECT_EQ(days.GetValue(1, 2, 3, "V", 0), 20);
    // The counts stay on their own level: one year, two months in it, one day in month 4 and 0 for
    // an unknown month, though three rows are kept.
    EXPECT_THAT((List<int>{days.Count(), days.GetIDCount(1), days.GetID2Count(1, 4), days.GetID2Count(1, 5)}),
                ElementsAre(1, 2, 1, 0));
    EXPECT_FALSE(days.HasKey(1, 4, 9));
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("pairs Key Conflict"), HasSubstr("days Key Conflict")));
}

TEST_F(KeyedViews, TakeANewTextOnlyAfterAReset) {
    // With false, a Clear makes the table answer from the latest text it was given: 2 and 1 again
    // after the first, key 3 after the second. With true, Clear leaves the rows as they are.
    // Either way a new text changes nothing while the old rows are still there.
    for (const bool alwaysExist : {true, false}) {
        GUtTableKey1<int> table("t", alwaysExist);
        table.SetTextAsset(TableText(2, "ID,A\n2,0\n1,0"));
        table.Clear();
        EXPECT_THAT(table.GetIDList(), ElementsAre(2, 1));
        table.SetTextAsset(TableText(2, "ID,A\n3,0"));
        EXPECT_THAT(table.GetIDList(), ElementsAre(2, 1));
        table.Clear();
        EXPECT_EQ(table.HasKey(3), !alwaysExist);

        table.Reset();
        EXPECT_GT(table.Count(), 0);
        table.SetTextAsset(TableText(2, "ID,B\n4,7"));
        EXPECT_THAT(table.GetIDList(), ElementsAre(4));
        EXPECT_THAT(table.GetLabelList(), ElementsAre("B"));
    }
}

} // namespace
