#include "game/battle/ai/path/Steering.h"

#include "game/battle/dungeon/navigation/geometry/MathFormula.h"

namespace Steering {

namespace {

/// How much each pull counts, where the last direction counts 1.
constexpr float waypointWeight = 0.5f, separationWeight = 0.5f, avoidWeight = 0.1f;
/// The cosine above which another is dead ahead.
constexpr float deadAhead = 0.99f;

float ReachSquared(Body a, Body b, float extra) {
    const float reach = a.radius + b.radius + extra;
    return reach * reach;
}

/// Of those that are equally near, the last.
const Body* NearestAhead(Body walker, std::span<const Body> others, Vec3 direction) {
    const Body* nearest = nullptr;
    float nearestSquared = std::numeric_limits<float>::infinity();
    for (const Body& other : others) {
        const float squared = MathFormula::SqrMagnitude2D(walker.position, other.position);
        const bool isAhead = dot(other.position - walker.position, direction) > 0;
        if (!isAhead || squared > nearestSquared || squared >= ReachSquared(walker, other, probe)) continue;
        nearest = &other;
        nearestSquared = squared;
    }
    return nearest;
}

} // namespace

Step Toward(List<Vec3>& path, Vec3 position, float length) {
    const Vec3 way = MathFormula::Flat(path.front() - position);
    if (way.lengthSquared() >= length * length) return {way.normalized(), way.normalized() * length};
    path.removeAt(0);
    return {way, way};
}

Step ThroughCrowd(List<Vec3>& path, Body walker, float length, Vec3 lastDirection, std::span<const Body> others) {
    const Vec3 way = MathFormula::Flat(path.front() - walker.position);
    if (length > way.length()) path.removeAt(0);
    const Vec3 pull = lastDirection + way.normalized() * waypointWeight +
                      Separation(walker, others) * separationWeight +
                      ObstacleAvoid(walker, others, lastDirection) * avoidWeight;
    return {way, pull.normalized() * (std::min(way.length(), 1.f) * length)};
}

Vec3 Separation(Body walker, std::span<const Body> others) {
    Vec3 away;
    for (const Body& other : others)
        if (MathFormula::SqrMagnitude2D(walker.position, other.position) < ReachSquared(walker, other, 0))
            away += walker.position - other.position;
    return away.normalized();
}

Vec3 ObstacleAvoid(Body walker, std::span<const Body> others, Vec3 direction) {
    const Body* other = NearestAhead(walker, others, direction);
    if (!other) return {};
    const Vec3 toOther = other->position - walker.position;
    if (dot(direction, toOther.normalized()) > deadAhead) {
        const Vec3 left = cross(direction, Vec3::up);
        const bool isToTheRight = cross(direction, toOther).y > 0;
        return isToTheRight ? left : -left;
    }
    // From the other to the point at which the walker's line passes it.
    const Vec3 aside = direction * dot(direction, toOther) - toOther;
    return aside.lengthSquared() < ReachSquared(walker, *other, probe) ? aside.normalized() : Vec3();
}

} // namespace Steering
