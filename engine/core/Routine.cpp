#include "engine/core/Routine.h"

#include "engine/core/Clocks.h"
#include "engine/core/Log.h"
#include "engine/core/types/Type.h"

namespace engine {

namespace {

struct ParkedRoutine {
    Ref<Routine::State> routine;
    Ref<Pending> pending;
    std::int64_t firstFrame;
    double scaledDue;
    double realDue;

    bool isReady(double realNow) const {
        return Clocks::frame() >= firstFrame && Clocks::scaled.hasReached(scaledDue) &&
               realNow + FrameClock::slackSeconds >= realDue && (!pending || pending->isDone());
    }
};

List<ParkedRoutine> parkedRoutines[3];

template<class F> void resumeThose(List<ParkedRoutine>& parked, F isReady) {
    // Routines that park during the walk are appended, and wait for the next one.
    const int count = parked.size();
    for (int i = 0; i < count && i < parked.size(); ++i)
        if (parked[i].routine && !parked[i].routine->isDone() && isReady(parked[i]))
            std::exchange(parked[i].routine, nullptr)->resume();
    parked.removeIf([](const ParkedRoutine& entry) { return !entry.routine || entry.routine->isDone(); });
}

} // namespace

bool Routine::isDone() const noexcept { return !state || state->isDone(); }

void Routine::start() const {
    if (state && !state->started) state->resume();
}

void Routine::stop() const {
    if (state) state->stop();
}

void Routine::resumeAll(RoutineStep step) {
    resumeThose(parkedRoutines[static_cast<int>(step)],
                [realNow = Clocks::real()](const ParkedRoutine& parked) { return parked.isReady(realNow); });
}

void Routine::resumeAfter(const Pending& pending) {
    resumeThose(parkedRoutines[static_cast<int>(RoutineStep::frame)],
                [&pending](const ParkedRoutine& parked) { return parked.pending == &pending; });
}

void Routine::stopAll() {
    for (List<ParkedRoutine>& parked : parkedRoutines)
        while (!parked.empty())
            if (const Ref<State> routine = parked.removeLast().routine) routine->stop();
}

Routine::State::~State() {
    if (!started) logError("The routine ", function, " was made but never run.");
    if (frame) frame.destroy();
}

void Routine::State::resume() {
    if (isDone()) return;
    const Ref<State> self = this;
    started = running = true;
    frame.resume();
    running = false;
    if (frame.done()) finish();
    else if (stopping) stop();
}

void Routine::State::finish() {
    std::exchange(frame, nullptr).destroy();
    for (const Ref<State>& follower : std::exchange(followers, {})) follower->resume();
}

void Routine::State::stop() {
    started = stopping = true;
    if (running || isDone()) return;
    const Ref<State> self = this;
    std::exchange(frame, nullptr).destroy();
    if (part) std::exchange(part, nullptr)->stop();
    // Whoever waited for this routine would otherwise wait for ever.
    for (const Ref<State>& follower : std::exchange(followers, {})) follower->park(nextFrame());
}

void Routine::State::park(Wait wait) {
    if (isDone()) return;
    const std::int64_t firstFrame = Clocks::frame() + (wait.step == RoutineStep::frame);
    const double realDue = wait.realSeconds > 0 ? Clocks::real() + wait.realSeconds : 0;
    parkedRoutines[static_cast<int>(wait.step)].add(
        {this, std::move(wait.pending), firstFrame, Clocks::scaled.now() + wait.scaledSeconds, realDue});
}

bool Routine::State::follow(const Ref<State>& other) {
    if (!other) return false;
    if (!other->started) {
        part = other;
        other->isPart = true;
        if (!stopping) other->resume();
    }
    if (!other->isDone()) other->followers.add(this);
    return stopping || !other->isDone();
}

void Routine::State::endFollowing() {
    const Ref<State> ended = std::exchange(part, nullptr);
    if (ended && ended->failure) std::rethrow_exception(ended->failure);
}

Routine Routine::promise_type::get_return_object(const char* function) {
    Routine routine;
    routine.state = make<State>(std::coroutine_handle<promise_type>::from_promise(*this), function);
    state = routine.state.get();
    return routine;
}

void Routine::promise_type::unhandled_exception() noexcept {
    if (state->isPart) state->failure = std::current_exception();
    else
        Log::writeException(std::current_exception(),
                            concat(owner.bound()->runtimeType().name, " routine ", state->function));
}

} // namespace engine
