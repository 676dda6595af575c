#pragma once
#include "game/battle/ai/core/StateMachine.h"
#include "game/battle/ai/states/Route.h"

class iAI;

namespace States {

/// Walks a figure of the town to a point that may move. Unlike the battle's states it searches whenever it needs to,
/// and tells whether it has found a way.
class LobbySeekDynamicObjectState : public StateMachine::State {
public:
    LobbySeekDynamicObjectState(Action condition, iAI& ai, Callback<Vec3()> destination, List<Vec3>& shortPath,
                                List<Vec3>& longPath, Ref<GridSystem> grid);

    void Behavior() override;
    void Enter() override;
    void Leave() override;
    void BlockHandle() override { ClearAIList(); }
    void ClearAIList() { route.Clear(); }
    bool NeedSetPath() const { return route.vRoute.empty(); }

    /// It has been left, whether on arrival or not.
    bool FoundTarget() const { return foundTarget; }
    /// Its last plan gave no route.
    bool CannotFindTarget() const { return cannotFindTarget; }

    Action enter;
    /// Runs once, when the state is next left.
    Action leave;

private:
    bool NeedToSetPath(Vec3 destination);
    bool SetPathToTarget();
    void PathfindRoute(Vec3 start, bool setEndPath);

    iAI& data;
    Callback<Vec3()> GetTargetPosition;
    Ref<GridSystem> gridSystem;
    Route route;
    Vec3 target;
    bool foundTarget = false, cannotFindTarget = false;
};

} // namespace States
