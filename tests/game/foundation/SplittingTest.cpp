#include "game/foundation/text/GUtCmdLineParser.h"
#include "game/foundation/text/Utility.h"
#include "tests/support/EngineTest.h"

namespace {

using GLib::GUtCmdLineParser;
using GLib::Utility;

/// Every loose argument in angle brackets, then every command with its arguments so.
std::string outlineOf(const GUtCmdLineParser& parser) {
    std::string outline;
    for (const std::string& argument : parser.m_sArgs) outline += concat("<", argument, ">");
    for (const GUtCmdLineParser::CCommand& command : parser.m_sCmds) {
        outline += " " + command.m_sCommand;
        for (const std::string& argument : command.m_arArgs) outline += concat("<", argument, ">");
    }
    return outline;
}

TEST(SplittingTest, Fields) {
    const std::pair<const char*, List<std::string>> cases[] = {
        {"a,,b", {"a", "b"}},
        {"a,\"\",b", {"a", "", "b"}},
        {"two words, 'x, \"y'", {"twowords", "x, \"y"}},
        {"lost\"kept\",b", {"kept", "b"}},
        {"a,\"open, end", {"a", "open, end"}},
        {" \t ", {"\t"}},
    };
    for (const auto& [line, fields] : cases) EXPECT_EQ(Utility::StringSplit(line, ','), fields) << line;
}

TEST(SplittingTest, ReadingUpToAMarkOutsideBrackets) {
    const std::pair<std::string_view, int> cases[] = {
        {"ab'c", 2}, {"(')\"'\"<{[']}>'c", 13}, {")'c", 3}, {")('c", 2}, {"", 0}};
    for (const auto& [text, stop] : cases) {
        int end = -1;
        EXPECT_EQ(Utility::StringReadUntilEx(text, 0, '\'', end), text.substr(0, stop));
        EXPECT_EQ(end, stop) << text;
    }
    int end = -1;
    EXPECT_EQ(Utility::StringReadUntil("ab", 5, ',', end), "");
    EXPECT_EQ(end, 5);
}

TEST(SplittingTest, CommandLines) {
    const std::pair<const char*, const char*> cases[] = {
        {"one  two", "<one><><two>"},
        {"well-known -quiet", "<well-known> quiet"},
        {"\"two words\"'f(\"'\")'", "<two words><f(\"'\")>"},
        {"-size 960,,640 -title \"Two words\" 'x' end", " size<960><><640> title<Two words><x><end>"},
        {"-say \"a-b\"", " say<a> b"},
        {"--x -", " x"},
    };
    for (const auto& [line, outline] : cases) {
        GUtCmdLineParser parser;
        parser.Parse(line, '-');
        EXPECT_EQ(outlineOf(parser), outline) << line;
    }
}

TEST(SplittingTest, AProgramsArgumentsStayWhole) {
    GUtCmdLineParser parser;
    parser.Parse(6, {"my game", "/open", "two words", "And more", "/quiet", "/last", "/ignored"}, '/');
    EXPECT_EQ(outlineOf(parser), "<my game> open<two words><And more> quiet last");
    EXPECT_EQ(parser.ToLine(), "my game /open two words And more /quiet /last ");

    int index = -1;
    EXPECT_TRUE(parser.FindCommand("open")->FindArgument("AND MORE", index));
    EXPECT_EQ(index, 1);
    EXPECT_FALSE(parser.FindCommand("Open"));
}

TEST(SplittingTest, AsksTheSystem) {
    EXPECT_THAT(Utility::GetCommandLine(), HasSubstr("dawnbrand-tests"));
    EXPECT_EQ(Utility::GetNetworkPhysicAddress("127.0.0.1"), "000000000000");
    EXPECT_EQ(Utility::GetNetworkPhysicAddress("192.0.2.999"), "");
}

} // namespace
