#pragma once
#include "engine/scene/Enlisted.h"
#include "engine/scene/Scene.h"

namespace engine {

class Collider;
class Mesh;
class Solid;

/// Where a cast has met a collider.
struct CastHit {
    Ref<Collider> collider;
    Vec3 point;         ///< on the collider
    Vec3 normal;        ///< away from it
    float distance = 0; ///< that the ray or the sphere's centre has gone
};

/// A collider's form at the scale of the world, in the axes of its object.
struct ColliderShape {
    enum class Kind { box, capsule, mesh };

    Kind kind = Kind::box;
    Vec3 center;
    /// Half the box; half the capsule's axis, between its round ends; the mesh's scale.
    Vec3 extent;
    float radius = 0; ///< of a capsule; one without an axis is a sphere
    Ref<Mesh> mesh;
    std::uint32_t meshVersion = 0;

    friend bool operator==(const ColliderShape&, const ColliderShape&) = default;
};

/// Base of the components that give their object a solid form, on its layer, while they run. A collider belongs to
/// the nearest rigid body on or above its object; without one it stands still and bodies bounce off it.
/// Its fields may be changed at any time.
class Collider : public Enlisted<Collider> {
public:
    /// Casts and overlaps find a trigger like any other collider, but bodies pass through it.
    bool isTrigger = false;
    /// Raised by a trigger, in the physics step. One that is destroyed or disabled inside has left.
    Event<void(Collider& other)> entered, left;

    /// These three also answer while it doesn't run.
    Bounds worldBounds();
    /// A ray, or with a radius a sphere, against this collider alone. One that starts inside it misses it.
    std::optional<CastHit> cast(const Ray& ray, float maxDistance, float radius = 0);
    bool touchesSphere(Vec3 center, float radius);

protected:
    virtual ColliderShape shape(Vec3 worldScale) const = 0;

    void whenDisabled() override;

private:
    friend class Simulation;
    static const Type description;

    /// Brought up to date with the fields and the pose.
    Solid& solid();

    Ref<Solid> knownSolid;
    std::uint32_t knownPose = 0;
    Vec3 knownScale;
    List<Ref<Collider>> inside;
};

} // namespace engine
