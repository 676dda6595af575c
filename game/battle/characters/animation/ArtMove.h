#pragma once
#include "game/foundation/Engine.h"

/// The step that a character owes its root bone in this frame.
///
/// A clip gives the root's whole `offset` from the start of the motion, not a step. `covered` is how much of it was
/// handed out in earlier frames, so the step is the rest, along the offset. A root that comes back towards the start,
/// as it does when a new motion begins, lowers `covered` and gives no step: root motion never pulls backward.
inline Vec3 takeRootStep(Vec3 offset, float& covered) {
    const float distance = offset.length();
    const float step = std::max(distance - std::exchange(covered, distance), 0.f);
    return offset.normalized() * step;
}
