/*
 * Starts the developer tools with the development flag, lets five frames pass and reports the
 * average of 100 frames in which none is opened.
 */
#include "game/devtools/DevTools.h"
#include "game/session/Configuration.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

using DevToolsBench = EngineTest;

TEST_F(DevToolsBench, AFrameWhileAllAreClosed) {
    DevTools::Start(Configuration::Parse("Flags = Development;"));
    frames(5);
    reportBudget("a frame of the developer tools while they are closed", millisecondsOf([&] { frames(100); }) / 100,
                 0.01);
}

} // namespace
