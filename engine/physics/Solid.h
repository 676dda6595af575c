#pragma once
#include "engine/physics/Collider.h"

#include <memory>

class btBvhTriangleMeshShape;
class btCollisionShape;
class btTriangleMesh;

namespace engine {

/// A collider's shape at its place in the world. It answers casts and overlaps by itself, exactly, and lends the
/// simulation its form. A shape that changes gets a new solid. Internal to the physics layer.
class Solid final : public Object {
public:
    explicit Solid(ColliderShape shape);
    ~Solid() override;

    /// By the pose of the collider's object.
    void place(Vec3 position, Quat newRotation);

    const Bounds& bounds() const noexcept { return worldBounds; }
    std::optional<CastHit> cast(const Ray& ray, float maxDistance, float radius);
    bool touchesSphere(Vec3 sphereCenter, float radius);

    /// Both lie around `center`.
    btCollisionShape& standingForm();
    btCollisionShape& movingForm();

    const ColliderShape shape;
    Vec3 center;
    Quat rotation;

private:
    Vec3 toLocal(Vec3 point) const { return rotation.inverse() * (point - center); }
    /// Of a box, or of a capsule's axis.
    Vec3 nearestCorePoint(Vec3 point) const;
    template<class F> void visitTriangles(const Bounds& area, F visit);

    Bounds localBounds, worldBounds;
    std::unique_ptr<btTriangleMesh> triangles;
    std::unique_ptr<btBvhTriangleMeshShape> triangleTree;
    std::unique_ptr<btCollisionShape> convexForm;
};

} // namespace engine
