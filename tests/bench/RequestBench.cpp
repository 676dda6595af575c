#include "engine/assets/Preferences.h"
#include "game/net/CUIWebService.h"
#include "game/session/Main.h"
#include "tests/support/Measure.h"
#include "tests/support/ServerTest.h"

#include <thread>

namespace {

// No `EngineTest`: its frames would wait for the replies, and those of the game don't.
TEST(RequestBench, AHundredAtOnce) {
    constexpr int requestCount = 100;
    PracticeServer server;
    Log::leastPrinted = LogKind::warning;
    Preferences::open(server.dataFolder() + "/preferences.json");
    server.logIn();
    Main::GetMachineID();

    int answered = 0;
    const auto sendAll = [&] {
        for (int i = 0; i < requestCount; ++i)
            CUIWebService::NoCheckRequestWithConnectUI("login/test", {{"i", i}}, -1, true,
                                                       {nullptr, [&](const auto&) { ++answered; }});
    };
    reportBudget("sending 100 requests", millisecondsOf(sendAll, 1), 16);

    double longestFrame = 0;
    for (int i = 0; i < 1000 && answered < requestCount; ++i) {
        longestFrame = std::max(longestFrame, millisecondsOf([] { FrameLoop::step(1.f / 60, Drawing::skip); }, 1));
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
    }
    EXPECT_EQ(answered, requestCount);
    reportBudget("longest frame while they are out", longestFrame, 4);
    FrameLoop::shutDown();
}

} // namespace
