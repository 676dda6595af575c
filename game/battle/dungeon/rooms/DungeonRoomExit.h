#pragma once
#include "game/foundation/Engine.h"

class CollisionShape;

/// A way out of a room: a door, a portal or an elevator.
// Unfinished: only what the navigation grid reads; no set-up, door, target or description.
class DungeonRoomExit : public Component {
public:
    /// Its footprint on the grid, or nothing.
    Ref<CollisionShape> Shape;
    /// Its x and z.
    Vec2 Position2D;
    float SqrExitRadus = 0;
    bool isCutsceneObject = false, containsPortal = false;
};
