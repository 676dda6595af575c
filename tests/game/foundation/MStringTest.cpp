#include "game/foundation/text/MString.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

using MExtensions::MString;

class MStringTest : public EngineTest {};

TEST_F(MStringTest, RebuildsItsOneTextWithoutAllocating) {
    MString builder(0, 64);
    const std::string* const shown = &builder.ToString_NoGC();
    const auto rebuild = [&builder] {
        for (const int number : {0, 99'999'999, INT32_MAX, INT32_MIN}) {
            builder.ClearAppend("連擊 combo, and growing: ");
            builder.Append_Int(number);
            builder.Append('!');
            builder.ToString_NoGC();
        }
    };
    EXPECT_EQ(allocationsDuring(rebuild), 0);
    EXPECT_EQ(*shown, "連擊 combo, and growing: -2147483648!");

    builder.ClearAppend_Int(7);
    EXPECT_EQ(builder.ToString_NoGC(), "7");
    EXPECT_EQ(builder.Length(), 2);
    builder.Append("behind the end");
    EXPECT_EQ(builder.ToString_NoGC(), "7");
}

TEST_F(MStringTest, TheCapacityCountsUnitsAndTheTerminator) {
    MString builder(0, 4);
    builder.Append("曙光劍");
    EXPECT_THROW(builder.Append("😀"), Fault);
    EXPECT_EQ(builder.ToString_NoGC(), "曙光劍");

    builder.ClearAppend("full");
    EXPECT_THROW(builder.ToString_NoGC(), Fault);
    EXPECT_EQ(builder.ToString(), "full");
}

TEST_F(MStringTest, CutsRangesAndNumbers) {
    const MString id("ab123x");
    EXPECT_EQ(id.SubInt(2, 2), 12);
    EXPECT_EQ(id.SubInt(2, 4), 123);
    EXPECT_EQ(id.SubInt(4, 3), 0);
    EXPECT_EQ(id.SubInt(-1, 3), 0);
    EXPECT_EQ(MString::SubInt("111001020304", 6, 2), 2);
    EXPECT_EQ(id.SubChar(4, 8), std::u16string(u"3x\0\0", 4));
    EXPECT_EQ(id.ToString(1, 2), "b1");
    EXPECT_EQ(id.IndexOf('a', 1), -1);

    MString parts;
    parts.AppendSubString(id, 0, 2);
    parts.AppendSubString("short", 3, 9);
    parts.AppendFormat("{0:D2}", 5);
    parts.Append(parts);
    EXPECT_EQ(parts.ToString(), "ab05ab05");
}

TEST_F(MStringTest, ComparesOnlyTerminatedTexts) {
    const std::string terminated("AB\0", 3);
    MString upper("AB"), lower("ab");
    EXPECT_FALSE(upper.Compare(terminated));
    upper.ToString_NoGC();
    lower.ToString_NoGC();

    EXPECT_TRUE(upper.Compare(terminated));
    EXPECT_FALSE(upper.Compare("AB"));
    EXPECT_FALSE(lower.Compare(terminated));
    EXPECT_TRUE(lower.CompareToUpper(terminated));
}

TEST_F(MStringTest, EndsLines) {
    for (const auto& [line, ended] : {std::pair{"ab ", "ab\n"}, {"ab\u200B", "ab\n"}, {"ab", "ab\n"}, {" ", " \n"}}) {
        MString builder(line);
        builder.EndLine();
        EXPECT_EQ(builder.ToString(), ended);
    }
}

TEST_F(MStringTest, SplitsListSettings) {
    const std::pair<const char*, List<std::string>> cases[] = {
        {"[12,7,3]", {"12", "7", "3"}},
        {"[7]", {"7"}},
        {"[a, \"b\"]", {"a", " \"b\""}},
        {"[a,,b]", {"a", "", "b"}},
        {"x,[a,b],y", {"a", "b"}},
        {"[]", {}},
        {"[ ]", {}},
        {"", {}},
        {"[a,b", {}},
        {"]a,b[", {}},
    };
    for (const auto& [text, items] : cases) EXPECT_EQ(MString::ParseJsonToList(text), items) << text;
}

TEST_F(MStringTest, ReadsShakeCurvesAndLeavesBadPointsOut) {
    using Points = List<MString::CurvePoint>;
    EXPECT_EQ(MString::ParseShakeCurve("(0,-1) (0.5, .25)(2)9"), (Points{{0, 1}, {0.5f, 0.25f}, {0, 2}}));
    EXPECT_THAT(logged, IsEmpty());

    EXPECT_EQ(MString::ParseShakeCurve("(x,1)(1,2.2.2)(3,4)"), (Points{{3, 4}}));
    EXPECT_THAT(logged, ElementsAre(HasSubstr("key is not float!"), HasSubstr("value is not float!")));
}

} // namespace
