#pragma once
#include "engine/display/Image.h"

namespace engine {

enum class DisplayMode {
    window,
    headless, ///< draws into memory; needs no display
};

enum class Orientation { automatic, landscapeLeft, landscapeRight, portrait, portraitUpsideDown };

/// Which way up the game asks a device to show it. A desktop doesn't turn.
struct DisplayRotation {
    Orientation orientation = Orientation::automatic;
    /// The ways that `automatic` may choose.
    bool toLandscapeLeft = true, toLandscapeRight = true, toPortrait = false, toPortraitUpsideDown = false;
};

/// The game's window with its OpenGL 3.3 context. The screen has a size even while no window is open, so that layout
/// and hit tests work without graphics. Screen points are pixels from the lower left corner.
class Display {
public:
    static Result<> open(DisplayMode mode, const std::string& title);
    static void close();
    /// True while the graphics driver may be called.
    static bool hasGraphics() noexcept;
    /// The driver has no graphics card, and draws every pixel on the processor.
    static bool drawsInSoftware() noexcept;
    /// Counts the openings: what the driver made under another number is gone.
    static int contextNumber() noexcept;

    static int width() noexcept;
    static int height() noexcept;
    static Vec2 size() noexcept { return {static_cast<float>(width()), static_cast<float>(height())}; }
    static float dotsPerInch() noexcept;
    static void resize(int width, int height);
    /// Takes over the size that the player has dragged the window to.
    static void followWindowSize();
    /// The size that it has, or returns to, outside the full screen.
    static Vec2 windowedSize() noexcept;
    /// What the first monitor has room for beside the desktop's bars; zero when that is unknown.
    static Vec2 monitorSize();
    static void setFullScreen(bool full);
    static bool isFullScreen();
    /// Keeps the screen from dimming while nobody touches it, as long as the window has the focus.
    static void setStaysAwake(bool awake);
    static bool staysAwake() noexcept;
    /// The window has won or lost the focus.
    static void followFocus();

    /// Starts a frame with a black screen.
    static void clear();
    /// What the current frame has drawn. Call it at the frame's end, before `present`.
    static Image capture();
    static void present();

    /// Frames a second that the app aims at.
    static inline int targetFrameRate = 60;
    static inline DisplayRotation rotation;
};

} // namespace engine
