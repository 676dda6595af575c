#pragma once
#include "game/foundation/Engine.h"

class GridSystem;

namespace States {

/// A walker's place on its two paths (see `Pathfind`), which belong to its AI.
class Route {
public:
    Route(List<Vec3>& shortPath, List<Vec3>& longPath) : vRoute(shortPath), tempLong(longPath) {}

    void Clear();
    /// Searches from `start` and appends to the short path. Follow it with `Refill`.
    void Search(const Ref<GridSystem>& grid, Vec3 start, Vec3 target, bool setEndPath);
    /// Gives an empty short path its next point, as seen from the walker. False when nothing is left to walk.
    bool Refill(const GridSystem& grid, Vec3 walker);

    List<Vec3>& vRoute;
    List<Vec3>& tempLong;
    /// The point of the long path that has been reached; -1 without one.
    int stIdx = -1;
};

} // namespace States
