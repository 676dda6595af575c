#pragma once
// What chests, traps and breakable objects have in common: they stand still, and others walk up to them.
#include "game/battle/dungeon/navigation/ShapeTypes.h"
#include "game/foundation/Engine.h"

class CollisionShape;

namespace Fixtures {

/// From the object's first collider: the circle inside a box, or the circle around anything else. 0 without one.
float RadiusOf(const SceneObject& object, ShapeTypes form);

/// Whether differences of height count in a distance.
enum class Measure { onGround, inSpace };
/// The corner of the grid inside the shape that is nearest to `from`, among those in the current zone.
std::optional<Vec3> NearestCornerInside(const CollisionShape& shape, Vec3 from, Measure measure);

/// Registers the shape with the cells that it covers now, so that walkers bump into it.
void LayOnCells(CollisionShape& shape);
/// Nothing bumps into it any more, and paths go through where it was.
void StopBlocking(CollisionShape& shape);

/// Silent for an empty name.
void PlaySound(std::string_view name);
/// A pooled effect of the battle; nothing for an empty name, or when too many of its kind are showing.
Ref<SceneObject> ShowEffect(std::string_view name, Vec3 position);

} // namespace Fixtures
