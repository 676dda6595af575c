/*
 * Turns each collider's fields into a shape at world scale, which Collider::solid() compares with
 * the one it holds. Equal fields and scale must therefore give equal shapes, or the solid would be
 * rebuilt at every query.
 */
#include "engine/physics/Colliders.h"

#include "engine/render/MeshRenderer.h"

namespace engine {

DESCRIBE(BoxCollider, center, size)
DESCRIBE(SphereCollider, center, radius)
DESCRIBE_ENUM(CapsuleCollider::Along, x, y, z)
DESCRIBE(CapsuleCollider, center, radius, height, along)
DESCRIBE(MeshCollider, ("optional"), mesh)

namespace {

Vec3 magnitudes(Vec3 v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }
float largestPart(Vec3 v) { return std::max({v.x, v.y, v.z}); }

} // namespace

ColliderShape BoxCollider::shape(Vec3 worldScale) const {
    return {ColliderShape::Kind::box, center * worldScale, magnitudes(size * worldScale) / 2};
}

ColliderShape SphereCollider::shape(Vec3 worldScale) const {
    // A ball is a capsule without an axis; with radius 0.5 and scale (1, -3, 2) it gets 1.5.
    return {ColliderShape::Kind::capsule, center * worldScale, {}, largestPart(magnitudes(worldScale * radius))};
}

ColliderShape CapsuleCollider::shape(Vec3 worldScale) const {
    const Vec3 axis = along == Along::x ? Vec3::right : along == Along::y ? Vec3::up : Vec3::forward;
    const float worldRadius = largestPart(magnitudes(worldScale * (Vec3::one - axis) * radius));
    // The round ends are part of the height: height 2 and radius 0.5 leave a half axis of 0.5, and
    // a height below twice the radius leaves a ball.
    const float halfAxis = std::max(std::abs(dot(worldScale, axis) * height) / 2 - worldRadius, 0.f);
    return {ColliderShape::Kind::capsule, center * worldScale, axis * halfAxis, worldRadius};
}

ColliderShape MeshCollider::shape(Vec3 worldScale) const {
    // A new mesh version makes the shapes unequal, so the solid is rebuilt.
    return {.kind = ColliderShape::Kind::mesh,
            .extent = worldScale,
            .mesh = mesh,
            .meshVersion = mesh ? mesh->version() : 0};
}

// Taken now, because batching may give the renderer another mesh later.
void MeshCollider::whenCreated() {
    if (const Ref<MeshRenderer> renderer = object().get<MeshRenderer>(); renderer && !mesh) mesh = renderer->mesh;
    if (!mesh) logError("The mesh collider of ", object().path(), " has no mesh.");
}

} // namespace engine
