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

template<> struct TypeOf<FloatRange> {
    static const ValueType value;
};

} // namespace engine
