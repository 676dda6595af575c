/*
 * Holds the lists that the frame loop works through. A component that begins to run waits in
 * `unstartedComponents` for its start handler and then stands on the list of each tick it uses,
 * until `dropIdle` takes it off after a tick. Handlers may add to these lists during a walk, so
 * the walks go by index.
 */
#include "engine/scene/Stage.h"

namespace engine {

namespace {

struct Doomed {
    Ref<Object> victim;
    double due;
};

List<Ref<Component>> unstartedComponents;
List<Ref<Component>> tickingComponents[4];
List<Doomed> doomedObjects;

} // namespace

void Stage::enlist(Component& component) {
    if (!component.started_) {
        unstartedComponents.add(&component);
        return;
    }
    // Listed bits 0001 and unused bits 0100 leave ticks 1 and 3 to add. The listed bit keeps a
    // component that stops and runs again from being called twice per tick.
    for (int tick = 0; tick < Component::tickCount; ++tick)
        if (!((component.listedTicks_ | component.unusedTicks_) & 1 << tick)) {
            component.listedTicks_ |= 1 << tick;
            tickingComponents[tick].add(&component);
        }
}

void Stage::startNewComponents() {
    // A start handler may make further components, which start in the same go.
    for (int i = 0; i < unstartedComponents.size(); ++i) {
        Component& component = *unstartedComponents[i];
        // One that stopped before its start is dropped and must be enlisted again; one listed
        // twice starts once.
        if (!component.running_ || std::exchange(component.started_, true)) continue;
        enlist(component);
        component.handle("whenStarted", [&] { component.whenStarted(); });
    }
    unstartedComponents.clear();
}

void Stage::tick(Component::Tick tick) {
    static constexpr std::pair<const char*, void (Component::*)()> handlers[] = {
        {"physicsUpdate", &Component::physicsUpdate},
        {"update", &Component::update},
        {"lateUpdate", &Component::lateUpdate},
        {"drawGui", &Component::drawGui}};

    List<Ref<Component>>& listed = tickingComponents[tick];
    // The count is fixed beforehand, so a component enlisted by a handler gets its first call in
    // the next round.
    for (int i = 0, count = listed.size(); i < count; ++i) {
        Component& component = *listed[i];
        if (component.running_) component.handle(handlers[tick].first, [&] { (component.*handlers[tick].second)(); });
    }
    dropIdle(tick);
}

void Stage::dropIdle(Component::Tick tick) {
    tickingComponents[tick].removeIf([bit = 1 << tick](const Ref<Component>& component) {
        if (component->running_ && !(component->unusedTicks_ & bit)) return false;
        // With the bit left set, `enlist` would take the component for listed and not add it
        // again.
        component->listedTicks_ &= ~bit;
        return true;
    });
}

void Stage::doom(Ref<Object> victim, float delaySeconds) {
    doomedObjects.add({std::move(victim), Clocks::scaled.now() + delaySeconds});
}

void Stage::destroyDoomed() {
    // A destruction handler may doom further objects, which go in the same frame.
    for (int i = 0; i < doomedObjects.size(); ++i) {
        if (!Clocks::scaled.hasReached(doomedObjects[i].due)) continue;
        // A copy, because a handler that dooms something may move the list's storage.
        const Ref<Object> victim = doomedObjects[i].victim;
        if (const auto object = victim.as<SceneObject>()) object->destroyNow();
        else if (const auto component = victim.as<Component>()) component->destroyNow();
    }
    doomedObjects.removeIf([](const Doomed& doomed) { return !doomed.victim; });
}

void Stage::clear() {
    while (!roots.empty()) roots.front()->destroyNow();
    while (!dormantRoots.empty()) dormantRoots.back()->destroyNow();
    // Cleared after the destruction, as its handlers may still have added to these lists.
    unstartedComponents.clear();
    for (List<Ref<Component>>& listed : tickingComponents) listed.clear();
    doomedObjects.clear();
}

} // namespace engine
