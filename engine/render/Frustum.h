#pragma once
#include "engine/core/Core.h"

namespace engine {

/// The part of the world that a view shows.
class Frustum {
public:
    explicit Frustum(const Mat4& worldToClip);

    /// May be true for a box that lies just outside, near an edge.
    bool touches(const Bounds& box) const noexcept;

private:
    std::array<Vec4, 6> planes; ///< facing inwards
};

/// The smallest upright box around a box that has been moved, turned and scaled.
Bounds transformed(const Bounds& box, const Mat4& matrix);
/// Whether the matrix turns right hands into left ones.
bool mirrors(const Mat4& matrix);

/// Projections from a view space that looks along -z.
Mat4 perspectiveProjection(float fieldOfViewDegrees, float aspect, float nearPlane, float farPlane);
Mat4 orthographicProjection(Vec2 halfSize, float nearPlane, float farPlane);
/// From the world to the view space of an eye with that pose.
Mat4 viewFrom(Vec3 position, Quat rotation);

} // namespace engine
