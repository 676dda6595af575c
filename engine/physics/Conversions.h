#pragma once
#include "engine/core/Core.h"

#include <LinearMath/btTransform.h>

// Between our vectors and the solver's. Only the sources of the physics layer include it.
namespace engine {

inline btVector3 toSolver(Vec3 v) { return {v.x, v.y, v.z}; }
inline btTransform toSolver(Vec3 position, Quat q) { return btTransform({q.x, q.y, q.z, q.w}, toSolver(position)); }
inline Vec3 fromSolver(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quat fromSolver(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

} // namespace engine
