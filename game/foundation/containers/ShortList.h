#pragma once
#include "game/foundation/Engine.h"

/// A list of up to N items, held in place: one that many small objects have costs no allocation in any of them.
template<class T, int N> class ShortList {
public:
    using value_type = T;

    int size() const { return count; }
    const T* begin() const { return items.data(); }
    const T* end() const { return items.data() + count; }
    template<class U = T> bool contains(const U& item) const { return std::find(begin(), end(), item) != end(); }

    /// There must be room.
    void add(T item) {
        items.at(count) = item;
        ++count;
    }
    void clear() { count = 0; }

private:
    std::array<T, N> items{};
    int count = 0;
};
