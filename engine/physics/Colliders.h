#pragma once
#include "engine/physics/Collider.h"

// The forms of colliders. Their measures are in the space of their object, and grow with its scale.
namespace engine {

/// A box along its object's axes.
class BoxCollider final : public Collider {
public:
    Vec3 center;
    Vec3 size = Vec3::one;

private:
    static const Type description;

    ColliderShape shape(Vec3 worldScale) const override;
};

/// A ball. An uneven scale counts with its largest part.
class SphereCollider final : public Collider {
public:
    Vec3 center;
    float radius = 0.5f;

private:
    static const Type description;

    ColliderShape shape(Vec3 worldScale) const override;
};

/// A rod with round ends.
class CapsuleCollider final : public Collider {
public:
    enum class Along { x, y, z };

    Vec3 center;
    float radius = 0.5f;
    /// From tip to tip.
    float height = 1;
    Along along = Along::y;

private:
    static const Type description;

    ColliderShape shape(Vec3 worldScale) const override;
};

/// The triangles of a mesh, from both sides: for floors and walls. On a rigid body it counts as their convex hull.
class MeshCollider final : public Collider {
public:
    /// Without one: the mesh that its object shows.
    Ref<Mesh> mesh;

private:
    static const Type description;

    ColliderShape shape(Vec3 worldScale) const override;
    void whenCreated() override;
};

} // namespace engine
