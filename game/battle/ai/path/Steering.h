#pragma once
#include "game/foundation/Engine.h"

/// The arithmetic of following waypoints, without the actors; `AICommon` applies it to them.
namespace Steering {

/// How far beyond its own body a walker looks out for others.
inline constexpr float probe = 1;

/// An actor, as steering sees it.
struct Body {
    Vec3 position;
    float radius = 0;
};

/// What a walker does in one frame.
struct Step {
    Vec3 facing, displacement;
};

/// A level step of that length toward the first waypoint. One that is nearer is landed on, and taken off the path.
Step Toward(List<Vec3>& path, Vec3 position, float length);
/// The same among others: it keeps some of its last direction, is pushed off by them, and slows down at the waypoint.
Step ThroughCrowd(List<Vec3>& path, Body walker, float length, Vec3 lastDirection, std::span<const Body> others);

/// The direction away from those that overlap the walker; zero without any.
Vec3 Separation(Body walker, std::span<const Body> others);
/// The direction to the side of the nearest one ahead; zero without any.
Vec3 ObstacleAvoid(Body walker, std::span<const Body> others, Vec3 direction);

} // namespace Steering
