/*
 * Builds view and projection matrices and tests boxes against the six planes taken from their
 * product. The projections expect the view space that viewFrom() makes, and map near and far depth
 * to -1 and 1.
 */
#include "engine/render/Frustum.h"

namespace engine {

namespace {
Vec3 absolute(Vec3 v) { return {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)}; }
} // namespace

Frustum::Frustum(const Mat4& worldToClip) {
    const Mat4 rows = worldToClip.transposed();
    for (int axis = 0; axis < 3; ++axis) {
        // A point is inside when each clip coordinate lies between -w and w, so w plus and w minus
        // that row must not be negative.
        planes[2 * axis] = rows.columns[3] + rows.columns[axis];
        planes[2 * axis + 1] = rows.columns[3] - rows.columns[axis];
    }
}

bool Frustum::touches(const Bounds& box) const noexcept {
    const Vec4 center = withW(box.center(), 1);
    const Vec3 half = box.size() / 2;
    // Adding the half size along the plane's normal tests the box's innermost corner. Only the
    // sign matters, so the planes need no normalizing.
    return std::ranges::all_of(planes,
                               [&](Vec4 plane) { return dot(plane, center) + dot(absolute(plane.xyz()), half) >= 0; });
}

Bounds transformed(const Bounds& box, const Mat4& matrix) {
    const Vec3 size = box.size();
    // Absolute values keep turned edges from cancelling out: a 2 by 4 box turned a quarter becomes
    // 4 by 2.
    return Bounds::around(matrix.point(box.center()), absolute(matrix.columns[0].xyz()) * size.x +
                                                          absolute(matrix.columns[1].xyz()) * size.y +
                                                          absolute(matrix.columns[2].xyz()) * size.z);
}

bool mirrors(const Mat4& matrix) {
    // A negative determinant means an odd number of flipped axes.
    return dot(cross(matrix.columns[0].xyz(), matrix.columns[1].xyz()), matrix.columns[2].xyz()) < 0;
}

Mat4 perspectiveProjection(float fieldOfViewDegrees, float aspect, float nearPlane, float farPlane) {
    const float zoom = 1 / std::tan(fieldOfViewDegrees * radiansPerDegree / 2);
    const float span = nearPlane - farPlane;
    return {{{zoom / aspect, 0, 0, 0},
             {0, zoom, 0, 0},
             {0, 0, (farPlane + nearPlane) / span, -1},
             {0, 0, 2 * farPlane * nearPlane / span, 0}}};
}

Mat4 orthographicProjection(Vec2 halfSize, float nearPlane, float farPlane) {
    const float span = nearPlane - farPlane;
    return Mat4::placing({0, 0, (farPlane + nearPlane) / span}, {}, {1 / halfSize.x, 1 / halfSize.y, 2 / span});
}

Mat4 viewFrom(Vec3 position, Quat rotation) {
    // Undoes the pose first, then flips z, so that what lies ahead gets a negative z.
    return Mat4::placing({}, {}, {1, 1, -1}) * Mat4::placing(rotation.inverse() * -position, rotation.inverse());
}

} // namespace engine
