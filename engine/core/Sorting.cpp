#include "engine/core/Sorting.h"

#include <numeric>

namespace engine {

List<int> sortedPlaces(int count, const std::function<bool(int, int)>& precedes) {
    List<int> places(count), merged(count);
    std::iota(places.begin(), places.end(), 0);
    for (int run = 1; run < count; run *= 2) {
        const auto at = [&](int index) { return places.begin() + std::min(index, count); };
        for (int first = 0; first < count; first += 2 * run)
            std::merge(at(first), at(first + run), at(first + run), at(first + 2 * run), merged.begin() + first,
                       std::cref(precedes));
        places.swap(merged);
    }
    return places;
}

} // namespace engine
