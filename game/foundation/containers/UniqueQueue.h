#pragma once
#include "game/foundation/Engine.h"

/// First in, first out, and never the same item twice at a time. Items are references, texts or integers.
/// A step takes constant time on average, and allocates nothing once the queue has been as long before.
template<class T> class UniqueQueue {
public:
    int Count() const { return items.size() - head; }
    bool Contains(const T& item) const { return queued.valueOr(KeyOf(item)); }

    /// Does nothing for an item that is waiting already.
    void Enqueue(T item) {
        if (!std::exchange(queued[KeyOf(item)], true)) items.add(std::move(item));
    }
    /// Raises a `Fault` when the queue is empty.
    T Dequeue() {
        T item = std::move(items[head]);
        queued[KeyOf(item)] = false;
        if (++head >= Count()) ForgetDequeued();
        return item;
    }

private:
    using Key = std::conditional_t<std::derived_from<T, AnyRef>, std::uintptr_t, T>;

    static Key KeyOf(const T& item) {
        if constexpr (std::derived_from<T, AnyRef>) return reinterpret_cast<std::uintptr_t>(item.bound());
        else return item;
    }

    /// Erasing from the front of a list or from a dictionary moves all the rest, so it is done for many at once.
    void ForgetDequeued() {
        std::move(items.begin() + head, items.end(), items.begin());
        items.resize(items.size() - std::exchange(head, 0));
        queued.clear();
        for (const T& item : items) queued[KeyOf(item)] = true;
    }

    List<T> items; ///< those from `head` on are waiting
    int head = 0;
    Dictionary<Key, bool> queued;
};
