#pragma once
#include "engine/core/maths/Vector.h"

namespace engine {

/// A rotation, as a unit quaternion.
struct Quat {
    float x = 0, y = 0, z = 0, w = 1;

    /// Turns about z, then x, then y.
    static Quat fromEuler(Vec3 degrees);
    static Quat aroundAxis(Vec3 axis, float degrees);
    /// Turns z to `forward`, with y as near to `up` as it goes. No rotation for a zero `forward`.
    static Quat lookingAlong(Vec3 forward, Vec3 up = Vec3::up);
    /// The shortest turn from one direction to another.
    static Quat between(Vec3 from, Vec3 to);
    /// From where it takes the three axes, which are of unit length and at right angles.
    static Quat fromAxes(Vec3 right, Vec3 up, Vec3 forward);

    /// Each angle in [0, 360).
    Vec3 euler() const;
    constexpr Quat inverse() const { return {-x, -y, -z, w}; }
    /// All zeros count as no rotation.
    Quat normalized() const;

    /// First `b`, then `a`.
    friend constexpr Quat operator*(Quat a, Quat b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
                a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend constexpr Vec3 operator*(Quat q, Vec3 v) {
        const Vec3 axis{q.x, q.y, q.z};
        const Vec3 twice = cross(axis, v) * 2;
        return v + twice * q.w + cross(axis, twice);
    }
    friend constexpr bool operator==(Quat, Quat) = default;
};

constexpr float dot(Quat a, Quat b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
/// Along the shorter arc, at an even pace.
Quat mix(Quat from, Quat to, float share);
float angleDegrees(Quat a, Quat b);

} // namespace engine
