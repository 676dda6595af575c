#include "game/battle/ai/states/SeekStates.h"

#include "game/battle/ai/core/CharAI.h"
#include "game/battle/ai/path/AICommon.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/battle/flow/ZephMainController.h"

namespace States {

StateSeekStatic::StateSeekStatic(Action condition, CharAI& ai, Destination destination)
    : State(std::move(condition)), data(ai), route(ai.vRoute, ai.tempLong), GetTargetPosition(std::move(destination)) {}

CharController& StateSeekStatic::Walker() const { return *data.m_CharControl; }

Ref<GridSystem> StateSeekStatic::Ground() { return Scene3D::Scene3DInstance()->GridSystem(); }

void StateSeekStatic::Behavior() {
    if (!Ground()) return;
    if (NeedSetPath()) {
        FindingDoor = !data.Target();
        Grid* named = nullptr;
        target = GetTargetPosition(named);
        targetGrid = named;
        SetPathToTarget();
    }
    AICommon::Seek(route.vRoute, Walker());
}

void StateSeekStatic::Leave() {
    route.Clear();
    data.SetAIDirectionVec({});
}

bool StateSeekStatic::vRouteSizeZero() { return !route.Refill(*Ground(), Walker().Position()); }

void StateSeekStatic::SetPathToTarget() {
    route.Clear();
    const Grid* start = Walker().EnabledMove() ? Ground()->GetGrid(Walker().Position()) : nullptr;
    const Grid* end = start ? GetEdGrid(start->zone) : nullptr;
    if (!end || (!FindingDoor && !end->IsEmpty()) || StepsOutOf(*start)) return;
    if ((FindingDoor || end->zone == start->zone) && IsStraightOrSearched(!FindingDoor)) route.vRoute.add(target);
}

bool StateSeekStatic::StepsOutOf(const Grid& ownCell) {
    if (ownCell.IsEmpty()) return false;
    if (const Grid* lastFree = Walker().grid()) route.vRoute.add(lastFree->PathFindPos());
    return true;
}

bool StateSeekStatic::IsStraightOrSearched(bool setEndPath) {
    if (!Ground()->HaveObstacle(Walker().Position(), target)) return true;
    if (data.TakePathSearch()) PathfindRoute(Walker().Position(), setEndPath);
    return false;
}

bool StateSeekStatic::BeginRouteWithinZone() {
    route.Clear();
    const Grid *start = Ground()->GetGrid(Walker().Position()), *end = Ground()->GetGrid(target);
    return start && end && end->IsEmpty() && !StepsOutOf(*start) && start->zone == end->zone;
}

void StateSeekStatic::PathfindRoute(Vec3 start, bool setEndPath) {
    const Vec3 position = Walker().Position();
    route.Search(Ground(), start, target, setEndPath);
    if (!route.vRoute.empty() && MathFormula::IsSamePoint(route.vRoute.front(), position)) route.vRoute.removeAt(0);
    route.Refill(*Ground(), position);
}

// A point to walk to may be the corner of a cell, and is then counted to any of the four cells that meet there.
Grid* StateSeekStatic::GetEdGrid(int startZone) const {
    if (targetGrid) return targetGrid.get();
    Grid* under = Ground()->GetGrid(target);
    if (!under) return nullptr;
    Grid *beside = under->Neighbours[Grid::SmallerX], *beyond = under->Neighbours[Grid::LargerZ];
    Grid* diagonal = beside ? beside->Neighbours[Grid::LargerZ] : nullptr;
    for (Grid* cell : {under, beside, diagonal, beyond})
        if (cell && cell->IsEmpty() && cell->zone == startZone) return cell;
    if (diagonal) return diagonal;

    // At the grid's border the last one will do, in any zone.
    Grid* last = beyond ? beyond : beside ? beside : under;
    return last->IsEmpty() ? last : nullptr;
}

bool StateSeekStatic::ObstacleAvoid() {
    CharController& walker = Walker();
    const Vec3 position = walker.Position();
    nextPos = position + walker.Face() * AICommon::probe;
    bool wasInTheWay = false;
    for (const Ref<CharController>& monster : ZephMainController::Instance()->Monsters()) {
        if (monster == &walker || dot(monster->Position() - position, walker.Face()) < 0) continue;
        const float reach = walker.ColliderRadius() + monster->ColliderRadius() + AICommon::probe;
        if (MathFormula::Magnitude2D(monster->Position(), nextPos) > reach) continue;
        nextPos = monster->Position() + cross(Vec3::up, (nextPos - position).normalized()) * reach;
        wasInTheWay = true;
    }
    return wasInTheWay;
}

void StateSeekStatic::Boids(const ActorList& others) {
    constexpr float squaredReach = 25;
    separation = {};
    count = 0;
    for (const Ref<IController>& other : others) {
        const Vec3 away = MathFormula::Flat(Walker().Position() - other->Position());
        if (other == &Walker() || away.lengthSquared() > squaredReach) continue;
        separation += away.normalized() * ((squaredReach - away.lengthSquared()) / squaredReach);
        ++count;
    }
}

bool StateSeekStatic::CheckInOtherRoomByHeight() const {
    const Ref<IController> sought = data.Target();
    if (!sought || !ZephMainController::Instance()->CheckInOtherRoomByHeight(sought->Position(), Walker().Position()))
        return false;
    logWarning("Warning !! ", sought->object().name, " is being GIVE UP by pathfind AI for Height Check !");
    return true;
}

bool StateSeekDynamic::NeedSetPath() {
    const Ref<IController> sought = data.Target();
    if (!sought) return vRouteSizeZero();
    const Vec3 place = sought->TargetPosition(Walker());
    const bool hasMoved = (place - m_LastTargetPos).lengthSquared() > Ground()->GridSize.lengthSquared();
    if (!hasMoved && !vRouteSizeZero()) return false;
    m_LastTargetPos = place;
    return true;
}

StateCircle::StateCircle(Action condition, CharAI& ai, Destination destination, Action end)
    : StateSeekStatic(std::move(condition), ai, std::move(destination)) {
    End = std::move(end);
}

void StateCircle::Behavior() {
    StateSeekStatic::Behavior();
    if (route.vRoute.empty()) End.callIfSet();
}

void StateCircle::SetPathToTarget() {
    if (BeginRouteWithinZone() && IsStraightOrSearched(true)) LerpPath(target);
}

// The shorter way round, while the radius goes from the owner's distance to the destination's.
void StateCircle::LerpPath(Vec3 end) {
    constexpr float stepDegrees = 5, slackDegrees = 1e-3f;
    const Ref<IController> circled = data.Target();
    const Vec3 centre = circled ? circled->TargetPosition(Walker()) : end;
    const Vec3 from = MathFormula::Flat(Walker().Position() - centre), to = MathFormula::Flat(end - centre);
    const float arcDegrees = angleDegrees(from, to);
    const Vec3 axis = cross(from, to).y < 0 ? -Vec3::up : Vec3::up;
    const int zone = Ground()->GetGrid(Walker().Position())->zone;

    for (float degrees = 0; degrees < arcDegrees - slackDegrees; degrees += stepDegrees) {
        const float radius = std::lerp(from.length(), to.length(), degrees / arcDegrees);
        const Vec3 point = centre + Quat::aroundAxis(axis, degrees) * from.normalized() * radius;
        const Grid* cell = Ground()->GetGrid(point);
        if (cell && cell->IsEmpty() && cell->zone == zone) route.vRoute.add(point);
    }
    route.vRoute.add(end);
}

void StateRandom::SetPathToTarget() {
    if (!BeginRouteWithinZone()) return;
    InsertPoint(Points, Walker().Position(), target);
    route.vRoute.add(Points.front());
    for (int i = 1; i < Points.size() && !route.vRoute.empty(); ++i) {
        const Vec3 last = route.vRoute.back();
        const Grid* cell = Ground()->GetGrid(Points[i]);
        if (distance(Points[i], target) > distance(last, target) || !cell || !cell->IsEmpty()) continue;
        const Vec3 corner{cell->PathFindPos().x, Points[i].y, cell->PathFindPos().z};
        if (Ground()->HaveObstacle(last, corner)) PathfindRoute(last, true);
        else route.vRoute.add(corner);
    }
}

void StateRandom::InsertPoint(List<Vec3>& points, Vec3 start, Vec3 end) {
    points.clear();
    for (;;) {
        points.add(start);
        const Vec3 rest = MathFormula::Flat(end - start);
        const float leg = Random::shared().range(minRadius, maxRadius);
        if (!(leg <= rest.length())) break;
        start += Quat::aroundAxis(Vec3::up, Random::shared().range(minAngle, maxAngle)) * rest.normalized() * leg;
    }
    points.add(end);
}

} // namespace States
