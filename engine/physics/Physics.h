#pragma once
#include "engine/physics/Collider.h"

namespace engine {

/// Questions to all running colliders on some layers. They see the poses of this moment, without waiting for a
/// physics step. A cast meets each collider once, and misses those that it starts in.
///
/// Characters aren't moved by physics: they walk on a grid. Physics answers where the ground is and what lies between
/// two points, and it lets ragdolls and fragments fall. A `Collider` makes an object something that can be met; a
/// `RigidBody` beside it hands the object's pose to the simulation, which steps at a fixed rate before each frame's
/// updates.
class Physics {
public:
    static inline Vec3 gravity{0, -9.81f, 0};

    /// Whether bodies and colliders on these layers bump into each other, as content/Collisions.txt has it. A body
    /// counts with the layer of its own object. Casts, overlaps and triggers don't ask.
    static bool layersMeet(int first, int second);

    /// The nearest hit of a ray, or with a radius of a sphere.
    static std::optional<CastHit> cast(const Ray& ray, float maxDistance, LayerMask layers = {}, float radius = 0);
    /// All hits, the nearest first.
    static List<CastHit> castAll(const Ray& ray, float maxDistance, LayerMask layers = {}, float radius = 0);
    /// The colliders that touch a ball.
    static List<Ref<Collider>> overlap(Vec3 center, float radius, LayerMask layers = {});
};

} // namespace engine
