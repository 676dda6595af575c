#include "engine/core/Event.h"

namespace engine {

void AnyEvent::removeAllOf(const Object* owner) {
    if (!empty()) ownList().removeIf([owner](const AnyCallback& handler) { return handler.target() == owner; });
}

void AnyEvent::add(const AnyCallback& handler) {
    if (!handler) return;
    // A long-lived event would otherwise keep every window that has ever listened to it in memory.
    ownList().removeIf([](const AnyCallback& earlier) { return earlier.isOrphaned(); });
    ownList().add(handler);
}

void AnyEvent::remove(const AnyCallback& handler) {
    if (!holds(handler)) return;
    List<AnyCallback>& list = ownList();
    int last = list.size() - 1;
    while (list[last] != handler) --last;
    list.removeAt(last);
}

bool AnyEvent::holds(const AnyCallback& handler) const noexcept { return handlers && handlers->list.contains(handler); }

// A list that is being raised has a second reference: changes then go to a copy.
List<AnyCallback>& AnyEvent::ownList() {
    if (!handlers) handlers = make<Handlers>();
    else if (handlers->useCount() > 1) handlers = make<Handlers>(*handlers);
    return handlers->list;
}

} // namespace engine
