#include "game/foundation/logging/Assert.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/foundation/logging/Logger.h"
#include "game/foundation/logging/StringLoggingExtensions.h"
#include "tests/support/GameTest.h"

namespace {

class LoggingTest : public GameTest {
protected:
    std::string writtenByTheBattle() {
        logged.clear();
        DebugFight::LogError("error");
        DebugFight::LogWarning("warning");
        DebugFight::Log("log");
        DebugFight::LogTemp("temp");
        DebugFight::LogException(Fault("exception"));
        takeErrors();
        return join(logged, " ");
    }
};

TEST_F(LoggingTest, TheModeDecidesWhatTheBattleWrites) {
    using enum DebugFight::DebugModeType;
    EXPECT_EQ(writtenByTheBattle(), "error warning log exception");
    for (const auto& [mode, written] : {std::pair{None, ""},
                                        {Error, "error exception"},
                                        {ErrorWarning, "error warning exception"},
                                        {NoWarning, "error log"},
                                        {Develop, "error warning temp exception"}}) {
        DebugFight::DebugMode = mode;
        EXPECT_EQ(writtenByTheBattle(), written);
    }
}

TEST_F(LoggingTest, TheServerSwitchesTheBattleLog) {
    DebugFight::init();
    EXPECT_EQ(writtenByTheBattle(), "error exception");
    setSwitch(10012);
    DebugFight::init();
    EXPECT_EQ(writtenByTheBattle(), "error warning log exception");
}

TEST_F(LoggingTest, SuppressedKindsAreDropped) {
    logged.clear();
    Logger::SuppressFlag = Logger::Kind::Error | Logger::Kind::Log;
    Logger::Log("log");
    Logger::LogError("error");
    Logger::LogWarning(StringLoggingExtensions::Colored("hello", StringLoggingExtensions::Colors::red));

    EXPECT_THAT(logged, ElementsAre("<color=red>hello</color>"));
    EXPECT_FALSE(Logger::IsSuppressed(Logger::Kind::All));
}

TEST_F(LoggingTest, AssertionsSpeakInEveryMode) {
    DebugFight::DebugMode = DebugFight::DebugModeType::None;
    DebugFight::Assert(true);
    DebugFight::Assert(false);
    Assert::Test(true, "fine");
    guarded("here", [] { Assert::Test(false, "hp > 0"); });

    EXPECT_THAT(takeErrors(), ElementsAre("Assert == false .", "here: Assertion 'hp > 0' failed."));
}

} // namespace
