/*
 * Parses small configuration texts and compares the dump, the typed reads and the reported errors
 * with what is expected. Dumps give labels in capitals and in sorted order, and blocks likewise
 * with the unnamed one first, so the expected texts do not follow the order of the input.
 */
#include "game/foundation/logging/GUtDebug.h"
#include "game/foundation/text/GUtConfiguration.h"
#include "tests/support/EngineTest.h"

namespace {

using GLib::GUtConfiguration;

class ConfigurationTest : public EngineTest {
protected:
    static GUtConfiguration read(std::string_view text) {
        GUtConfiguration configuration;
        configuration.AppendString(text);
        return configuration;
    }
};

TEST_F(ConfigurationTest, ReadsTheFormat) {
    // A repeated label appends, so B = 3 joins b = 1. An empty value in the middle stays, but a
    // trailing one goes. Text before an opening quote is lost, while text after the closing one is
    // joined on. An unclosed quote ends with its line.
    const std::pair<const char*, const char*> cases[] = {
        {" # only a comment\r\n", "[]\n"},
        {"\xEF\xBB\xBFmode = a;", "[]\nMODE = a;\n"},
        {"b = 1; a = 2; B = 3;", "[]\nA = 2;\nB = 1, 3;\n"},
        {"a = 1,,2; none = ; b = 1,;", "[]\nA = 1, , 2;\nB = 1;\n"},
        {"two words = x y=[z];", "[]\nTWOWORDS = xy=[z];\n"},
        {"a = lost\"x #,; y\"z;", "[]\nA = x #,; yz;\n"},
        {"a = \"open\r\n more;", "[]\nA = openmore;\n"},
        {"a = 1, dropped # comment\n 2;", "[]\nA = 1, 2;\n"},
        {"[z] a = 1; glued[ b] c = 2; [] d = 3;", "[]\nD = 3;\n[GLUED B]\nC = 2;\n[Z]\nA = 1;\n"},
    };
    for (const auto& [text, dump] : cases) EXPECT_EQ(read(text).Dump(), dump) << text;
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(ConfigurationTest, ReportsWhatItCannotReadWithItsLine) {
    List<std::string> printed;
    // The handler writes to a local list, so it is detached before the test returns.
    GLib::GUtDebug::AttachEvent(
        {nullptr, [&printed](const std::string& line, GLib::DebugLevel) { printed.add(line); }});
    EXPECT_EQ(read("a = 1;\n\n[open\nb = 2;").Dump(), "[]\nA = 1;\n");
    EXPECT_EQ(read("a = 1;\nb = 2\n").Dump(), "[]\nA = 1;\n");
    GLib::GUtDebug::AttachEvent(nullptr);

    EXPECT_THAT(printed, ElementsAre("GUtConfiguration expect ']'"));
    EXPECT_THAT(logged, ElementsAre(HasSubstr("line 3"), HasSubstr("line 2")));
}

TEST_F(ConfigurationTest, TypedReadsFallBackOnlyForMissingLabels) {
    GUtConfiguration settings = read("rate = +60, 30; scale = \"1,000.5\"; on = TRUE; word = x; [Dev] rate = 5;");
    EXPECT_EQ(settings.GetExt("Rate", 0), 60);
    EXPECT_EQ(settings.GetExt("scale", 0.f), 1000.5f);
    EXPECT_TRUE(settings.GetExt("on", false));
    EXPECT_EQ(settings.GetExt("missing", "default"), "default");
    // A label that exists but cannot be converted throws; the default is not used.
    EXPECT_THROW(settings.GetExt("word", 0), Fault);
    EXPECT_THROW(settings.GetExt("rate", false), Fault);

    EXPECT_EQ(settings.GetExt2("dev", "rate", 0), 5);
    // Asking for an absent block creates it, which is why NEW appears in the list below.
    EXPECT_EQ(settings.GetExt2("new", "word", "default"), "default");
    EXPECT_THROW(settings.GetExt2("dev", "rate", false), Fault);
    EXPECT_EQ(settings.GetBlockName(), "");
    EXPECT_THAT(settings.GetAllBlockName(), ElementsAre("", "DEV", "NEW"));
}

TEST_F(ConfigurationTest, ChangesReachTheStoredLists) {
    GUtConfiguration settings = read("a = 1, 2;");
    settings.GetParams("a").add("3");
    settings.GetParams("missing").add("lost");
    // Set replaces just the first value: 1, 2, 3 becomes 0, 2, 3.
    settings.Set("a", "0");
    settings.Set("b", "new");

    EXPECT_EQ(settings.DumpCurrentBlock(), "A = 0, 2, 3;\nB = new;\n");
    EXPECT_THAT(settings.GetParams("missing"), IsEmpty());
}

TEST_F(ConfigurationTest, MergingReplacesOnlyWhenAllowed) {
    GUtConfiguration ours = read("[x] b = 1;"), theirs = read("[x] a = 2; b = 3, 4; c = 5;");
    theirs.m_sFile = "theirs.txt";

    // Labels are merged in order and nothing is rolled back: A is copied, B clashes and throws, C
    // is not reached.
    EXPECT_THROW(ours.AppendConfig(theirs, false, false), Fault);
    EXPECT_EQ(ours.Dump(), "[]\n[X]\nA = 2;\nB = 1;\n");
    ours.AppendConfig(theirs, true, true);
    EXPECT_EQ(ours.Dump(), theirs.Dump());
    EXPECT_EQ(ours.m_sFile, "theirs.txt");
}

} // namespace
