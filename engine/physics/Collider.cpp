/*
 * Answers questions about one collider through a cached solid. Each query goes through solid(),
 * which builds a new one only when the wanted shape differs and places it again only after a move,
 * so field changes need no notice.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/Solid.h"

namespace engine {

DESCRIBE(Collider, isTrigger, ("private"), entered, left, knownSolid, knownPose, knownScale, inside)

Bounds Collider::worldBounds() { return solid().bounds(); }

std::optional<CastHit> Collider::cast(const Ray& ray, float maxDistance, float radius) {
    std::optional<CastHit> hit = solid().cast({ray.origin, ray.direction.normalized()}, maxDistance, radius);
    if (hit) hit->collider = this;
    return hit;
}

bool Collider::touchesSphere(Vec3 center, float radius) { return solid().touchesSphere(center, radius); }

void Collider::whenDisabled() {
    Enlisted::whenDisabled();
    // Dropped without raising left, so what is still inside is entered anew once the trigger runs
    // again.
    inside.clear();
}

Solid& Collider::solid() {
    const SceneObject& home = object();
    // The exchange stores the new version and yields the old one, so each move is seen once.
    const bool hasMoved = std::exchange(knownPose, home.poseVersion()) != home.poseVersion() || !knownSolid;
    // Turning a skeleton leaves a little noise in its scales, which is no reason to build its shapes anew.
    if (hasMoved && distance(knownScale, home.worldScale()) > 1e-4f) knownScale = home.worldScale();

    const ColliderShape wanted = shape(knownScale);
    const bool isNew = !knownSolid || knownSolid->shape != wanted;
    if (isNew) knownSolid = make<Solid>(wanted);
    if (isNew || hasMoved) knownSolid->place(home.position(), home.rotation());
    return *knownSolid;
}

} // namespace engine
