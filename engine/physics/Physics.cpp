#include "engine/physics/Physics.h"

namespace engine {

std::optional<CastHit> Physics::cast(const Ray& ray, float maxDistance, LayerMask layers, float radius) {
    std::optional<CastHit> nearest;
    for (Collider* collider : Collider::running()) {
        if (!layers.has(collider->object().layer())) continue;
        if (auto hit = collider->cast(ray, nearest ? nearest->distance : maxDistance, radius)) nearest = std::move(hit);
    }
    return nearest;
}

List<CastHit> Physics::castAll(const Ray& ray, float maxDistance, LayerMask layers, float radius) {
    List<CastHit> hits;
    for (Collider* collider : Collider::running()) {
        if (!layers.has(collider->object().layer())) continue;
        if (auto hit = collider->cast(ray, maxDistance, radius)) hits.add(std::move(*hit));
    }
    std::ranges::sort(hits, {}, &CastHit::distance);
    return hits;
}

List<Ref<Collider>> Physics::overlap(Vec3 center, float radius, LayerMask layers) {
    List<Ref<Collider>> touching;
    for (Collider* collider : Collider::running())
        if (layers.has(collider->object().layer()) && collider->touchesSphere(center, radius)) touching.add(collider);
    return touching;
}

} // namespace engine
