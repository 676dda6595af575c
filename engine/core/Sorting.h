#pragma once
#include "engine/core/List.h"

#include <algorithm>
#include <numeric>

namespace engine {

/// Sorts so that items of which neither precedes the other keep their order. The standard library's own function for
/// this draws a deprecation warning from within itself.
template<class T, class Precedes> void sortStably(List<T>& items, Precedes precedes) {
    List<int> order(items.size());
    std::iota(order.begin(), order.end(), 0);
    std::sort(order.begin(), order.end(), [&](int a, int b) {
        return a < b ? !precedes(items[b], items[a]) : a > b && precedes(items[a], items[b]);
    });
    List<T> sorted;
    sorted.reserve(items.size());
    for (const int index : order) sorted.add(std::move(items[index]));
    items.swap(sorted);
}

} // namespace engine
