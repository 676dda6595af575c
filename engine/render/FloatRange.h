#pragma once
#include "engine/core/Core.h"

namespace engine {

/// A number that is drawn by chance between two. Templates give both, or one for a fixed number.
struct FloatRange {
    float least = 0, most = 0;

    float draw(Random& random) const noexcept { return random.range(least, most); }
    friend constexpr FloatRange operator*(FloatRange range, float factor) {
        return {range.least * factor, range.most * factor};
    }
};

/// Blends along numbers or colours that are spread evenly from the share 0 to 1.
template<class T> T mixAlong(const List<T>& stops, float share, T withoutStops) {
    if (stops.empty()) return withoutStops;
    const float place = clamp01(share) * (stops.size() - 1);
    const int before = floorToInt(place);
    return mix(stops[before], stops[std::min(before + 1, stops.size() - 1)], place - before);
}

template<> struct TypeOf<FloatRange> {
    static const ValueType value;
};

} // namespace engine
