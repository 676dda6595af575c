#include "game/battle/ai/states/Route.h"

#include "game/battle/ai/path/Pathfind.h"

namespace States {

void Route::Clear() {
    vRoute.clear();
    tempLong.clear();
    stIdx = -1;
}

void Route::Search(const Ref<GridSystem>& grid, Vec3 start, Vec3 target, bool setEndPath) {
    Pathfind::AStarPathFind(start, target, grid, tempLong, vRoute, setEndPath, false);
    stIdx = tempLong.size() - 1;
}

bool Route::Refill(const GridSystem& grid, Vec3 walker) {
    return !vRoute.empty() || (stIdx >= 0 && Pathfind::GetNextShortPath(grid, tempLong, vRoute, stIdx, walker));
}

} // namespace States
