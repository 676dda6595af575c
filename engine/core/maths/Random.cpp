#include "engine/core/maths/Random.h"

#include <cstdlib>

namespace engine {

Random& Random::shared() noexcept {
    static Random generator;
    return generator;
}

int Random::range(int least, int limit) noexcept {
    const std::int64_t span = static_cast<std::int64_t>(limit) - least;
    const std::int64_t step = static_cast<std::uint64_t>(std::abs(span)) * draw() >> 32;
    return static_cast<int>(least + (span < 0 ? -step : step));
}

float Random::range(float least, float most) noexcept { return least + (most - least) * fraction(); }

float Random::fraction() noexcept { return static_cast<float>(draw() >> 8) * 0x1p-24f; }

// SplitMix64.
std::uint32_t Random::draw() noexcept {
    std::uint64_t mixed = state += 0x9E3779B97F4A7C15u;
    mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9u;
    mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EBu;
    return (mixed ^ mixed >> 31) >> 32;
}

} // namespace engine
