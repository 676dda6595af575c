#pragma once
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"

/// A navigation grid from the origin to (width, depth), on which a test sets obstacles as a room does.
class BareRoom {
public:
    explicit BareRoom(float width, float depth, float cellSize = 1);

    /// These lie on the grid and block its edges. Zones are left as they were.
    Ref<CollisionShape> box(Vec3 center, float width, float depth, float yawDegrees = 0,
                            GameObjectType kind = GameObjectType::SceneObjects);
    Ref<CollisionShape> pillar(Vec3 center, float radius, GameObjectType kind = GameObjectType::SceneObjects);
    /// Walls along the four sides, one unit thick.
    void fence();
    /// Walls and pillars of any size and angle.
    List<Ref<CollisionShape>> scatter(int count, Random& random, float thinnest = 0.1f);
    /// Finds the zones, with a door in the cell at `door`, and makes the one at `party` the current one.
    void enter(Vec3 party, Vec3 door);

    Grid* cell(int x, int z) const { return grid->ConvertRowColToGrid(x, z); }
    Vec3 anyPoint(Random& random) const;
    /// For each cell the first cell that a plain flood through free edges connects it with; -1 when it is all blocked.
    List<int> floodFill() const;

    Ref<GridSystem> grid;

private:
    Ref<CollisionShape> lay(const Ref<CollisionShape>& shape);
};
