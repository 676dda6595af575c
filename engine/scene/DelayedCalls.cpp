/*
 * Holds the pending calls of all components in one list, in the order in which they were
 * scheduled, and makes those that are due when `runDue` is called once a frame. A call is ended by
 * emptying its target; the entry itself goes at the end of `runDue`.
 */
#include "engine/scene/DelayedCalls.h"

#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

struct DelayedCall {
    Ref<Component> target; ///< none once it is cancelled or over
    const Member* operation;
    double due;
    std::optional<float> intervalSeconds;

    bool matches(const Component& component, std::optional<std::string_view> name) const {
        return target.get() == &component && (!name || *name == operation->name);
    }
};

List<DelayedCall> delayedCalls;

} // namespace

void DelayedCalls::schedule(Component& target, std::string_view operation, float delaySeconds,
                            std::optional<float> intervalSeconds) {
    const Member* found = target.runtimeType().operation(operation);
    if (!found)
        return logError(target.object().path(), " (", target.runtimeType().name, ") has no operation ", operation, ".");
    delayedCalls.add({&target, found, Clocks::scaled.now() + delaySeconds, intervalSeconds});
}

bool DelayedCalls::isPending(const Component& target, std::string_view operation) {
    return delayedCalls.findIf([&](const DelayedCall& call) { return call.matches(target, operation); });
}

void DelayedCalls::cancel(const Component& target, std::optional<std::string_view> operation) {
    // Entries are emptied, not removed, because an operation may cancel calls while `runDue` is
    // walking the list by index.
    for (DelayedCall& call : delayedCalls)
        if (call.matches(target, operation)) call.target = nullptr;
}

void DelayedCalls::runDue() {
    // What is scheduled during the walk waits for the next frame.
    for (int i = 0, count = delayedCalls.size(); i < count; ++i) {
        if (!delayedCalls[i].target || !Clocks::scaled.hasReached(delayedCalls[i].due)) continue;
        // A copy, since the operation may schedule more calls and the growing list may move its
        // entries.
        const DelayedCall call = delayedCalls[i];
        // Settled before the call, so that an operation can cancel its own repetition. Due at 10
        // with an interval of 0.5, a call made at 10.1 is next due at 10.5; one made at 12 is next
        // due at 12, so missed turns aren't made up one by one.
        if (call.intervalSeconds)
            delayedCalls[i].due = std::max(call.due + *call.intervalSeconds, Clocks::scaled.now());
        else delayedCalls[i].target = nullptr;
        call.target->handle(call.operation->name, [&] { call.operation->call(&*call.target); });
    }
    delayedCalls.removeIf([](const DelayedCall& call) { return !call.target; });
}

void DelayedCalls::clear() { delayedCalls.clear(); }

} // namespace engine
