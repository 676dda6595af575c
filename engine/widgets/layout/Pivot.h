#pragma once
#include "engine/core/Core.h"

namespace engine {

/// One of the nine points of a rectangle.
enum class Pivot { topLeft, top, topRight, left, center, right, bottomLeft, bottom, bottomRight };

/// From (0, 0) at the bottom left to (1, 1) at the top right.
constexpr Vec2 shareOf(Pivot pivot) {
    const int column = static_cast<int>(pivot) % 3, row = static_cast<int>(pivot) / 3;
    return {column * 0.5f, 1 - row * 0.5f};
}

constexpr Vec2 pointOf(const Rect& rect, Vec2 share) { return rect.min() + rect.size() * share; }
constexpr Vec2 pointOf(const Rect& rect, Pivot pivot) { return pointOf(rect, shareOf(pivot)); }

/// The rectangle of that size whose pivot lies at the origin.
constexpr Rect rectAround(Pivot pivot, Vec2 size) {
    return Rect::between(-(size * shareOf(pivot)), size - size * shareOf(pivot));
}

} // namespace engine
