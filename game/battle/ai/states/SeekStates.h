#pragma once
#include "game/battle/ai/core/StateMachine.h"
#include "game/battle/ai/states/Route.h"
#include "game/battle/characters/actors/ActorTypes.h"

class CharAI;
class CharController;
class Grid;

// The states that walk. Each asks its AI for a destination, plans a route to it and follows that; when the route is
// used up or given up, it asks again. While there is no route, the owner stands and the state tries in every frame.
namespace States {

/// Answers with the destination, and may name its cell.
using Destination = Callback<Vec3(Grid*& cell)>;

/// Goes straight when it can, and else by a search.
class StateSeekStatic : public StateMachine::State {
public:
    StateSeekStatic(Action condition, CharAI& ai, Destination destination);

    void Behavior() override;
    void Enter() override { enter.callIfSet(); }
    /// Drops the route and stops the owner.
    void Leave() override;
    void BlockHandle() override { ClearAIList(); }
    void ClearAIList() { route.Clear(); }

    /// Of the four cells that meet at the destination cell's corner, one that can be stood on in that zone.
    Grid* GetEdGrid(int startZone) const;

    /// Looks a step ahead, and moves `nextPos` to the side of the monsters there; true when there were any.
    bool ObstacleAvoid();
    /// Sums up in `separation` how those within five units push the owner away, and counts them.
    void Boids(const ActorList& others);
    /// The target stands on another floor.
    bool CheckInOtherRoomByHeight() const;

    Action enter;
    Vec3 target;
    Vec3 nextPos, separation;
    int count = 0;

protected:
    virtual bool NeedSetPath() { return vRouteSizeZero(); }
    virtual void SetPathToTarget();

    bool vRouteSizeZero();
    void PathfindRoute(Vec3 start, bool setEndPath);
    /// A straight line where that is free, else a search if it gets this frame's. False when it isn't straight.
    bool IsStraightOrSearched(bool setEndPath);
    /// For an owner in a blocked spot: makes the route a step out of it, and answers true.
    bool StepsOutOf(const Grid& ownCell);
    /// Empties the route. True when the owner and the destination stand freely in one zone; see `StepsOutOf`.
    bool BeginRouteWithinZone();
    CharController& Walker() const;
    static Ref<GridSystem> Ground();

    CharAI& data;
    Route route;

private:
    Destination GetTargetPosition;
    Ref<Grid> targetGrid;
    /// Without a target it heads for a door, which may be blocked or lie in another zone.
    bool FindingDoor = false;
};

/// Also plans anew whenever the AI's target has moved by more than a cell.
class StateSeekDynamic : public StateSeekStatic {
public:
    using StateSeekStatic::StateSeekStatic;

protected:
    bool NeedSetPath() override;

private:
    Vec3 m_LastTargetPos;
};

/// Goes round the AI's target in an arc, and calls `End` when it is there.
class StateCircle : public StateSeekStatic {
public:
    StateCircle(Action condition, CharAI& ai, Destination destination, Action end);

    void Behavior() override;

protected:
    void SetPathToTarget() override;

private:
    void LerpPath(Vec3 end);
};

/// Comes in zigzags.
class StateRandom : public StateSeekStatic {
public:
    /// Of one leg, and how far it may turn from the straight way.
    static constexpr float minRadius = 3, maxRadius = 5, minAngle = -45, maxAngle = 45;

    using StateSeekStatic::StateSeekStatic;

    /// Fills the list with a zigzag, both ends included.
    static void InsertPoint(List<Vec3>& points, Vec3 start, Vec3 end);

protected:
    void SetPathToTarget() override;

private:
    List<Vec3> Points;
};

} // namespace States
