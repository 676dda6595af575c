/*
 * Carries a component through its life: created once its object is active, switched between
 * running and not running, and destroyed. `setEnabled` and `destroyNow` first set their own flag
 * and then let `matchRunningState` work out the result and call the handlers. Routines are held in
 * the component itself, while delayed calls are passed on to `DelayedCalls`.
 */
#include "engine/scene/Component.h"

#include "engine/scene/DelayedCalls.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Stage.h"

namespace engine {

DESCRIBE(Component, ("enabled", &Self::isEnabled, &Self::setEnabled), instanceId)

SceneObject& Component::object() const { return *object_; }

void Component::setEnabled(bool enabled) {
    enabled_ = enabled;
    matchRunningState();
}

Routine Component::run(Routine routine) {
    if (isDestroyed() || !object().isActive()) {
        logError(runtimeType().name, " can't run a routine: ", object().path(), " is not active.");
        routine.stop();
        return routine;
    }
    routines_.removeIf([](const Routine& each) { return each.isDone(); });
    // Listed before it starts, so that a first step that calls `stopRoutines` stops this routine
    // too.
    routines_.add(routine);
    routine.start();
    return routine;
}

void Component::stopRoutines() {
    while (!routines_.empty()) routines_.removeLast().stop();
}

void Component::callAfter(std::string_view operation, float delaySeconds, EarlierCall earlier) {
    if (earlier == EarlierCall::replaced) cancelCall(operation);
    DelayedCalls::schedule(*this, operation, delaySeconds, std::nullopt);
}

void Component::callRepeatedly(std::string_view operation, float delaySeconds, float intervalSeconds) {
    cancelCall(operation);
    DelayedCalls::schedule(*this, operation, delaySeconds, intervalSeconds);
}

bool Component::isCallPending(std::string_view operation) const { return DelayedCalls::isPending(*this, operation); }
void Component::cancelCall(std::string_view operation) { DelayedCalls::cancel(*this, operation); }
void Component::cancelCalls() { DelayedCalls::cancel(*this, std::nullopt); }

void Component::destroy() { Stage::doom(this, 0); }

void Component::destroyNow() {
    if (std::exchange(dying_, true)) return;
    // `self` holds on to the component until it has left its object's list. With `dying_` set, the
    // next line can only switch running off, so `whenDisabled` comes before `whenDestroyed`.
    const Ref<Component> self = this;
    matchRunningState();
    if (created_) handle("whenDestroyed", [this] { whenDestroyed(); });
    markDestroyed();
    stopRoutines();
    clearReferences(*this);
    object().componentList.remove(self);
}

void Component::logFailureOf(const char* handlerName) const noexcept {
    Log::writeException(std::current_exception(), concat(object().path(), " (", runtimeType().name, ") ", handlerName));
}

void Component::createIfActive() {
    if (created_ || dying_ || !object().isActive()) return;
    // Set before the handler runs, so that a nested call can't create the component twice.
    created_ = true;
    handle("whenCreated", [this] { whenCreated(); });
}

void Component::matchRunningState() {
    const bool shouldRun = enabled_ && created_ && !dying_ && object().isActive();
    if (running_ == shouldRun) return;
    // Stored before the handler: if `whenEnabled` calls `setEnabled(false)`, the nested call finds
    // a running component and runs `whenDisabled`.
    running_ = shouldRun;
    if (running_) {
        Stage::enlist(*this);
        handle("whenEnabled", [this] { whenEnabled(); });
    } else {
        handle("whenDisabled", [this] { whenDisabled(); });
    }
}

} // namespace engine
