#pragma once
#include "engine/core/maths/Quat.h"

namespace engine {

/// A 4 x 4 matrix stored by columns, as the graphics driver takes it. It starts as the identity.
struct Mat4 {
    Vec4 columns[4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    /// Scales, then turns, then moves.
    static Mat4 placing(Vec3 position, Quat rotation = {}, Vec3 scale = Vec3::one);

    constexpr Vec3 point(Vec3 p) const { return (*this * withW(p, 1)).xyz(); }
    /// Like `point`, without the translation.
    constexpr Vec3 vector(Vec3 v) const { return (*this * withW(v, 0)).xyz(); }
    constexpr Vec3 translation() const { return columns[3].xyz(); }
    Mat4 transposed() const;
    /// All zeros when there is none.
    Mat4 inverse() const;

    friend constexpr Vec4 operator*(const Mat4& m, Vec4 v) {
        return m.columns[0] * v.x + m.columns[1] * v.y + m.columns[2] * v.z + m.columns[3] * v.w;
    }
    friend Mat4 operator*(const Mat4& a, const Mat4& b);
    friend constexpr bool operator==(const Mat4&, const Mat4&) = default;
};

} // namespace engine
