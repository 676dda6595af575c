/*
 * Checks the window's size: four fifths of the monitor at first, a fixed one without a monitor,
 * later the kept one.
 */
#include "engine/app/WindowMemory.h"

#include "engine/display/Display.h"
#include "tests/support/EngineTest.h"

namespace {

using WindowMemoryTest = EngineTest;

TEST_F(WindowMemoryTest, SuitsTheMonitorAtFirstAndThenRecallsWhatFits) {
    EXPECT_EQ(WindowMemory::sizeOn({1920, 1080}), Vec2(1536, 864));
    EXPECT_EQ(WindowMemory::sizeOn({}), Vec2(1280, 720));

    Display::resize(1700, 700);
    WindowMemory::keep();
    EXPECT_EQ(WindowMemory::sizeOn({1920, 1080}), Vec2(1700, 700));
    // Each side is limited by itself: 1700 shrinks to 1366, while 700 fits.
    EXPECT_EQ(WindowMemory::sizeOn({1366, 768}), Vec2(1366, 700));
}

} // namespace
