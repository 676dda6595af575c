#pragma once
#include "engine/core/Core.h"

namespace engine {

class SceneObject;

/// What becomes of a delayed call that is pending when the same operation is asked for again.
enum class EarlierCall { replaced, kept };

/// Base of everything that lives on a scene object. Its constructor has no side effects: set-up belongs in the
/// handlers. A handler that fails is logged with its place and stops nothing else.
///
/// When a whole tree becomes active, `whenCreated` runs on all its components before `whenEnabled` runs on the first;
/// `whenStarted` follows before their first update. So a component prepares itself in `whenCreated`, and may rely on
/// the others from `whenEnabled` on.
///
/// What it has begun ends with it: its routines, its delayed calls, and what it listens to. `whenDestroyed` is for the
/// rest, such as an object that it has made elsewhere in the tree.
class Component : public Object {
public:
    Component() = default;
    Component(const Component&) = delete;

    /// The object it is on; also after either has been destroyed.
    SceneObject& object() const;
    int instanceId() const noexcept { return instanceId_; }

    /// The component's own switch.
    bool isEnabled() const noexcept { return enabled_; }
    void setEnabled(bool enabled);
    /// Enabled, on an active object, and not destroyed.
    bool isRunning() const noexcept { return running_; }

    /// Starts a routine; its first step runs now. It ends when the object is switched off or the component destroyed,
    /// not when the component is disabled. On an object that isn't active it is refused with an error.
    Routine run(Routine routine);
    void stopRoutines();

    /// Calls a described operation after that much game time, even while the object is off; never after the
    /// component's destruction.
    void callAfter(std::string_view operation, float delaySeconds, EarlierCall earlier = EarlierCall::replaced);
    /// The same, and then again after every interval; at most once a frame.
    void callRepeatedly(std::string_view operation, float delaySeconds, float intervalSeconds);
    bool isCallPending(std::string_view operation) const;
    void cancelCall(std::string_view operation);
    void cancelCalls();

    /// Destroys the component at the end of the frame; its object stays.
    void destroy();
    void destroyNow();

protected:
    /// Once, as soon as the object is active: inside `add` or `instantiate` when it already is. Templates have set
    /// the fields by then. It runs for a disabled component too.
    virtual void whenCreated() {}
    /// Whenever it begins to run; in a new tree, after all its components have been created.
    virtual void whenEnabled() {}
    /// Once, before its first update or late update.
    virtual void whenStarted() {}
    /// Whenever it ceases to run, also just before its destruction.
    virtual void whenDisabled() {}
    /// Only when it was created. Afterwards every described field lets go of what it holds.
    virtual void whenDestroyed() {}

    /// The object or one of its ancestors got another parent, or another place among its siblings. Only while the
    /// component runs.
    virtual void whenReparented() {}
    /// These reach every created component on an active object.
    virtual void whenPaused(bool /*paused*/) {}
    virtual void whenFocused(bool /*focused*/) {}
    virtual void whenQuitting() {}

private:
    friend class SceneObject;
    friend class FrameLoop;
    friend class Stage;
    friend class DelayedCalls;
    static const Type description;

    enum Tick : std::uint8_t { physicsTick, updateTick, lateTick, guiTick, tickCount };

    // Override these for work in every frame. The defaults take the component off the list, so it then costs
    // nothing; they are private so that no override calls them.
    virtual void physicsUpdate() { unusedTicks_ |= 1 << physicsTick; }
    virtual void update() { unusedTicks_ |= 1 << updateTick; }
    virtual void lateUpdate() { unusedTicks_ |= 1 << lateTick; }
    virtual void drawGui() { unusedTicks_ |= 1 << guiTick; }

    template<class F> void handle(const char* handlerName, F&& handler) noexcept {
        try {
            handler();
        } catch (...) {
            logFailureOf(handlerName);
        }
    }
    void logFailureOf(const char* handlerName) const noexcept;
    void createIfActive();
    void matchRunningState();

    Ref<SceneObject> object_;
    List<Routine> routines_;
    int instanceId_ = 0;
    bool enabled_ = true;
    bool created_ = false, started_ = false, running_ = false, dying_ = false;
    std::uint8_t listedTicks_ = 0, unusedTicks_ = 0;
};

} // namespace engine
