#pragma once
#include "engine/core/List.h"
#include "engine/core/Object.h"

#include <coroutine>
#include <exception>

namespace engine {

/// Something that takes time, such as a request or a scene load. A routine can `co_await` a reference to it.
class Pending : public Object {
public:
    virtual bool isDone() const = 0;
};

/// The moments of a frame at which waiting routines go on.
enum class RoutineStep : std::uint8_t { frame, physics, frameEnd };

/// What a routine waits for. Every wait suspends, also one of 0 seconds or for something that is done already.
struct Wait {
    RoutineStep step = RoutineStep::frame;
    float scaledSeconds = 0;
    float realSeconds = 0;
    Ref<Pending> pending = nullptr;
};

/// Goes on in the next frame, after its updates.
inline Wait nextFrame() noexcept { return {}; }
/// Goes on when the current frame has been drawn.
inline Wait frameEnd() noexcept { return {.step = RoutineStep::frameEnd}; }
inline Wait physicsStep() noexcept { return {.step = RoutineStep::physics}; }
/// Goes on in the first later frame in which that much game time has passed.
inline Wait seconds(float duration) noexcept { return {.scaledSeconds = duration}; }
/// The same by the real clock, which runs while game time stands still.
inline Wait realSeconds(float duration) noexcept { return {.realSeconds = duration}; }

/// A member function that runs over many frames, and the handle to stop it.
///
///     Routine Door::open() {
///         co_await seconds(0.5f);
///         while (turn(3) < 90) co_await nextFrame();
///     }
///     run(open());
///
/// Awaiting a routine that hasn't started runs it as a part of the awaiting one: they stop and fail together.
/// Parameters are taken by value and lambdas can't be routines, because a routine outlives its caller.
class Routine {
public:
    class promise_type;
    class State;

    /// No routine; it counts as done.
    Routine() noexcept = default;

    /// Ended, failed or stopped.
    bool isDone() const noexcept;
    /// Runs the first step at once. Components use `Component::run`, which also ends the routine with its object.
    void start() const;
    /// A routine that stops itself runs on to its next wait.
    void stop() const;
    friend bool operator==(const Routine&, const Routine&) = default;

    /// Lets the routines go on that wait for this step. The frame loop calls it.
    static void resumeAll(RoutineStep step);
    /// Lets those go on at once that wait for `pending`, between two frames.
    static void resumeAfter(const Pending& pending);
    static void stopAll();

private:
    Ref<State> state;
};

/// The running side of a routine.
class Routine::State final : public Object {
public:
    State(std::coroutine_handle<> frame, const char* function) noexcept : frame(frame), function(function) {}
    ~State() override;

    bool isDone() const noexcept { return !frame; }
    void resume();
    void stop();
    void park(Wait wait);
    /// Starts `other` when nobody has; false when it is done by then and there is nothing to wait for.
    bool follow(const Ref<State>& other);
    /// Raises the failure of the part that was awaited, if it had one.
    void endFollowing();

private:
    friend class Routine;

    void finish();

    std::coroutine_handle<> frame; ///< none once it has ended
    const char* function;
    std::exception_ptr failure;
    Ref<State> part;            ///< the routine that this one started by awaiting it
    List<Ref<State>> followers; ///< the routines that wait for this one
    bool started = false, running = false, stopping = false, isPart = false;
};

class Routine::promise_type {
public:
    /// The object whose member function this is stays in memory for as long as the routine.
    template<class... A> explicit promise_type(const Object& self, const A&...) noexcept : owner(&self) {}

    Routine get_return_object(const char* function = __builtin_FUNCTION());
    std::suspend_always initial_suspend() const noexcept { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void return_void() const noexcept {}
    void unhandled_exception() noexcept;

    struct Parking : std::suspend_always {
        State* state;
        Wait wait;
        void await_suspend(std::coroutine_handle<>) { state->park(std::move(wait)); }
    };
    struct Following : std::suspend_always {
        State* state;
        Ref<State> other;
        bool await_suspend(std::coroutine_handle<>) { return state->follow(other); }
        void await_resume() const { state->endFollowing(); }
    };
    Parking await_transform(Wait wait) { return {{}, state, std::move(wait)}; }
    Parking await_transform(Ref<Pending> pending) { return {{}, state, {.pending = std::move(pending)}}; }
    Following await_transform(const Routine& other) { return {{}, state, other.state}; }

private:
    AnyRef owner;
    State* state = nullptr;
};

} // namespace engine

/// Refuses, at compile time, routines whose parameters could die before they are used.
template<class Self, class... A> struct std::coroutine_traits<engine::Routine, Self, A...> {
    static_assert(std::is_convertible_v<Self, const engine::Object&> && std::is_reference_v<Self>,
                  "A routine is a member function of an Object.");
    static_assert(((!std::is_reference_v<A> && !std::is_same_v<A, std::string_view>) && ...),
                  "A routine takes its parameters by value.");
    using promise_type = engine::Routine::promise_type;
};
