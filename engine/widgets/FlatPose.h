#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

/// A pose as the interface sees it, with depth left out. Unlike a `Mat4` it can be inverted when a depth scale is 0.
struct FlatPose {
    Vec2 xAxis{1, 0}, yAxis{0, 1}, origin;

    static FlatPose inWorld(const SceneObject& object);
    /// From one object's space into another's. What lies above both plays no part, so it also works inside a window
    /// that is scaled to nothing. All zeros when `to` alone is scaled to nothing.
    static FlatPose between(const SceneObject& from, const SceneObject& to);

    constexpr Vec2 vector(Vec2 v) const { return xAxis * v.x + yAxis * v.y; }
    constexpr Vec2 point(Vec2 p) const { return origin + vector(p); }
    /// The upright rectangle around what becomes of `rect`.
    Rect bounds(const Rect& rect) const;
    bool isInvertible() const;
    /// All zeros when there is none.
    FlatPose inverse() const;

    /// First `b`, then `a`.
    friend constexpr FlatPose operator*(const FlatPose& a, const FlatPose& b) {
        return {a.vector(b.xAxis), a.vector(b.yAxis), a.point(b.origin)};
    }
    friend constexpr bool operator==(const FlatPose&, const FlatPose&) = default;
};

constexpr Rect shifted(const Rect& rect, Vec2 by) { return {rect.x + by.x, rect.y + by.y, rect.width, rect.height}; }
/// Larger by `margin` on every side.
constexpr Rect widened(const Rect& rect, Vec2 margin) {
    return Rect::between(rect.min() - margin, rect.max() + margin);
}
Rect united(const Rect& a, const Rect& b);
/// Without area when they don't overlap.
Rect intersected(const Rect& a, const Rect& b);

} // namespace engine
