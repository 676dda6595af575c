#include "engine/core/maths/Noise.h"

#include "engine/core/maths/Random.h"
#include "engine/core/maths/Vector.h"

namespace engine {

namespace {

/// The height, at `offset` from a whole point, of the slope that chance has given that point.
float slopeFrom(std::int64_t column, std::int64_t row, Vec2 offset) {
    Random chance(static_cast<std::uint64_t>(column) << 32 ^ static_cast<std::uint32_t>(row));
    const float radians = 2 * pi * chance.fraction();
    return dot({std::cos(radians), std::sin(radians)}, offset);
}

/// From 0 to 1, level at both ends.
float smoothed(float share) { return share * share * share * (share * (share * 6 - 15) + 10); }

} // namespace

// The slopes of the four corners around the point are blended. That gives at most half the cell's diagonal either way.
float smoothNoise(double x, double y) {
    constexpr float diagonal = 1.4142136f;
    const std::int64_t column = floorToInt(x), row = floorToInt(y);
    const Vec2 inside(x - column, y - row);
    const auto alongRow = [&](int up) {
        return mix(slopeFrom(column, row + up, inside - Vec2(0, up)),
                   slopeFrom(column + 1, row + up, inside - Vec2(1, up)), smoothed(inside.x));
    };
    return clamp01(0.5f + mix(alongRow(0), alongRow(1), smoothed(inside.y)) / diagonal);
}

} // namespace engine
