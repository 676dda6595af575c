#pragma once
#include "game/foundation/Engine.h"

/// A turn on the ground plane. It acts on (x, z).
///
/// A matrix made from an angle turns by that yaw **and by a further half turn**. A box covers the same ground either
/// way, but the numbers of its corners and faces, and with them those of every cell, rest on the half turn.
struct Matrix2x2 {
    /// Asks for a plain turn from x toward z, without the half turn.
    enum class Plain { turn };

    Matrix2x2() = default;
    explicit Matrix2x2(float yawDegrees) { Set(yawDegrees); }
    Matrix2x2(float degrees, Plain) { SetNor(degrees); }
    Matrix2x2(float m00, float m01, float m10, float m11, float degrees = 0)
        : v1{m00, m01}, v2{m10, m11}, angle(degrees) {}

    void Set(float yawDegrees);
    /// The plain turn.
    void SetNor(float degrees);

    Matrix2x2 Transpose() const { return {v1.x, v2.x, v1.y, v2.y}; }
    Matrix2x2 Abs() const { return {std::abs(v1.x), std::abs(v1.y), std::abs(v2.x), std::abs(v2.y)}; }
    Vec2 AxisX() const { return {v1.x, v2.x}; }
    Vec2 AxisY() const { return {v1.y, v2.y}; }

    friend Vec2 operator*(const Matrix2x2& m, Vec2 p) { return {dot(m.v1, p), dot(m.v2, p)}; }
    friend Matrix2x2 operator*(const Matrix2x2& a, const Matrix2x2& b) {
        return {dot(a.v1, b.AxisX()), dot(a.v1, b.AxisY()), dot(a.v2, b.AxisX()), dot(a.v2, b.AxisY())};
    }
    /// Keeps the height.
    Vec3 RotateXZ(Vec3 p) const { return {dot(v1, {p.x, p.z}), p.y, dot(v2, {p.x, p.z})}; }
    Vec2 RotateXZ(Vec2 p) const { return *this * p; }
    Vec2 RotateXZToVec2(Vec3 p) const { return *this * Vec2{p.x, p.z}; }
    Vec3 TransposeRotateXZ(Vec3 p) const { return Transpose().RotateXZ(p); }
    Vec2 TransposeRotateXZToVec2(Vec3 p) const { return Transpose().RotateXZToVec2(p); }

    /// The same turn, but for rounding.
    friend bool operator==(const Matrix2x2& a, const Matrix2x2& b) {
        return (a.v1 - b.v1).lengthSquared() < 1e-10f && (a.v2 - b.v2).lengthSquared() < 1e-10f;
    }
    /// One is a copy of the other.
    bool Equals(const Matrix2x2& other) const { return ID == other.ID; }
    unsigned GetHashCode() const { return ID; }

    static inline unsigned IDCount = 0;

    /// The rows.
    Vec2 v1, v2;
    /// What it was made from, in degrees.
    float angle = 0;
    unsigned ID = IDCount++;
};
