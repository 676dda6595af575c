#pragma once
#include "engine/physics/Collider.h"

namespace engine {

/// Questions to all running colliders on some layers. They see the poses of this moment, without waiting for a
/// physics step. A cast meets each collider once, and misses those that it starts in.
class Physics {
public:
    static inline Vec3 gravity{0, -9.81f, 0};

    /// The nearest hit of a ray, or with a radius of a sphere.
    static std::optional<CastHit> cast(const Ray& ray, float maxDistance, LayerMask layers = {}, float radius = 0);
    /// All hits, the nearest first.
    static List<CastHit> castAll(const Ray& ray, float maxDistance, LayerMask layers = {}, float radius = 0);
    /// The colliders that touch a ball.
    static List<Ref<Collider>> overlap(Vec3 center, float radius, LayerMask layers = {});
};

} // namespace engine
