/*
 * Runs the phases of a frame in a fixed order and looks after pausing, focus and shutdown. `step`
 * alternates between the components, reached through `Stage`, and the engine's layers, reached
 * through the hooks that `FrameHook` has registered. Pause, focus and quit state live in
 * `loopState`, together with the physics time that is still owed from one frame to the next.
 */
#include "engine/scene/FrameLoop.h"

#include "engine/assets/Preferences.h"
#include "engine/assets/Resources.h"
#include "engine/scene/DelayedCalls.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Stage.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

/// Physics that can't keep up slows down instead of making every frame longer than the last.
constexpr int maxPhysicsStepsPerFrame = 20;

struct LoopState {
    float physicsOwedSeconds = 0;
    bool paused = false;
    bool focused = true;
    bool quitRequested = false;
} loopState;

List<void (*)()>& hooksOf(FramePhase phase) {
    // Local to the function so that it exists on first use: hooks defined as constants in other
    // source files register before `main`, in no certain order.
    static List<void (*)()> hooks[static_cast<int>(FramePhase::count)];
    return hooks[static_cast<int>(phase)];
}

void runHooks(FramePhase phase) {
    for (const auto work : hooksOf(phase)) guarded("A frame hook", work);
}

} // namespace

FrameHook::FrameHook(FramePhase phase, void (*work)()) { hooksOf(phase).add(work); }

void FrameLoop::step(float seconds, Drawing drawing) {
    frameDrawing = drawing;
    Clocks::beginFrame(seconds);
    Scenes::loadRequested();
    Stage::startNewComponents();
    runHooks(FramePhase::input);
    runHooks(FramePhase::pointers);
    // Input and pointer hooks may have brought new components; they are started before the first
    // physics step.
    Stage::startNewComponents();
    stepPhysics();

    Stage::tick(Component::updateTick);
    DelayedCalls::runDue();
    Routine::resumeAll(RoutineStep::frame);
    runHooks(FramePhase::animation);
    Stage::startNewComponents();
    Stage::tick(Component::lateTick);
    runHooks(FramePhase::layout);

    if (drawing == Drawing::draw) runHooks(FramePhase::draw);
    if (drawing == Drawing::draw || runsGuiUndrawn) {
        runHooks(FramePhase::guiBegin);
        Stage::tick(Component::guiTick);
        runHooks(FramePhase::guiEnd);
    } else {
        Stage::dropIdle(Component::guiTick);
    }
    Routine::resumeAll(RoutineStep::frameEnd);
    Stage::destroyDoomed();
}

void FrameLoop::stepPhysics() {
    float& owed = loopState.physicsOwedSeconds;
    owed += Clocks::scaled.delta();
    // Whole steps are taken and the rest is carried over: with steps of 0.02 and 0.05 owed, two
    // run and 0.01 remains. The slack lets a step run when rounding has left the sum a trace too
    // small.
    for (int steps = 0; owed + FrameClock::slackSeconds >= Clocks::physicsStepSeconds; ++steps) {
        // At the limit the debt is dropped, not carried over: of 50 steps due, 20 run and 30 are
        // forgotten. A step length of zero or less would never pay off the debt, so it ends the
        // loop at once.
        if (steps == maxPhysicsStepsPerFrame || Clocks::physicsStepSeconds <= 0) {
            owed = 0;
            break;
        }
        owed -= Clocks::physicsStepSeconds;
        Stage::tick(Component::physicsTick);
        runHooks(FramePhase::physics);
        Routine::resumeAll(RoutineStep::physics);
    }
}

template<class F> void FrameLoop::tellComponents(const char* handlerName, F tell) {
    // A handler may destroy components further on in the walk, so each is tested when its turn
    // comes.
    for (const Ref<Component>& component : World::all<Component>())
        if (component && component->created_) component->handle(handlerName, [&] { tell(*component); });
}

void FrameLoop::setPaused(bool paused) {
    // Being told the same state twice does nothing, so handlers hear only changes.
    if (std::exchange(loopState.paused, paused) == paused) return;
    tellComponents("whenPaused", [paused](Component& component) { component.whenPaused(paused); });
    // After the components, so that these hooks can still pass on what the handlers have reported.
    if (paused) runHooks(FramePhase::leave);
    Preferences::flush();
}

bool FrameLoop::isPaused() noexcept { return loopState.paused; }

void FrameLoop::setFocused(bool focused) {
    if (std::exchange(loopState.focused, focused) == focused) return;
    tellComponents("whenFocused", [focused](Component& component) { component.whenFocused(focused); });
}

void FrameLoop::requestQuit() noexcept { loopState.quitRequested = true; }

bool FrameLoop::isQuitRequested() noexcept { return loopState.quitRequested; }

void FrameLoop::shutDown() {
    // Comes first, while the objects and resources that a handler may use still exist. Preferences
    // are saved after the stage is cleared, so what components write on their way out is kept.
    tellComponents("whenQuitting", [](Component& component) { component.whenQuitting(); });
    runHooks(FramePhase::leave);
    Stage::clear();
    Routine::stopAll();
    DelayedCalls::clear();
    Scenes::clear();
    Preferences::flush();
    Record::collect();
    Resources::clear();
    runHooks(FramePhase::shutdown);
    // Back to the defaults, so that a quit request or owed time doesn't reach into a later run in
    // the same process.
    loopState = {};
}

} // namespace engine
