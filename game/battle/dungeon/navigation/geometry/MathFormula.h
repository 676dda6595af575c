#pragma once
#include "game/foundation/Engine.h"

/// Distances on the ground, where heights don't count.
class MathFormula {
public:
    static constexpr float SqrMagnitude2D(Vec3 a, Vec3 b) { return (OnPlane(b) - OnPlane(a)).lengthSquared(); }
    static float Magnitude2D(Vec3 a, Vec3 b) { return std::sqrt(SqrMagnitude2D(a, b)); }
    /// Stops at both ends.
    static constexpr Vec3 Lerp(Vec3 from, Vec3 to, float share) { return mix(from, to, share); }

    /// The point as seen from above: its x and its z.
    static constexpr Vec2 OnPlane(Vec3 point) { return {point.x, point.z}; }
    /// The point at height 0.
    static constexpr Vec3 Flat(Vec3 point) { return {point.x, 0, point.z}; }
    /// Equal but for rounding.
    static constexpr bool IsSamePoint(Vec3 a, Vec3 b) { return (a - b).lengthSquared() < 1e-10f; }
};
