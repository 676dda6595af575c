/*
 * Answers casts and overlaps for one placed shape and makes the solver's forms of it. A box and a
 * capsule's axis are both treated as a box core around the shape's centre, grown by a radius,
 * while a mesh is searched through a tree of its triangles. place() must come before the queries,
 * which move into the shape's own axes and back. The solver's forms carry neither centre nor
 * rotation, so their users place them.
 */
#include "engine/physics/Solid.h"

#include "engine/physics/Conversions.h"
#include "engine/render/Mesh.h"

#include <btBulletCollisionCommon.h>

namespace engine {

namespace {

using ShapeKind = ColliderShape::Kind;

constexpr float touchingGap = 1e-4f;
/// The solver needs every form to have some thickness.
constexpr float leastHalfSize = 0.005f;

Vec3 nearestOnSegment(Vec3 point, Vec3 from, Vec3 to) {
    const Vec3 span = to - from;
    return span == Vec3() ? from : mix(from, to, dot(point - from, span) / span.lengthSquared());
}

Vec3 nearestOnTriangle(Vec3 point, const Vec3 (&corners)[3]) {
    const Vec3 normal = cross(corners[1] - corners[0], corners[2] - corners[0]);
    // True while the point, seen along the normal, lies within all three edges, from either side.
    // A triangle without area starts false, so only its edges count.
    bool isAbove = normal.lengthSquared() > 0;
    Vec3 nearest = corners[0];
    for (int i = 0; i < 3; ++i) {
        const Vec3 from = corners[i], to = corners[(i + 1) % 3], onEdge = nearestOnSegment(point, from, to);
        isAbove &= dot(cross(to - from, point - from), normal) >= 0;
        if ((onEdge - point).lengthSquared() < (nearest - point).lengthSquared()) nearest = onEdge;
    }
    // The normal isn't of unit length, so its length is divided out: for corners (0, 0, 0), (2, 0,
    // 0) and (0, 2, 0) the normal is (0, 0, 4), and the point (0.5, 0.5, 3) goes to (0.5, 0.5, 0).
    return isAbove ? point - normal * (dot(point - corners[0], normal) / normal.lengthSquared()) : nearest;
}

/// Moves a ray's tip up to `reach` from a convex thing, of which `nearest` gives the nearest point. Each step goes as
/// far as the plane that touches the thing there, so a flat face takes one step and a round one a few.
template<class F> std::optional<CastHit> approach(const Ray& ray, float maxDistance, float reach, F nearest) {
    CastHit hit;
    for (int step = 0; step < 32 && hit.distance <= maxDistance; ++step) {
        hit.point = nearest(ray.at(hit.distance));
        const Vec3 away = ray.at(hit.distance) - hit.point;
        const float length = away.length();
        // Close to the surface the difference is too short to give a direction, so the normal of
        // the step before is kept.
        if (length > 10 * touchingGap || step == 0) hit.normal = away.normalized();
        // A start that already touches or lies inside is a miss.
        if (length - reach <= touchingGap) return step > 0 ? std::optional(hit) : std::nullopt;

        const float closing = -dot(ray.direction, away / length);
        if (closing <= 0) break;
        // A plane 10 away with reach 0, met at 60 degrees to its normal, has a closing of 0.5 and
        // is reached at 20. This needs a direction of unit length.
        hit.distance += (length - reach) / closing;
    }
    return std::nullopt;
}

Bounds sweptBounds(const Ray& ray, float distance, float radius) {
    Bounds swept{ray.origin, ray.origin};
    swept.include(ray.at(distance));
    const Vec3 margin = Vec3::one * (radius + touchingGap);
    return {swept.min - margin, swept.max + margin};
}

} // namespace

Solid::Solid(ColliderShape form) : shape(std::move(form)) {
    if (shape.kind != ShapeKind::mesh) {
        localBounds = Bounds::around({}, (shape.extent + Vec3::one * shape.radius) * 2);
    } else if (shape.mesh && shape.mesh->indices.size() >= 3) {
        const Mesh& mesh = *shape.mesh;
        const auto corner = [&](int index) {
            return toSolver(mesh.vertices[mesh.indices[index]].position * shape.extent);
        };
        triangles = std::make_unique<btTriangleMesh>();
        for (int i = 0; i + 2 < mesh.indices.size(); i += 3)
            triangles->addTriangle(corner(i), corner(i + 1), corner(i + 2));
        // The tree refers to the triangle mesh rather than copying it, so both are kept.
        triangleTree = std::make_unique<btBvhTriangleMeshShape>(triangles.get(), true);
        localBounds = {fromSolver(triangleTree->getLocalAabbMin()), fromSolver(triangleTree->getLocalAabbMax())};
    }
}

Solid::~Solid() = default;

void Solid::place(Vec3 position, Quat newRotation) {
    rotation = newRotation;
    center = position + rotation * shape.center;
    if (shape.kind == ShapeKind::capsule) {
        const Vec3 halfAxis = rotation * shape.extent;
        // Goes from one end of the axis over twice its half to the other, which is tighter than
        // turning a local box. The gap that sweptBounds() adds is taken off.
        worldBounds = sweptBounds({center - halfAxis, halfAxis}, 2, shape.radius - touchingGap);
        return;
    }
    btVector3 min, max;
    btTransformAabb(toSolver(localBounds.min), toSolver(localBounds.max), 0, toSolver(center, rotation), min, max);
    worldBounds = {fromSolver(min), fromSolver(max)};
}

std::optional<CastHit> Solid::cast(const Ray& ray, float maxDistance, float radius) {
    // Ends the cast where it must have passed the solid, so an endless reach doesn't make endless
    // bounds.
    maxDistance =
        std::min(maxDistance, distance(ray.origin, worldBounds.center()) + worldBounds.size().length() + radius);
    if (!worldBounds.overlaps(sweptBounds(ray, maxDistance, radius))) return std::nullopt;

    // Turning and moving keep lengths, so distances hold in both spaces.
    const Ray local{toLocal(ray.origin), rotation.inverse() * ray.direction};
    std::optional<CastHit> hit;
    if (shape.kind != ShapeKind::mesh)
        hit =
            approach(local, maxDistance, radius + shape.radius, [this](Vec3 point) { return nearestCorePoint(point); });
    // Each hit shortens the reach for the triangles after it, so the nearest is left.
    visitTriangles(sweptBounds(local, maxDistance, radius), [&](const Vec3(&corners)[3]) {
        const auto nearest = [&](Vec3 point) { return nearestOnTriangle(point, corners); };
        if (const auto nearer = approach(local, hit ? hit->distance : maxDistance, radius, nearest)) hit = nearer;
    });
    if (!hit) return std::nullopt;
    hit->normal = rotation * hit->normal;
    // The point found lies on the core; a capsule's surface is one radius further out.
    hit->point = center + rotation * hit->point + hit->normal * shape.radius;
    return hit;
}

bool Solid::touchesSphere(Vec3 sphereCenter, float radius) {
    const Vec3 local = toLocal(sphereCenter);
    bool touches = shape.kind != ShapeKind::mesh && distance(local, nearestCorePoint(local)) <= radius + shape.radius;
    visitTriangles(sweptBounds({local}, 0, radius), [&](const Vec3(&corners)[3]) {
        touches |= distance(local, nearestOnTriangle(local, corners)) <= radius;
    });
    return touches;
}

btCollisionShape& Solid::standingForm() { return triangleTree ? *triangleTree : movingForm(); }

btCollisionShape& Solid::movingForm() {
    // Built when first needed and then kept, so the reference holds as long as the solid.
    if (convexForm) return *convexForm;
    const float axisLength = 2 * shape.extent.length(), radius = std::max(shape.radius, leastHalfSize);
    if (shape.kind == ShapeKind::box) {
        btVector3 halfSize = toSolver(shape.extent);
        halfSize.setMax(toSolver(Vec3::one * leastHalfSize));
        convexForm = std::make_unique<btBoxShape>(halfSize);
    } else if (triangleTree) {
        auto hull = std::make_unique<btConvexHullShape>();
        for (const Vertex& vertex : shape.mesh->vertices)
            hull->addPoint(toSolver(vertex.position * shape.extent), false);
        hull->setMargin(leastHalfSize);
        hull->optimizeConvexHull();
        // The points were added without updating the bounds, so this must follow the last change.
        hull->recalcLocalAabb();
        convexForm = std::move(hull);
    } else if (shape.kind == ShapeKind::mesh) {
        convexForm = std::make_unique<btEmptyShape>();
    } else if (shape.extent.x > 0) {
        convexForm = std::make_unique<btCapsuleShapeX>(radius, axisLength);
    } else if (shape.extent.z > 0) {
        convexForm = std::make_unique<btCapsuleShapeZ>(radius, axisLength);
    } else {
        convexForm = std::make_unique<btCapsuleShape>(radius, axisLength);
    }
    return *convexForm;
}

Vec3 Solid::nearestCorePoint(Vec3 point) const {
    const Vec3 half = shape.extent; // a capsule's axis is a box without width
    // An axis half of (0, 1, 0) takes (3, 5, 0) to (0, 1, 0); a point within the core stays, at
    // distance 0.
    return {std::clamp(point.x, -half.x, half.x), std::clamp(point.y, -half.y, half.y),
            std::clamp(point.z, -half.z, half.z)};
}

template<class F> void Solid::visitTriangles(const Bounds& area, F visit) {
    struct Visitor final : btTriangleCallback {
        explicit Visitor(F& visit) : visit(visit) {}
        void processTriangle(btVector3* corners, int, int) override {
            visit({fromSolver(corners[0]), fromSolver(corners[1]), fromSolver(corners[2])});
        }
        F& visit;
    } visitor(visit);
    // Without a tree, as for boxes and capsules, nothing is visited.
    if (triangleTree) triangleTree->processAllTriangles(&visitor, toSolver(area.min), toSolver(area.max));
}

} // namespace engine
