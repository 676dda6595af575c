#pragma once
#include "engine/core/maths/Numbers.h"

// The world is left-handed: x to the right, y up, z forward. Angles are in degrees.
namespace engine {

struct Vec2 {
    float x = 0, y = 0;

    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float s) { return {a.x * s, a.y * s}; }
    friend constexpr Vec2 operator*(float s, Vec2 a) { return a * s; }
    friend constexpr Vec2 operator/(Vec2 a, float s) { return {a.x / s, a.y / s}; }
    friend constexpr Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
    friend constexpr bool operator==(Vec2, Vec2) = default;
    constexpr Vec2& operator+=(Vec2 other) { return *this = *this + other; }
    constexpr Vec2& operator-=(Vec2 other) { return *this = *this - other; }
    constexpr Vec2& operator*=(float s) { return *this = *this * s; }

    constexpr float lengthSquared() const { return x * x + y * y; }
    float length() const { return std::sqrt(lengthSquared()); }
    /// Zero for a vector too short to have a direction.
    Vec2 normalized() const { return length() > 1e-5f ? *this / length() : Vec2(); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    static const Vec3 one, right, up, forward;

    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend constexpr Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
    friend constexpr Vec3 operator*(float s, Vec3 a) { return a * s; }
    friend constexpr Vec3 operator/(Vec3 a, float s) { return {a.x / s, a.y / s, a.z / s}; }
    friend constexpr Vec3 operator-(Vec3 a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr bool operator==(Vec3, Vec3) = default;
    constexpr Vec3& operator+=(Vec3 other) { return *this = *this + other; }
    constexpr Vec3& operator-=(Vec3 other) { return *this = *this - other; }
    constexpr Vec3& operator*=(float s) { return *this = *this * s; }

    constexpr Vec2 xy() const { return {x, y}; }
    constexpr float lengthSquared() const { return x * x + y * y + z * z; }
    float length() const { return std::sqrt(lengthSquared()); }
    /// Zero for a vector too short to have a direction.
    Vec3 normalized() const { return length() > 1e-5f ? *this / length() : Vec3(); }
};

inline constexpr Vec3 Vec3::one{1, 1, 1}, Vec3::right{1, 0, 0}, Vec3::up{0, 1, 0}, Vec3::forward{0, 0, 1};

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;

    friend constexpr Vec4 operator+(Vec4 a, Vec4 b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    friend constexpr Vec4 operator-(Vec4 a, Vec4 b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
    friend constexpr Vec4 operator*(Vec4 a, float s) { return {a.x * s, a.y * s, a.z * s, a.w * s}; }
    friend constexpr bool operator==(Vec4, Vec4) = default;

    constexpr Vec3 xyz() const { return {x, y, z}; }
};

constexpr Vec3 withZ(Vec2 v, float z = 0) { return {v.x, v.y, z}; }
constexpr Vec4 withW(Vec3 v, float w) { return {v.x, v.y, v.z, w}; }

constexpr float dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr float dot(Vec4 a, Vec4 b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
constexpr Vec3 cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline float distance(Vec2 a, Vec2 b) { return (a - b).length(); }
inline float distance(Vec3 a, Vec3 b) { return (a - b).length(); }
constexpr Vec2 mix(Vec2 from, Vec2 to, float share) { return from + (to - from) * clamp01(share); }
constexpr Vec3 mix(Vec3 from, Vec3 to, float share) { return from + (to - from) * clamp01(share); }
inline Vec3 moveToward(Vec3 from, Vec3 to, float maxStep) {
    const float gap = distance(from, to);
    return gap <= maxStep || gap == 0 ? to : from + (to - from) * (maxStep / gap);
}
/// From 0 to 180; 0 when a vector is zero.
inline float angleDegrees(Vec3 a, Vec3 b) { return std::atan2(cross(a, b).length(), dot(a, b)) * degreesPerRadian; }

} // namespace engine
