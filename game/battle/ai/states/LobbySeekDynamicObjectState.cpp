#include "game/battle/ai/states/LobbySeekDynamicObjectState.h"

#include "game/battle/ai/core/iAI.h"
#include "game/battle/ai/path/AICommon.h"
#include "game/battle/ai/path/Pathfind.h"
#include "game/battle/characters/actors/IController.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"

namespace States {

LobbySeekDynamicObjectState::LobbySeekDynamicObjectState(Action condition, iAI& ai, Callback<Vec3()> destination,
                                                         List<Vec3>& shortPath, List<Vec3>& longPath,
                                                         Ref<GridSystem> grid)
    : State(std::move(condition)), data(ai), GetTargetPosition(std::move(destination)), gridSystem(std::move(grid)),
      route(shortPath, longPath) {}

void LobbySeekDynamicObjectState::Enter() {
    enter.callIfSet();
    foundTarget = cannotFindTarget = false;
}

void LobbySeekDynamicObjectState::Leave() {
    std::exchange(leave, nullptr).callIfSet();
    route.Clear();
    data.SetAIDirectionVec({});
    foundTarget = true;
}

void LobbySeekDynamicObjectState::Behavior() {
    const Vec3 destination = GetTargetPosition();
    if (NeedToSetPath(destination)) {
        target = destination;
        cannotFindTarget = !SetPathToTarget();
    }
    AICommon::Seek(route.vRoute, data);
}

// A straight route has no long path, and is planned again in every frame.
bool LobbySeekDynamicObjectState::NeedToSetPath(Vec3 destination) {
    constexpr float squaredSlack = 4;
    return MathFormula::SqrMagnitude2D(destination, target) > squaredSlack || route.stIdx < 0 ||
           !route.Refill(*gridSystem, data.Owner()->Position());
}

bool LobbySeekDynamicObjectState::SetPathToTarget() {
    route.Clear();
    const Vec3 position = data.Owner()->Position();
    const Grid *start = gridSystem->GetGrid(position), *end = gridSystem->GetGrid(target);
    if (!start || !end) return false;
    if (!start->IsEmpty()) {
        const Grid* lastFree = data.Owner()->GetPathFindNearsetGrid(nullptr);
        if (lastFree) PathfindRoute(lastFree->PathFindPos(), false);
        return lastFree;
    }
    if (start->zone != end->zone) return false;
    if (gridSystem->HaveObstacle(position, target)) PathfindRoute(position, true);
    else route.vRoute.add(target);
    return true;
}

void LobbySeekDynamicObjectState::PathfindRoute(Vec3 start, bool setEndPath) {
    route.Search(gridSystem, start, target, setEndPath);
    Pathfind::GoRoundCorners(*gridSystem, route.tempLong);
    route.stIdx = route.tempLong.size() - 1;
    route.Refill(*gridSystem, data.Owner()->Position());
}

} // namespace States
