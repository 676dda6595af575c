/*
 * Floods the grid outward from a cell, picks the closest cell of a zone, and tells whether a
 * straight lane between two places is free. The floods share the member `queue` and the marks set
 * by `Visit`, so each begins with `BeginFlood`, and a test passed to one must not start another.
 * Lane tests end in `HaveObstacle_`, which asks the cells along the lane under a fresh number; its
 * counter and its remembered column are shared by all grids, so these tests must not run on
 * several threads at once.
 */
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/geometry/GroundTests.h"
#include "game/foundation/logging/DebugFight.h"

namespace {

/// The width of the lane that must be free between two places, and how far beyond them its cells are searched.
constexpr float laneWidth = 1, laneMargin = 0.6f;

/// Numbers the tests of lanes, for all grids: a shape may move from one to another.
int haveObstacleID = 0;
/// Where the last blocked lane was. Smoothing a path tries many lanes side by side, which the same wall blocks.
int likelyColumn = 0;

/// Of cells that are equally near, the last.
template<class F> Grid* ClosestOf(const List<Grid*>& cells, Vec3 point, float minSquared, F isWanted) {
    Grid* closest = nullptr;
    float closestSquared = std::numeric_limits<float>::infinity();
    for (Grid* cell : cells) {
        const float squared = MathFormula::SqrMagnitude2D(cell->Center(), point);
        // A cell exactly at the minimum distance is allowed. With a squared minimum of 4 and
        // squared distances of 4, 1 and 9, the first is taken, the second is too near and the
        // third too far.
        if (squared > closestSquared || squared < minSquared || !isWanted(*cell)) continue;
        closest = cell;
        closestSquared = squared;
    }
    return closest;
}

/// Both ends a step further out, unless they are the same.
std::pair<int, int> Widened(int a, int b, int count) {
    if (a == b) return {a, b};
    // With 10 columns, 3 and 6 become 2 and 7, while 0 and 9 stay as they are at the borders.
    return {std::max(std::min(a, b) - 1, 0), std::min(std::max(a, b) + 1, count - 1)};
}

/// The smallest and largest z of a segment between two values of x.
std::pair<float, float> DepthsBetween(Vec3 from, Vec3 to, float minX, float maxX) {
    if (from.x == to.x) return std::minmax(from.z, to.z);
    const float atMin = mix(from.z, to.z, shareOf(from.x, to.x, minX));
    const float atMax = mix(from.z, to.z, shareOf(from.x, to.x, maxX));
    // `std::minmax` answers with references to these locals; the return type copies them, so it
    // must stay a pair of values.
    return std::minmax(atMin, atMax);
}

} // namespace

template<class F> Grid* GridSystem::FindNearest(Grid* start, F isWanted) {
    if (!start) return nullptr;
    BeginFlood();
    Visit(*queue.add(start));
    for (int taken = 0; taken < queue.size(); ++taken) {
        for (Grid* next : queue[taken]->Neighbours) {
            if (!next) continue;
            // The start isn't tested up front, so a matching neighbour wins over it. Nearness
            // counts in steps, not in distance.
            if (isWanted(*next)) return next;
            if (Visit(*next)) queue.add(next);
        }
    }
    return nullptr;
}

Grid* GridSystem::FindNearGrid(Grid* start, int zone) {
    return FindNearest(start, [&](const Grid& cell) { return cell.zone == zone; });
}

Grid* GridSystem::FindNearGridInCurrentZone(Grid* start, int zone) {
    return FindNearest(start, [&](const Grid& cell) { return cell.IsCurrentZone && cell.zone == zone; });
}

void GridSystem::GetGrids(Grid* start, float distance, List<Grid*>& found) {
    found.clear();
    if (!start || !start->IsEmpty()) return;
    BeginFlood();
    Visit(*queue.add(start));
    for (int taken = 0; taken < queue.size(); ++taken) {
        Grid* cell = queue[taken];
        if (cell->IsCurrentZone && cell->zone == start->zone) found.add(cell);
        // Marks before it measures, so a cell too far away is judged once. Cells of another zone
        // are crossed but not reported.
        for (Grid* next : FindNearGrids(cell))
            if (next && Visit(*next) && (next->Center() - start->Center()).lengthSquared() < distance * distance)
                queue.add(next);
    }
}

void GridSystem::GetGrids(Grid* start, int zone, List<Grid*>& found, int count) {
    found.clear();
    if (!start) return;
    BeginFlood();
    Visit(*queue.add(start));
    // The start is counted whatever its zone, so a count of 3 gives it and up to two more.
    found.add(start);
    for (int taken = 0; taken < queue.size() && found.size() < count; ++taken) {
        for (int slot = Grid::SlotCount - 1; slot >= 0 && found.size() < count; --slot) {
            Grid* next = queue[taken]->Neighbours[slot];
            if (!next || !Visit(*next)) continue;
            if (next->zone == zone) found.add(next);
            queue.add(next);
        }
    }
}

Grid* GridSystem::GetClosestGridInZone_(Vec3 point, int zone, std::optional<Vec3> center, float minDist) const {
    if (!m_ZoneGrids.hasIndex(zone)) return nullptr;
    const float minSquared = minDist == AnyDistance ? 0 : minDist * minDist;
    return ClosestOf(m_ZoneGrids[zone], center.value_or(point), minSquared, [](const Grid&) { return true; });
}

Grid* GridSystem::GetClosestGridInZone(Vec3 point, int zone, std::optional<Vec3> center, float minDist) const {
    // The cell under the point is taken at once just when no minimum is asked for, as it might be
    // too near; `center` matters for the search alone.
    Grid* under = minDist <= 0 ? GetGrid(point, zone) : nullptr;
    return under ? under : GetClosestGridInZone_(point, zone, center, minDist);
}

Grid* GridSystem::GetClosestGridInCurrentZone_(Vec3 point, float minDist) const {
    return ClosestOf(m_CurrentZone, point, minDist > 0 ? minDist * minDist : 0,
                     [](const Grid& cell) { return !cell.ContainsAnyDobject(); });
}

void GridSystem::GetOutsideOf(const List<Grid*>& cells, List<Grid*>& found) {
    BeginFlood();
    // Marking both lists first keeps the cells themselves and earlier finds from being added.
    // `found` must be another list than `cells`, as it grows while `cells` is walked.
    for (Grid* cell : cells) Visit(*cell);
    for (Grid* cell : found) Visit(*cell);
    for (const Grid* cell : cells)
        for (Grid* next : cell->Neighbours)
            if (next && Visit(*next)) found.add(next);
}

void GridSystem::RemoveIControllerNearestGrid(List<Grid*>& cells, const List<Ref<IController>>& characters) {
    for (const Ref<IController>& actor : characters) {
        const Ref<CharController> character = actor.as<CharController>();
        Grid* own = character && character->CanInterAct() ? character->grid() : nullptr;
        if (!own) continue;
        cells.remove(own);
        for (Grid* next : FindNearGrids(own))
            if (next) cells.remove(next);
    }
}

bool GridSystem::HaveObstacle(const Grid* from, const Grid* to, bool excludingDObject) const {
    if (!from || !to) return true;
    // An index is row times `XGridSize` plus column: with 20 columns, 47 is column 7 of row 2.
    const auto [firstX, lastX] = Widened(from->Index() % XGridSize, to->Index() % XGridSize, XGridSize);
    const auto [firstZ, lastZ] = Widened(from->Index() / XGridSize, to->Index() / XGridSize, YGridSize);
    return HaveObstacle_(firstX, lastX, firstZ, lastZ, from->Center(), to->Center(), excludingDObject);
}

bool GridSystem::HaveObstacle(Vec3 from, Vec3 to, bool excludingDObject) const {
    // Paths lead through the corners of cells, also through those on the far border, which `Contain_` leaves out.
    const auto isOnCells = [this](Vec3 point) {
        const Vec3 farthest = m_Grids.back()->WorldVertices()[0];
        return point.x >= BoundaryMin.x && point.x <= farthest.x && point.z >= BoundaryMin.z && point.z <= farthest.z;
    };
    // The check for an empty grid must come first, as `isOnCells` reads the last cell.
    if (m_Grids.empty() || !isOnCells(from) || !isOnCells(to)) {
        DebugFight::LogWarning("not Contain position.");
        return false;
    }
    const auto [minX, maxX] = std::minmax(from.x, to.x);
    const auto [minZ, maxZ] = std::minmax(from.z, to.z);
    return HaveObstacle_(ColumnAt(minX - laneMargin), ColumnAt(maxX + laneMargin), RowAt(minZ - laneMargin),
                         RowAt(maxZ + laneMargin), from, to, excludingDObject);
}

bool GridSystem::HaveObstacle_(int firstX, int lastX, int firstZ, int lastZ, Vec3 from, Vec3 to,
                               bool excludingDObject) const {
    // Runs from 1 up to the largest int and then back to 1, so it neither overflows nor becomes 0.
    haveObstacleID = haveObstacleID % std::numeric_limits<int>::max() + 1;
    const Rectangle lane((from + to) / 2, laneWidth, MathFormula::Magnitude2D(from, to),
                         GroundTests::GetAngle(to - from));
    if (firstX > lastX) std::swap(firstX, lastX);
    if (firstZ > lastZ) std::swap(firstZ, lastZ);
    const auto isBlockedIn = [&](int column) {
        // A slanting lane passes only a few cells of each column.
        const float left = BoundaryMin.x + column * GridSize.x;
        // With cells of 1 and the border at 0, a lane from (0, 0) to (10, 5) is looked at for
        // column 4 between x 3.4 and 5.6, so at z 1.7 to 2.8; the margin makes that 1.1 to 3.4.
        const auto [minZ, maxZ] = DepthsBetween(from, to, left - laneMargin, left + GridSize.x + laneMargin);
        const int lastRow = std::min(lastZ, RowAt(maxZ + laneMargin));
        for (int row = std::max(firstZ, RowAt(minZ - laneMargin)); row <= lastRow; ++row)
            if (ConvertRowColToGrid(column, row)->HaveObstacle(lane, excludingDObject, haveObstacleID)) return true;
        return false;
    };
    // The remembered column is a mere hint: the range check guards against one from another lane
    // or grid, and a wrong guess costs time but doesn't change the result.
    if (likelyColumn >= firstX && likelyColumn <= lastX && isBlockedIn(likelyColumn)) return true;
    for (int column = firstX; column <= lastX; ++column) {
        if (!isBlockedIn(column)) continue;
        likelyColumn = column;
        return true;
    }
    return false;
}

bool GridSystem::IsObstacle(Vec3 point) const {
    const Grid* cell = GetGrid(point);
    // A point off the grid counts as an obstacle.
    return !cell || !cell->IsEmpty();
}
