#include "engine/core/maths/Quat.h"

#include <algorithm>

namespace engine {

namespace {

Vec3 anyPerpendicular(Vec3 direction) {
    return cross(std::abs(direction.y) < 0.9f ? Vec3::up : -Vec3::forward, direction).normalized();
}

} // namespace

Quat Quat::fromEuler(Vec3 degrees) {
    return aroundAxis(Vec3::up, degrees.y) * aroundAxis(Vec3::right, degrees.x) * aroundAxis(Vec3::forward, degrees.z);
}

Quat Quat::aroundAxis(Vec3 axis, float degrees) {
    const float half = degrees * radiansPerDegree / 2;
    const Vec3 part = axis.normalized() * std::sin(half);
    return Quat{part.x, part.y, part.z, std::cos(half)}.normalized();
}

Quat Quat::lookingAlong(Vec3 forward, Vec3 up) {
    forward = forward.normalized();
    if (forward == Vec3()) return {};
    Vec3 right = cross(up, forward).normalized();
    if (right == Vec3()) right = anyPerpendicular(forward);
    return fromAxes(right, cross(forward, right), forward);
}

Quat Quat::between(Vec3 from, Vec3 to) {
    from = from.normalized();
    to = to.normalized();
    if (dot(from, to) < -0.99999f) return aroundAxis(anyPerpendicular(from), 180);
    const Vec3 axis = cross(from, to);
    return Quat{axis.x, axis.y, axis.z, 1 + dot(from, to)}.normalized();
}

// Each case scales the quaternion by its largest part, which keeps the precision.
Quat Quat::fromAxes(Vec3 r, Vec3 u, Vec3 f) {
    if (r.x + u.y + f.z > 0) return Quat{u.z - f.y, f.x - r.z, r.y - u.x, 1 + r.x + u.y + f.z}.normalized();
    if (r.x >= u.y && r.x >= f.z) return Quat{1 + r.x - u.y - f.z, r.y + u.x, f.x + r.z, u.z - f.y}.normalized();
    if (u.y >= f.z) return Quat{r.y + u.x, 1 - r.x + u.y - f.z, u.z + f.y, f.x - r.z}.normalized();
    return Quat{f.x + r.z, u.z + f.y, 1 - r.x - u.y + f.z, r.y - u.x}.normalized();
}

Vec3 Quat::euler() const {
    const Vec3 r = *this * Vec3::right, u = *this * Vec3::up, f = *this * Vec3::forward;
    const float level = std::hypot(f.x, f.z);
    const float pitch = std::atan2(-f.y, level);
    // Looking straight up or down, yaw and roll turn about the same axis: all of it counts as yaw.
    const Vec3 radians =
        level > 1e-4f ? Vec3{pitch, std::atan2(f.x, f.z), std::atan2(r.y, u.y)} : Vec3{pitch, std::atan2(-r.z, r.x), 0};
    const auto degrees = [](float angle) {
        return std::abs(angle) < 1e-6f ? 0 : wrapInto(angle * degreesPerRadian, 360);
    };
    return {degrees(radians.x), degrees(radians.y), degrees(radians.z)};
}

Quat Quat::normalized() const {
    const float length = std::sqrt(dot(*this, *this));
    return length > 1e-6f ? Quat{x / length, y / length, z / length, w / length} : Quat();
}

Quat mix(Quat from, Quat to, float share) {
    const float cosine = dot(from, to);
    float b = clamp01(share), a = 1 - b;
    if (std::abs(cosine) < 0.9995f) {
        const float angle = std::acos(std::abs(cosine));
        a = std::sin(a * angle);
        b = std::sin(b * angle);
    }
    if (cosine < 0) b = -b;
    return Quat{from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b}
        .normalized();
}

float angleDegrees(Quat a, Quat b) {
    const Quat turn = a.inverse() * b;
    return 2 * std::atan2(Vec3{turn.x, turn.y, turn.z}.length(), std::abs(turn.w)) * degreesPerRadian;
}

} // namespace engine
