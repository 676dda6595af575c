#include "engine/core/maths/Mat4.h"

namespace engine {

Mat4 Mat4::placing(Vec3 position, Quat rotation, Vec3 scale) {
    const auto [x, y, z, w] = rotation;
    return {{Vec4{1 - 2 * (y * y + z * z), 2 * (x * y + z * w), 2 * (x * z - y * w), 0} * scale.x,
             Vec4{2 * (x * y - z * w), 1 - 2 * (x * x + z * z), 2 * (y * z + x * w), 0} * scale.y,
             Vec4{2 * (x * z + y * w), 2 * (y * z - x * w), 1 - 2 * (x * x + y * y), 0} * scale.z, withW(position, 1)}};
}

Mat4 Mat4::transposed() const {
    const auto& [a, b, c, d] = columns;
    return {{{a.x, b.x, c.x, d.x}, {a.y, b.y, c.y, d.y}, {a.z, b.z, c.z, d.z}, {a.w, b.w, c.w, d.w}}};
}

// The cofactors, written as cross products of the columns' upper parts.
Mat4 Mat4::inverse() const {
    const Vec3 a = columns[0].xyz(), b = columns[1].xyz(), c = columns[2].xyz(), d = columns[3].xyz();
    const float x = columns[0].w, y = columns[1].w, z = columns[2].w, w = columns[3].w;
    const Vec3 s = cross(a, b), t = cross(c, d), u = a * y - b * x, v = c * w - d * z;
    const float reciprocal = 1 / (dot(s, v) + dot(t, u));
    const float scale = std::isfinite(reciprocal) ? reciprocal : 0;
    const Mat4 rows{{withW(cross(b, v) + t * y, -dot(b, t)) * scale, withW(cross(v, a) - t * x, dot(a, t)) * scale,
                     withW(cross(d, u) + s * w, -dot(d, s)) * scale, withW(cross(u, c) - s * z, dot(c, s)) * scale}};
    return rows.transposed();
}

Mat4 operator*(const Mat4& a, const Mat4& b) {
    return {{a * b.columns[0], a * b.columns[1], a * b.columns[2], a * b.columns[3]}};
}

} // namespace engine
