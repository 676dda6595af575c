#pragma once
#include "engine/core/Core.h"

namespace engine {

/// The moments at which the engine's other layers do their work, in the order of a frame.
enum class FramePhase {
    input,     ///< after requested scenes are loaded and new components started: devices, network replies
    pointers,  ///< touches and keys reach the widgets
    physics,   ///< once for each physics step, after the components' `physicsUpdate`
    animation, ///< after updates, delayed calls and routines
    layout,    ///< after the late updates, when everything stands in its place: sound, the state for other devices
    draw,      ///< cameras by depth; only in frames that are drawn
    guiBegin,  ///< before the components' `drawGui`; in frames that are drawn, and while `runsGuiUndrawn`
    guiEnd,    ///< after them
    leave,     ///< the app pauses or quits, and the components have been told
    shutdown,  ///< once, when every object has been destroyed
    count,
};

/// Lets a layer work in every frame. Define one as a constant beside its function; hooks of one phase run in no
/// particular order.
struct FrameHook {
    FrameHook(FramePhase phase, void (*work)());
};

/// Frames that nobody looks at aren't drawn; everything else happens in them as usual.
enum class Drawing { skip, draw };

/// The order of a frame, and the life of the app around the frames.
///
/// The game has no loop of its own: the app, or a test, calls `step`, and everything happens inside that call. A frame
/// loads the scenes that were asked for, delivers input and replies, steps the physics, calls `update`, resumes
/// routines, plays animation, calls `lateUpdate`, draws, and last removes what was destroyed. A layer of the engine
/// joins in through a `FrameHook`; the game's code through the handlers of its components.
class FrameLoop {
public:
    /// Runs one frame that comes `seconds` after the last.
    static void step(float seconds, Drawing drawing);
    /// Whether the frame under way is one that is drawn; for those who prepare pictures for it.
    static bool willDraw() noexcept { return frameDrawing == Drawing::draw; }
    /// For a GUI that has to answer input also while nobody looks.
    static inline bool runsGuiUndrawn = false;

    /// Tells the components, lets the server hear what they report, and saves the preferences. The app runs no frames
    /// while it is paused.
    static void setPaused(bool paused);
    static bool isPaused() noexcept;
    static void setFocused(bool focused);

    /// Asks the app to end after this frame.
    static void requestQuit() noexcept;
    static bool isQuitRequested() noexcept;
    /// Tells the components, destroys everything and saves the preferences.
    static void shutDown();

private:
    static void stepPhysics();
    template<class F> static void tellComponents(const char* handlerName, F tell);

    static inline Drawing frameDrawing = Drawing::skip;
};

} // namespace engine
