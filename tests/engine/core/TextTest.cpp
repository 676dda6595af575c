#include "tests/support/EngineTest.h"

namespace {

TEST(Text, CountsAndCutsBySixteenBitUnits) {
    const std::string text = "a黎😀z";
    EXPECT_EQ(unitCount(text), 5);
    EXPECT_EQ(fromUnits(toUnits(text)), text);
    EXPECT_EQ(unitRange(text, 1, 3), "黎😀");
    EXPECT_EQ(unitRange(text, 1, 2), "黎\uFFFD");
    EXPECT_EQ(unitRange(text, 9), "");
    EXPECT_EQ(toUnits("\xC0\xE9\x80z\xED\xA0\x80"), u"\uFFFD\uFFFDz\uFFFD");
}

TEST(Text, ParsesWholeNumbersOnly) {
    EXPECT_EQ(parseInt(" +12 "), 12);
    EXPECT_EQ(parseInteger("-9000000000"), -9000000000);
    EXPECT_EQ(parseFloat("1.5e2"), 150.f);
    for (const char* wrong : {"", "12x", "1 2", "+-1", "1.5", "2147483648"})
        EXPECT_EQ(parseInt(wrong), std::nullopt) << wrong;
}

TEST(Text, SplitsAndReplaces) {
    EXPECT_THAT(split("a,;b,", ",;"), ElementsAre("a", "", "b", ""));
    EXPECT_THAT(split("a,;b,", ",;", EmptyPieces::drop), ElementsAre("a", "b"));
    EXPECT_EQ(replaceAll("%n and %n", "%n", "%n%n"), "%n%n and %n%n");
}

TEST(Format, FillsPlaces) {
    const std::pair<std::string, const char*> cases[] = {
        {formatText("{1}{0}{1}", 'a', true), "trueatrue"},
        {formatText("{0} {1} {2}", 0.1f, 1e7, -3), "0.1 10000000 -3"},
        {formatText("[{0,4}][{0,-4}]", "黎明"), "[  黎明][黎明  ]"},
        {formatText("{0:00}:{1:D3} {2:X2}{2:x}", 7, -5, 11), "07:-005 0Bb"},
        {formatText("{0:N0} {0:#,##0.0}", 1234567), "1,234,567 1,234,567.0"},
        {formatText("{0:F2} {1:F0} {2:F1} {3:F1}", 2.675, 2.5f, 99.96, -0.04), "2.68 3 100.0 0.0"},
        {formatText("{0:0.##} {1:0.##} {2:#.0}", 1.5, 2.0, 0.25), "1.5 2 .3"},
        {formatText("{{0}} {1} {x} {", 5), "{0} {1} {x} {"},
    };
    for (const auto& [made, expected] : cases) EXPECT_EQ(made, expected);
}

TEST(Json, ReadsWhatItWritesInTheOrderOfTheText) {
    const std::string text = R"({"z":[1,-2.5,true,null],"a":{"黎":"\"\n"},"id":9007199254740993,"e":[]})";
    const Value value = *parseJson(text);
    EXPECT_EQ(toJson(value), text);
    EXPECT_EQ(*parseJson(toJson(value, JsonLayout::indented)), value);
    EXPECT_EQ(value["id"].integer(), 9007199254740993);
    EXPECT_TRUE(value["a"]["missing"]["deeper"].isNone());
    EXPECT_EQ(toJson(ValueList{0.1f, NAN, "\xFF"}), "[0.1,null,\"\uFFFD\"]");
}

TEST(Json, NamesThePlaceOfAFaultButNotTheInput) {
    const Result<Value> broken = parseJson("{\n\"token\": \"secret\n}");
    EXPECT_THAT(broken.error(), HasSubstr("line 3"));
    EXPECT_THAT(broken.error(), testing::Not(HasSubstr("secret")));
    EXPECT_FALSE(parseJson(std::string(100000, '[')));
    EXPECT_FALSE(parseJson(""));
    EXPECT_FALSE(parseJson(std::string("123\0", 4)));
    const std::string brackets(deepestJsonNesting, '[');
    EXPECT_FALSE(isJsonNestedTooDeeply(concat(brackets, R"("\"[{")")));
    EXPECT_TRUE(isJsonNestedTooDeeply(concat(brackets, R"("\\",{)")));
}

TEST(Value, ConvertsOrSaysThatItCant) {
    EXPECT_EQ(Value("12").integer(), 12);
    EXPECT_EQ(Value(2.9).integer(), 2);
    EXPECT_TRUE(Value("True").flag());
    EXPECT_EQ(Value(1e300).toInteger(), std::nullopt);
    EXPECT_THROW(Value("twelve").number(), Fault);

    const Value original = ValueMap{{"bag", ValueList{1}}};
    const Value shared = original, separate = original.deepCopy();
    original["bag"].list().add(2);
    EXPECT_EQ(shared, original);
    EXPECT_EQ(separate["bag"].list().size(), 1);
}

TEST(Files, NamesThatLeaveTheirFolderAreKnown) {
    for (const char* safe : {"a", "a/b.c", "a..b/..c"}) EXPECT_TRUE(staysInsideFolder(safe)) << safe;
    for (const char* unsafe : {"", "/etc", "..", "a/../..", "a\\b", "c:a"})
        EXPECT_FALSE(staysInsideFolder(unsafe)) << unsafe;
}

} // namespace
