#pragma once
#include "engine/scene/Scenes.h"
#include "game/foundation/CDaemonOf.h"

/// The app-wide daemon: tells of scene loads and of the app's life, and calls back later for code that has no
/// component of its own or must outlive its scene.
///
/// A deferred call may run inside the call that asks for it, before its handle is stored. It also runs when its owner
/// has been destroyed meanwhile: cancel it, or test `isDestroyed()` in it.
class CDaemon : public CDaemonOf<CDaemon> {
public:
    using Condition = Callback<bool()>;

    /// Holds each handler once, and creates the daemon so that it is raised.
    struct LevelLoadedEvent {
        void operator+=(const Action& handler) const;
        void operator-=(const Action& handler) const;
    };
    /// Actions that run once, in the next update of the daemon.
    struct ActionQueue {
        void operator+=(const Action& action) const;
        void operator-=(const Action& action) const;
    };

    /// After every load that replaces the scene.
    static constexpr LevelLoadedEvent onLevelWasLoaded{};
    static constexpr ActionQueue calledFromMainThread{};

    // These are raised only once the daemon exists.

    /// After the next load that replaces the scene; then it is emptied.
    static inline Event<void()> onLevelWasLoadedOnce;
    /// Handlers of these three save state, so one that fails is logged and the others still run.
    static inline Event<void(bool focused)> onApplicationFocus;
    static inline Event<void(bool paused)> onApplicationPause;
    static inline Event<void()> onApplicationQuit;
    /// Draws developer GUI: in every frame, and in the current frame only.
    static inline Event<void()> onGUI, onGUIOnce;

    static bool isQuitting() { return quitting; }
    /// After the largest `int` comes 0.
    static inline int frameCount = 0;

    // Deferred calls. Each answers the handle for `CancelCall`.

    /// After that much game time, or real time without `timeScale`; no real time at all means at once.
    static Routine DelayCall(float seconds, Action callback, bool timeScale = true);
    /// Once, as soon as the condition holds; it is tested at once and then in every frame.
    static Routine UntilCall(Condition condition, Action callback);
    /// At once and in every frame, until the condition fails.
    static Routine WhileCall(Condition condition, Action callback);
    static Routine WhileCallOnFrameEnd(Condition condition, Action callback);
    static Routine CallAfterOneFrame(Action callback) { return CallAfterFrames(1, std::move(callback)); }
    /// At once for 0 frames or less.
    static Routine CallAfterFrames(int frames, Action callback);
    static Routine CallOnFrameEnd(Action callback);
    static void CancelCall(const Routine& call) { call.stop(); }
    /// A callback keeps its owner in memory, so every one that is set can be called.
    static bool IsValid(const AnyCallback& callback) { return static_cast<bool>(callback); }

    static Wait waitForEndOfFrame() { return frameEnd(); }

    /// Back to the state before the first use; runs when the app has shut down.
    static void ForgetSession();

private:
    static const Type description;

    void whenStarted() override;
    void whenFocused(bool focused) override;
    void whenPaused(bool paused) override;
    void whenQuitting() override;
    void update() override;
    void drawGui() override;

    void OnSceneLoaded(const std::string& name, SceneMode mode);

    Routine CallAfterWait(Wait wait, int times, Action callback);
    Routine CallUntil(Condition condition, Action callback);
    Routine CallWhile(Condition condition, Action callback, RoutineStep step);

    static inline bool quitting = false;
    static inline List<Action> mainThreadActions;

    Event<void()> onLevelWasLoaded_;
};
