/*
 * Carries the window's size and mode between runs as three integer preferences. The preferences
 * must be open before sizeOn and wasFullScreen ask for them, and what keep notes reaches the disk
 * only with the next save.
 */
#include "engine/app/WindowMemory.h"

#include "engine/assets/Preferences.h"
#include "engine/display/Display.h"

namespace engine {

namespace {

constexpr std::string_view windowWidthKey = "WindowWidth", windowHeightKey = "WindowHeight",
                           fullScreenKey = "WindowFullScreen";
constexpr Vec2 firstWindowShape{16, 9}, smallestWindow{480, 320}, assumedMonitor{1600, 900};
constexpr float firstShareOfMonitor = 0.8f;

} // namespace

Vec2 WindowMemory::sizeOn(Vec2 monitor) {
    // A monitor reported as smaller than the smallest window, such as 0 by 0, would shrink the
    // results below to nothing.
    if (monitor.x < smallestWindow.x || monitor.y < smallestWindow.y) monitor = assumedMonitor;
    const Vec2 last(Preferences::integer(windowWidthKey), Preferences::integer(windowHeightKey));
    // On a first run both keys are missing and read as 0, which fails this test.
    if (last.x >= smallestWindow.x && last.y >= smallestWindow.y)
        return {std::min(last.x, monitor.x), std::min(last.y, monitor.y)};
    const float fitting = std::min(monitor.x / firstWindowShape.x, monitor.y / firstWindowShape.y);
    // Rounding the factor instead of the sides keeps exactly 16:9 in whole pixels: 1920 by 1080
    // fits 120 times, 0.8 of that is 96, and the window gets 1536 by 864.
    return firstWindowShape * std::round(fitting * firstShareOfMonitor);
}

bool WindowMemory::wasFullScreen() { return Preferences::integer(fullScreenKey) == 1; }

void WindowMemory::keep() {
    Preferences::setInteger(windowWidthKey, truncateToInt(Display::windowedSize().x));
    Preferences::setInteger(windowHeightKey, truncateToInt(Display::windowedSize().y));
    Preferences::setInteger(fullScreenKey, Display::isFullScreen() ? 1 : 0);
}

} // namespace engine
