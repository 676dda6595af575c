#pragma once
#include "engine/core/Core.h"
#include "engine/input/Key.h"

namespace engine {

/// A finger on the screen. The mouse is one too while its left button is down.
struct Touch {
    enum class Phase { began, moved, still, ended, cancelled };
    static constexpr int mouseId = -1;

    int id = 0;
    Phase phase = Phase::began;
    Vec2 position; ///< in pixels from the lower left corner
    Vec2 delta;    ///< since the last frame

    bool isOver() const noexcept { return phase == Phase::ended || phase == Phase::cancelled; }
};

enum class InputDevice { keyboardAndMouse, touchScreen, controller };

/// What the player is doing in this frame.
///
/// Devices and the scripted player post what happens; it shows from the next frame on. A press and its release never
/// fall into one frame, however fast they come.
class Input {
public:
    static const List<Touch>& touches() noexcept;
    /// Where the mouse hovers; nothing until it has been moved.
    static std::optional<Vec2> mousePosition() noexcept;
    /// Notches of the wheel, away from the player being positive.
    static float scroll() noexcept;

    static bool isHeld(Key key) noexcept;
    static bool wasPressed(Key key) noexcept;
    static bool wasReleased(Key key) noexcept;
    /// Pressed in this frame, or repeated by the keyboard while it is held: for editing and menus.
    static bool wasTyped(Key key) noexcept;
    /// The characters entered in this frame.
    static const std::string& typedText() noexcept;
    static float axis(Axis axis) noexcept;
    /// A finger, a key or a button is down, or a controller's stick or trigger is off its rest.
    static bool isAnythingHeld() noexcept;
    /// What the player has used last, for hints that name keys.
    static InputDevice lastDevice() noexcept;

    /// The names of the game controllers that are plugged in.
    static List<std::string> controllers();
    /// Brings up the on-screen keyboard or the input method, where the device has one. The latter shows what it has to
    /// offer below `field`, which is in pixels from the lower left corner.
    static void beginTextEntry(const Rect& field = {});
    static void endTextEntry();

    /// For an overlay that lies in front of the game. It runs when a frame's input has arrived, sees all of it, and may
    /// then keep some from everybody else for that frame.
    static inline void (*intercept)() = nullptr;
    static void withholdTouch(int id);
    static void withholdScroll() noexcept;
    /// The keys and the typed text.
    static void withholdKeys() noexcept;

    static void postTouch(int id, Touch::Phase phase, Vec2 position);
    static void postMouseMove(Vec2 position);
    static void postScroll(float notches);
    static void postKeyDown(Key key);
    static void postKeyUp(Key key);
    static void postText(std::string text);
    static void postAxis(Axis axis, float value);
};

} // namespace engine
