#pragma once
#include "engine/core/List.h"

#include <algorithm>
#include <functional>

namespace engine {

/// The numbers from 0 below `count` in sorted order; of those that tie, the lower comes first.
List<int> sortedPlaces(int count, const std::function<bool(int, int)>& precedes);

/// Sorts so that items of which neither precedes the other keep their order. Unlike `std::sort`, it is safe with a test
/// that contradicts itself, and leaves the list as it was when the test raises a fault.
template<class T, class Test> void sortStably(List<T>& items, Test precedes) {
    List<T> sorted;
    sorted.reserve(items.size());
    for (const int place : sortedPlaces(items.size(), [&](int a, int b) { return precedes(items[a], items[b]); }))
        sorted.add(std::move(items[place]));
    std::move(sorted.begin(), sorted.end(), items.begin());
}

} // namespace engine
