/*
 * Finds the cells in or under a box, circle, rectangle, collider or list of points, and hands them
 * out as indexes, cells or positions. Queries over an area walk a bounding box with
 * `ForEachCellIn` and filter its cells with tests such as `IsOpenGround`, `IsOutside` and
 * `CircleTest`. Queries that fill a caller's list append to it and leave clearing to the caller.
 * Those that return positions answer with a reference to the shared member `IncludePositions`, so
 * a result holds until the next position query and must be copied to outlast it.
 */
#include "engine/physics/Colliders.h"
#include "game/battle/characters/actors/IController.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"

namespace {

/// What `AreaGridsOf` covers.
constexpr Vec3 areaListSize{10, 0, 10};

Bounds SquareAround(Vec3 center, float side) { return Bounds::around(center, {side, 0, side}); }

bool IsOpenGround(const Grid& cell) { return cell.IsCurrentZone && cell.IsEmpty(); }

// Judges by the cell's centre on x and z alone, so a cell that sticks into the box with its edge
// still counts as outside. A centre right on the border is inside: with the box's x from 0 to 4, a
// centre at 4 is inside and one at 4.5 outside.
bool IsOutside(const Grid& cell, const Bounds& box) {
    const Vec3 center = cell.Center();
    return center.x < box.min.x || center.x > box.max.x || center.z < box.min.z || center.z > box.max.z;
}

bool IsAtExit(Vec3 point, const GridSystem::Exits& exits) {
    return std::ranges::any_of(exits, [&](const Ref<DungeonRoomExit>& exit) {
        // A box-shaped exit is decided by its shape alone; the radius serves exits without a shape
        // or with another kind.
        if (exit->Shape && exit->Shape->shapeType == ShapeTypes::Box) return exit->Shape->contains(point);
        return (point - exit->object().position()).lengthSquared() < exit->SqrExitRadus;
    });
}

/// Tells the cells in the circle within a box from the others, and leaves out those at exits.
auto CircleTest(const Bounds& box, float cellSize, const GridSystem::Exits& exits) {
    // Reaches a little past half the width, so cells at the rim count: a box 6 wide with cells of
    // 1 gives 9 + 1 = 10, which lets in a centre 3 across and 1 along but not one 3 across and 2
    // along (13). The depth of the box plays no part.
    const float radiusSquared = Vec2{box.size().x / 2, cellSize}.lengthSquared();
    // The centre is copied but the exits are held by reference, so the list must outlive the
    // returned test.
    return [center = box.center(), radiusSquared, &exits](const Grid& cell) {
        return MathFormula::SqrMagnitude2D(cell.Center(), center) <= radiusSquared &&
               !IsAtExit({cell.Center().x, center.y, cell.Center().z}, exits);
    };
}

} // namespace

// The box counts as soon as it overlaps the border rectangle on x and z, even with its centre off
// the grid; merely touching an edge isn't enough. Mind the order of the arguments, with the
// largest corner before the smallest.
bool GridSystem::Contain_(Vec3 center, Vec3 max, Vec3 min) const {
    return Contain_(center) ||
           (max.x > BoundaryMin.x && min.x < BoundaryMax.x && max.z > BoundaryMin.z && min.z < BoundaryMax.z);
}

template<class F> void GridSystem::CollectIndexes(const Bounds& box, List<int>& found, F isWanted) const {
    ForEachCellIn(box, [&](const Grid& cell) {
        if (isWanted(cell)) found.add(cell.Index());
    });
}

template<class F> const List<Vec3>& GridSystem::CollectWalkPoints(const Bounds& box, F isWanted) {
    IncludePositions.clear();
    ForEachCellIn(box, [&](const Grid& cell) {
        if (isWanted(cell)) IncludePositions.add(cell.PathFindPos());
    });
    return IncludePositions;
}

List<int> GridSystem::GetCubeIncludeIndexs_(const Bounds& box) const {
    List<int> found;
    GetCubeIncludeIndexs_NoGC_(box, found);
    return found;
}

List<int> GridSystem::GetCubeIncludeIndexs_(Collider& collider) const {
    return GetCubeIncludeIndexs_(collider.worldBounds());
}

void GridSystem::GetCubeIncludeIndexs_NoGC_(const Bounds& box, List<int>& found) const {
    CollectIndexes(box, found, [](const Grid&) { return true; });
}

void GridSystem::GetCubeIncludeIndexs_NoGC_(const Bounds& box, const Bounds& excluded, List<int>& found) const {
    CollectIndexes(box, found, [&](const Grid& cell) { return IsOutside(cell, excluded); });
}

void GridSystem::GetCubeIncludeIndexs_InCurrentZone_NoGC_(const Bounds& box, List<int>& found) const {
    CollectIndexes(box, found, IsOpenGround);
}

void GridSystem::GetCubeIncludeIndexs_InCurrentZone_NoGC_(const Bounds& box, const Bounds& excluded,
                                                          List<int>& found) const {
    CollectIndexes(box, found, [&](const Grid& cell) {
        return IsOpenGround(cell) && cell.m_TreasureObjects.empty() && IsOutside(cell, excluded);
    });
}

bool GridSystem::CheckCubeIncludeIndexs_InCurrentZone_NoGC_(const Bounds& box) const {
    // Stays true if no cell is visited, so a caller must know that the box lies on the grid.
    bool allOpen = true;
    ForEachCellIn(box, [&](const Grid& cell) { allOpen &= IsOpenGround(cell); });
    return allOpen;
}

List<int> GridSystem::GetCircleIncludeIndexs_(const Bounds& box) const {
    List<int> found;
    GetCircleIncludeIndexs_NoGC_(box, found);
    return found;
}

void GridSystem::GetCircleIncludeIndexs_NoGC_(const Bounds& box, List<int>& found) const {
    // Half the box's diagonal, squared, so the circle runs through the corners: a flat box of 4 by
    // 4 gives 4 + 4 = 8, and a centre 2 off on both axes just passes. A box with height gets a
    // wider circle.
    const float radiusSquared = (box.size() / 2).lengthSquared();
    CollectIndexes(box, found, [&](const Grid& cell) {
        return MathFormula::SqrMagnitude2D(cell.Center(), box.center()) <= radiusSquared;
    });
}

void GridSystem::GetCircleIncludeIndexs_InCurrentZone_NoGC_(const Bounds& box, List<int>& found,
                                                            const Exits& exits) const {
    const auto isInCircle = CircleTest(box, GridSize.x, exits);
    CollectIndexes(box, found, [&](const Grid& cell) { return IsOpenGround(cell) && isInCircle(cell); });
}

void GridSystem::GetCircleIncludeGridsInCurrentZone(const Bounds& box, List<Grid*>& found, const Exits& exits) {
    // The index query appends, so the shared list has to be emptied first.
    getIncludeIndexs.clear();
    GetCircleIncludeIndexs_InCurrentZone_NoGC_(box, getIncludeIndexs, exits);
    found.reserve(found.size() + getIncludeIndexs.size());
    for (const int index : getIncludeIndexs) found.add(m_Grids[index]);
}

const List<Vec3>& GridSystem::GetCircleIncludePositionsInCurrentZone(const Bounds& box, const Exits& exits) {
    getIncludeIndexs.clear();
    GetCircleIncludeIndexs_InCurrentZone_NoGC_(box, getIncludeIndexs, exits);
    IncludePositions.clear();
    for (const int index : getIncludeIndexs) IncludePositions.add(m_Grids[index]->PathFindPos());
    return IncludePositions;
}

const List<Vec3>& GridSystem::GetCubeIncludePositionsInCurrentZone(const Bounds& box, int zone) {
    return CollectWalkPoints(
        box, [&](const Grid& cell) { return IsOpenGround(cell) && (zone == AnyZone || cell.zone == zone); });
}

const List<Vec3>& GridSystem::GetCubeIncludePositionsInCurrentZone(const Bounds& box, const Bounds& excluded,
                                                                   int zone) {
    return CollectWalkPoints(box, [&](const Grid& cell) {
        // Here zone 0 yields nothing, and clear edges are asked for in place of an empty cell.
        return zone != 0 && cell.zone == zone && cell.IsCurrentZone && cell.AllEdgeClear() && IsOutside(cell, excluded);
    });
}

const List<Vec3>& GridSystem::GetCubeIncludePositionsInCurrentSaveZone(const Bounds& box, const Bounds& excluded) {
    getIncludeIndexs.clear();
    GetCubeIncludeIndexs_InCurrentZone_NoGC_(box, excluded, getIncludeIndexs);
    IncludePositions.clear();
    for (const int index : getIncludeIndexs) IncludePositions.add(m_Grids[index]->Center());
    return IncludePositions;
}

void GridSystem::GetGrids_NoGC(const Bounds& box, const Exits& exits, List<Grid*>& found) const {
    ForEachCellIn(box, [&](Grid& cell) {
        const auto isNear = [&](const Ref<DungeonRoomExit>& exit) {
            // Measured on the ground plane from the exit's `Position2D`; a box-shaped exit gets no
            // special treatment, unlike in `IsAtExit`.
            return Rectangle::DistSqr(MathFormula::OnPlane(cell.Center()), exit->Position2D) < exit->SqrExitRadus;
        };
        if (IsOpenGround(cell) && std::ranges::none_of(exits, isNear)) found.add(&cell);
    });
}

// Few cells ever see a drop, so the lists are made when they are asked for.
const List<Grid*>& GridSystem::AreaGridsOf(Grid& cell) const {
    // A filled list is the sign that the search was done, so later changes to the exits or to
    // `isInArea` don't show until the list is emptied. A search that found nothing is repeated on
    // the next call.
    if (!cell.hasAreaSearch || !cell.m_areaGrids.empty()) return cell.m_areaGrids;
    const Bounds area = Bounds::around(cell.Center(), areaListSize);
    const auto isInCircle = CircleTest(area, GridSize.x, areaExits);
    ForEachCellIn(area, [&](Grid& near) {
        if (near.isInArea && isInCircle(near)) cell.m_areaGrids.add(&near);
    });
    return cell.m_areaGrids;
}

List<Grid*> GridSystem::GetGrids(Vec3 center, float radius) const {
    List<Grid*> found;
    for (const int index : GetCircleIncludeIndexs_(SquareAround(center, 2 * radius))) found.add(m_Grids[index]);
    return found;
}

// Goes by the collider's world bounds, so a turned one can also yield cells that lie in its bounds
// but not under its shape.
List<Grid*> GridSystem::GetGrids(Collider& collider, int zone) const {
    List<Grid*> found;
    ForEachCellIn(collider.worldBounds(), [&](Grid& cell) {
        if (zone == AnyZone || cell.zone == zone) found.add(&cell);
    });
    return found;
}

/// Looks in a square of `searchScale` times the footprint's longer side.
void GridSystem::CollectUnder(const Rectangle& footprint, float searchScale, List<Grid*>& found) const {
    const float side = searchScale * std::max(footprint.Width, footprint.Height);
    // Compared below with a box made from the cell's vertices 2 and 0, which must stay its
    // smallest and largest corner.
    const Bounds reach{footprint.Min(), footprint.Max()};
    ForEachCellIn(SquareAround(footprint.Position(), side), [&](Grid& cell) {
        // Most of the square around a long wall is far from the wall.
        const bool isNear = reach.overlaps({cell.WorldVertices()[2], cell.WorldVertices()[0]});
        if (isNear && Rectangle::RectangleToRectangle(cell, footprint)) found.add(&cell);
    });
}

/// Looks in a square of `searchScale` times the radius.
void GridSystem::CollectUnder(Vec3 center, float radius, float searchScale, List<Grid*>& found) const {
    ForEachCellIn(SquareAround(center, searchScale * radius), [&](Grid& cell) {
        if (Rectangle::CircleToRectangle(center, radius, cell)) found.add(&cell);
    });
}

void GridSystem::GetGrids(IController& actor, List<Grid*>& found) const {
    if (actor.ShapeType() == ShapeTypes::Box) CollectUnder(actor.Shape()->Rectangle(), 1, found);
    else CollectUnder(actor.VantorTransform()->position(), actor.ColliderRadius(), 1.5f, found);
}

void GridSystem::GetGrids(const CollisionShape& shape, List<Grid*>& found) const {
    if (shape.shapeType == ShapeTypes::Box) CollectUnder(shape.Rectangle(), 1.5f, found);
    else CollectUnder(shape.Owner()->position(), shape.Radius, 2, found);
}

void GridSystem::GetGrids(BoxCollider& box, List<Grid*>& found) const {
    Rectangle footprint;
    footprint.UpdateValue(box);
    CollectUnder(footprint, 1, found);
}

List<Grid*> GridSystem::GetGrids(const List<Vec3>& points) const {
    List<Grid*> found;
    // Points off the grid drop out, and points that share a cell give it once, in the order of
    // first mention.
    for (const Vec3 point : points)
        if (Grid* cell = GetGrid(point); cell && !found.contains(cell)) found.add(cell);
    return found;
}

void GridSystem::Vector32Grid(const List<Vec3>& points, List<Grid*>& found) const {
    // Runs from the last point to the first, so points in cells A, B, C append C, B, A. Repeated
    // cells are kept.
    for (int i = points.size() - 1; i >= 0; --i)
        if (Grid* cell = GetGrid(points[i])) found.add(cell);
}
