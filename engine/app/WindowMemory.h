#pragma once
#include "engine/core/Core.h"

namespace engine {

/// The window's size and mode, kept in the preferences from one run to the next.
struct WindowMemory {
    /// The size of the last run as far as the monitor has room for it; at first, 16:9 over most of the monitor.
    static Vec2 sizeOn(Vec2 monitor);
    static bool wasFullScreen();
    /// Notes how the window is now.
    static void keep();
};

} // namespace engine
