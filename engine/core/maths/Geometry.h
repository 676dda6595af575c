#pragma once
#include "engine/core/maths/Vector.h"

namespace engine {

/// An upright rectangle, from its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr Rect between(Vec2 min, Vec2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

    constexpr Vec2 min() const { return {x, y}; }
    constexpr Vec2 max() const { return {x + width, y + height}; }
    constexpr Vec2 size() const { return {width, height}; }
    constexpr Vec2 center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
    constexpr bool overlaps(const Rect& other) const {
        return x < other.max().x && other.x < max().x && y < other.max().y && other.y < max().y;
    }
    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

/// A box along the axes.
struct Bounds {
    Vec3 min, max;

    static constexpr Bounds around(Vec3 center, Vec3 size = {}) { return {center - size / 2, center + size / 2}; }

    constexpr Vec3 center() const { return (min + max) / 2; }
    constexpr Vec3 size() const { return max - min; }
    constexpr bool contains(Vec3 p) const { return overlaps({p, p}); }
    constexpr bool overlaps(const Bounds& other) const {
        return min.x <= other.max.x && other.min.x <= max.x && min.y <= other.max.y && other.min.y <= max.y &&
               min.z <= other.max.z && other.min.z <= max.z;
    }
    /// Grows the box to hold the point.
    void include(Vec3 p) {
        min = {std::fmin(min.x, p.x), std::fmin(min.y, p.y), std::fmin(min.z, p.z)};
        max = {std::fmax(max.x, p.x), std::fmax(max.y, p.y), std::fmax(max.z, p.z)};
    }
    friend constexpr bool operator==(const Bounds&, const Bounds&) = default;
};

struct Ray {
    Vec3 origin;
    Vec3 direction = Vec3::forward; ///< of unit length

    constexpr Vec3 at(float distance) const { return origin + direction * distance; }
};

} // namespace engine
