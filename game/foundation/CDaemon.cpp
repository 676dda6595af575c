#include "game/foundation/CDaemon.h"

#include "engine/scene/FrameLoop.h"

DESCRIBE(CDaemon, Instance, frameCount, isQuitting, ("private"), onLevelWasLoaded_)

namespace {

const FrameHook forgetDaemonSession(FramePhase::shutdown, CDaemon::ForgetSession);

/// Takes the event by value, because its handlers may change the original.
template<class... A> void RaiseEachAlone(std::string_view name, const Event<void(A...)> event, A... arguments) {
    for (int i = 0; i < event.size(); ++i) {
        Callback<void(A...)> handler;
        static_cast<AnyCallback&>(handler) = event[i];
        guarded(name, [&] { handler(arguments...); });
    }
}

} // namespace

bool CDaemonBase::destroyed() { return CDaemon::isQuitting(); }

void CDaemon::LevelLoadedEvent::operator+=(const Action& handler) const {
    Instance()->onLevelWasLoaded_.addOnce(handler);
}

void CDaemon::LevelLoadedEvent::operator-=(const Action& handler) const {
    if (!quitting) Instance()->onLevelWasLoaded_ -= handler;
}

void CDaemon::ActionQueue::operator+=(const Action& action) const { mainThreadActions.add(action); }

void CDaemon::ActionQueue::operator-=(const Action& action) const { mainThreadActions.remove(action); }

Routine CDaemon::DelayCall(float seconds, Action callback, bool timeScale) {
    const Ref<CDaemon> daemon = Instance();
    const Wait wait = timeScale ? engine::seconds(seconds) : realSeconds(seconds);
    return daemon->run(daemon->CallAfterWait(wait, timeScale || seconds > 0 ? 1 : 0, std::move(callback)));
}

Routine CDaemon::UntilCall(Condition condition, Action callback) {
    const Ref<CDaemon> daemon = Instance();
    return daemon->run(daemon->CallUntil(std::move(condition), std::move(callback)));
}

Routine CDaemon::WhileCall(Condition condition, Action callback) {
    const Ref<CDaemon> daemon = Instance();
    return daemon->run(daemon->CallWhile(std::move(condition), std::move(callback), RoutineStep::frame));
}

Routine CDaemon::WhileCallOnFrameEnd(Condition condition, Action callback) {
    const Ref<CDaemon> daemon = Instance();
    return daemon->run(daemon->CallWhile(std::move(condition), std::move(callback), RoutineStep::frameEnd));
}

Routine CDaemon::CallAfterFrames(int frames, Action callback) {
    const Ref<CDaemon> daemon = Instance();
    return daemon->run(daemon->CallAfterWait(nextFrame(), frames, std::move(callback)));
}

Routine CDaemon::CallOnFrameEnd(Action callback) {
    const Ref<CDaemon> daemon = Instance();
    return daemon->run(daemon->CallAfterWait(frameEnd(), 1, std::move(callback)));
}

void CDaemon::ForgetSession() {
    for (Event<void()>* event : {&onLevelWasLoadedOnce, &onApplicationQuit, &onGUI, &onGUIOnce}) event->clear();
    onApplicationFocus.clear();
    onApplicationPause.clear();
    mainThreadActions.clear();
    frameCount = 0;
    quitting = false;
}

void CDaemon::whenStarted() {
    WhileCallOnFrameEnd([] { return true; }, [] { onGUIOnce.clear(); });
    Scenes::loaded += {this, &CDaemon::OnSceneLoaded};
}

void CDaemon::whenFocused(bool focused) { RaiseEachAlone("onApplicationFocus", onApplicationFocus, focused); }

void CDaemon::whenPaused(bool paused) { RaiseEachAlone("onApplicationPause", onApplicationPause, paused); }

void CDaemon::whenQuitting() {
    quitting = true;
    RaiseEachAlone("onApplicationQuit", onApplicationQuit);
}

void CDaemon::update() {
    frameCount = frameCount == INT32_MAX ? 0 : frameCount + 1;
    for (const Action& action : std::exchange(mainThreadActions, {})) {
        try {
            action.callIfSet();
        } catch (const std::exception&) {
            // Queued actions are best effort: one that fails is dropped.
        }
    }
}

void CDaemon::drawGui() {
    onGUI();
    onGUIOnce();
}

void CDaemon::OnSceneLoaded(const std::string&, SceneMode mode) {
    if (mode != SceneMode::single) return;
    guarded("onLevelWasLoaded", onLevelWasLoaded_);
    guarded("onLevelWasLoadedOnce", std::exchange(onLevelWasLoadedOnce, {}));
}

Routine CDaemon::CallAfterWait(Wait wait, int times, Action callback) {
    for (int waited = 0; waited < times; ++waited) co_await wait;
    callback();
}

Routine CDaemon::CallUntil(Condition condition, Action callback) {
    while (!condition()) co_await nextFrame();
    callback();
}

Routine CDaemon::CallWhile(Condition condition, Action callback, RoutineStep step) {
    for (;;) {
        if (step == RoutineStep::frameEnd) co_await frameEnd();
        if (!condition()) co_return;
        callback();
        co_await nextFrame();
    }
}
