#pragma once
#include "engine/display/Display.h"
#include "game/foundation/Engine.h"

/// The screen as the game sees it: its size in pixels, its density, and changes of the resolution.
class Screen {
public:
    struct Resolution {
        int width = 0, height = 0, refreshRate = 0;
        friend bool operator==(Resolution, Resolution) = default;
    };

    static constexpr int neverSleep = -1, systemSleepTimeout = -2;

    static int width() { return Display::width(); }
    static int height() { return Display::height(); }
    static Resolution currentResolution() { return {width(), height(), Display::targetFrameRate}; }
    /// A window takes any size, so only the present one is listed.
    static List<Resolution> resolutions() { return {currentResolution()}; }
    static bool fullScreen() { return Display::isFullScreen(); }
    static void SetFullScreen(bool full) { Display::setFullScreen(full); }

    /// `onSetResolution` follows once the size is in effect, which may be inside the call. A later call replaces one
    /// that still waits. A refresh rate of 0 leaves the rate alone.
    static void SetResolution(int width, int height, bool fullscreen, int preferredRefreshRate = 0);
    static inline Event<void()> onSetResolution;
    /// The size before the first change.
    static float physicalWidth() { return PhysicalSize().x; }
    static float physicalHeight() { return PhysicalSize().y; }

    /// The display's dots per inch; 132 when it doesn't tell.
    static float dpi();
    /// The same for the game's pixels: half of it at half the resolution.
    static float logicalDpi();

    static int sleepTimeout() { return Display::staysAwake() ? neverSleep : systemSleepTimeout; }
    static void SetSleepTimeout(int timeout) { Display::setStaysAwake(timeout == neverSleep); }

    // How a device that can be turned shows the game

    static inline Orientation& orientation = Display::rotation.orientation;
    static inline bool& autorotateToLandscapeLeft = Display::rotation.toLandscapeLeft;
    static inline bool& autorotateToLandscapeRight = Display::rotation.toLandscapeRight;
    static inline bool& autorotateToPortrait = Display::rotation.toPortrait;
    static inline bool& autorotateToPortraitUpsideDown = Display::rotation.toPortraitUpsideDown;

    /// Back to the state before the first use; runs when the app has shut down.
    static void ForgetSession();

private:
    static Vec2 PhysicalSize();

    static inline Routine untilCall;
    static inline std::optional<Vec2> physicalSize;
};
