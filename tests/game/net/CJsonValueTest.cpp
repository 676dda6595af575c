/*
 * These tests pin down how the JSON wrapper turns members into C++ types, when a default applies,
 * what it makes of text that isn't JSON, and how JSON is laid out for reading. No conversion is
 * expected to throw: what doesn't fit comes back as zero, false or empty.
 */
#include "game/net/CJsonValue.h"

#include "game/net/CJsonHelper.h"

#include <gtest/gtest.h>

TEST(CJsonValue, ConvertsEveryKindOfMember) {
    struct Case {
        const char* member;
        bool flag;
        int whole;
        unsigned positive;
        std::int64_t wide;
        const char* text;
    };
    // Numbers round half to even, so 2.5 gives 2 and 3.5 gives 4, and a number outside the range
    // of its type gives 0: 3000000000 fits unsigned but not int. A string counts as true only if
    // it spells the word, so "1" is false, yet it converts to the number 1. Spaces and a sign are
    // accepted around a whole number, a decimal point isn't.
    const Case cases[] = {
        {"12", true, 12, 12, 12, "12"},
        {"-1", true, -1, 0, -1, "-1"},
        {"3000000000", true, 0, 3000000000, 3000000000, "3000000000"},
        {"2.5", true, 2, 2, 2, "2.5"},
        {"3.5", true, 4, 4, 4, "3.5"},
        {"0.30000000000000004", true, 0, 0, 0, "0.3"},
        {"1e300", true, 0, 0, 0, "1E+300"},
        {"true", true, 1, 1, 1, "True"},
        {R"(" +12 ")", false, 12, 12, 12, " +12 "},
        {R"("12.0")", false, 0, 0, 0, "12.0"},
        {R"("1")", false, 1, 1, 1, "1"},
        {R"(" TRUE ")", true, 0, 0, 0, " TRUE "},
        {"null", false, 0, 0, 0, ""},
        {R"({"a":1})", false, 0, 0, 0, ""},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.member);
        const CJsonValue json(concat(R"({"x":)", each.member, "}"));
        EXPECT_EQ(json.Get<bool>("x"), each.flag);
        EXPECT_EQ(json.Get<int>("x"), each.whole);
        EXPECT_EQ(json.Get<unsigned>("x"), each.positive);
        EXPECT_EQ(json.Get<std::int64_t>("x"), each.wide);
        EXPECT_EQ(json.Get<std::string>("x"), each.text);
    }
}

TEST(CJsonValue, DefaultStandsInOnlyForWhatIsMissingOrNull) {
    // The -1 is present, so asking for it as unsigned gives the 0 of a failed conversion and not
    // the default of 7.
    const CJsonValue json(R"({"null":null,"negative":-1})");
    EXPECT_EQ(json.Get("missing", 7), 7);
    EXPECT_EQ(json.Get("null", "none"), "none");
    EXPECT_EQ(json.Get("negative", 7u), 0u);
    EXPECT_TRUE(json.Contains("null"));
}

TEST(CJsonValue, ReadsAnErrorPageAsEmpty) {
    const CJsonValue json("<html>502</html>");
    EXPECT_TRUE(json.GetMap().empty());
    EXPECT_TRUE(json.GetList().empty());
    EXPECT_EQ(json.Get<int>("error"), 0);
    EXPECT_EQ(json.ToString(), "<html>502</html>");
}

TEST(CJsonValue, WalksListsAlsoOfATemporary) {
    List<int> ids;
    // The parsed value is a temporary, so what GetList returns must keep the entries alive through
    // the loop. The null entry has no id and takes the default of -1.
    for (const Value& entry : CJsonValue::Parse(R"([{"id":4},{"id":"5"},null])").GetList())
        ids.add(CJsonValue::CreateFromObject(entry).Get("id", -1));
    EXPECT_EQ(ids, (List<int>{4, 5, -1}));

    const CJsonValue list("[8]");
    EXPECT_EQ(list.Get<int>(0), 8);
    EXPECT_EQ(list.Get(1, 9), 9);
    EXPECT_TRUE(list.GetMap().empty());
}

TEST(CJsonHelper, BreaksLinesDownToTheDepth) {
    // The string holds an escaped quote, a comma and a brace, none of which may be taken for
    // structure. Depth 1 keeps everything on one line, depth 2 breaks the outer object only, and
    // an empty object stays closed up. Text that isn't valid comes back unchanged.
    const char* json = R"({"a":[1,2],"b":{},"c":"x\",{"})";
    EXPECT_EQ(CJsonHelper::FormatJson(json, "\t", 1), R"({"a":[1, 2], "b":{}, "c":"x\",{"})");
    EXPECT_EQ(CJsonHelper::FormatJson(json, "\t", 2), "{\n\t\"a\": [1, 2],\n\t\"b\": {},\n\t\"c\": \"x\\\",{\"\n}");
    EXPECT_EQ(CJsonValue("[[1]]").PrettyPrint(), "[\n    [\n        1\n    ]\n]");
    EXPECT_EQ(CJsonHelper::FormatJson("{oops", "\t", 2), "{oops");
}
