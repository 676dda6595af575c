#pragma once
#include "game/foundation/Engine.h"

/// The part of the battle's screen that the controls along its edges leave free. Points are measured from the screen's
/// middle, in the HUD's units, and are the middles of things that reach `halfSize` to each side.
namespace FreeArea {

/// Also false for a thing that the screen's edge would cut.
bool Contains(Vec2 point, Vec2 halfSize);
/// Moves a point straight toward the screen's middle, until no control lies on the rest of that way.
Vec2 PullInside(Vec2 point, Vec2 halfSize);

} // namespace FreeArea
