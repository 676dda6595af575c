#include "game/battle/ai/path/Pathfind.h"

#include "game/battle/characters/controller/CharController.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/GridVertex.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/foundation/logging/DebugFight.h"

namespace {

float CostBetween(const Grid& a, const Grid& b) { return (a.Center() - b.Center()).lengthSquared(); }

/// There is room to stand, though the point is counted to a cell that is partly blocked.
bool IsFreeCornerOf(const Grid& cell, Vec3 point) {
    return std::ranges::any_of(cell.blockedVertices, [&](const Ref<GridVertex>& corner) {
        return corner->blockedType() == BlockedType::NoBlocked && MathFormula::IsSamePoint(corner->Position(), point);
    });
}

/// The corner by which one gets from one corner of a cell to the opposite one, when the other way round is blocked.
std::optional<Vec3> CornerBetween(const Grid& cell, Vec3 from, Vec3 to) {
    const auto corner = [&cell](int index) -> const GridVertex& { return *cell.blockedVertices[index % 4]; };
    const auto isFree = [&](int index) { return corner(index).blockedType() == BlockedType::NoBlocked; };
    for (int i = 0; i < Grid::VerticesCount; ++i) {
        if (!MathFormula::IsSamePoint(corner(i).Position(), from)) continue;
        if (!MathFormula::IsSamePoint(corner(i + 2).Position(), to) || isFree(i + 1) == isFree(i + 3)) return {};
        return corner(isFree(i + 1) ? i + 1 : i + 3).Position();
    }
    return {};
}

/// Of the free corners beside a blocked leg, the one with the least way round from which both its ends can be seen.
std::optional<Vec3> CornerRound(const GridSystem& grid, const Grid& cell, Vec3 from, Vec3 to) {
    std::optional<Vec3> best;
    float leastWay = std::numeric_limits<float>::infinity();
    for (const Ref<GridVertex>& corner : cell.blockedVertices) {
        const Vec3 point = corner->Position();
        const float way = distance(from, point) + distance(point, to);
        if (corner->blockedType() != BlockedType::NoBlocked || way >= leastWay) continue;
        if (grid.HaveObstacle(from, point) || grid.HaveObstacle(point, to)) continue;
        best = point;
        leastWay = way;
    }
    return best;
}

/// `neighboursOf` answers the cells that may follow one, with gaps.
template<class F> Grid* SearchCells(Pathfind::Heap& heap, GridSystem& grid, Grid& start, Grid& end, F neighboursOf) {
    const auto reach = [&](Grid& cell, Grid* from, float cost) {
        cell.m_pParent = from;
        cell.gValue = cost;
        cell.hValue = CostBetween(cell, end);
        cell.state = Pathfind::State::Close;
        heap.addNode(&cell);
        grid.resetPathfindState.add(&cell);
    };
    grid.ResetPathFindState();
    heap.clear();
    reach(start, nullptr, 0);

    Grid* current = nullptr;
    while (heap.count() > 0) {
        current = heap.popRoot();
        if (current == &end) break;
        for (Grid* next : neighboursOf(*current)) {
            if (!next) continue;
            const float cost = current->gValue + CostBetween(*current, *next);
            if (next->state == Pathfind::State::Open) {
                reach(*next, current, cost);
            } else if (cost < next->gValue) {
                // It takes the better way but isn't queued again, so that no cell is tried twice.
                next->m_pParent = current;
                next->gValue = cost;
            }
        }
    }
    return current;
}

/// Moves `stIdx` to the point nearest the destination that can be seen from the eye, if there is one before it.
bool AppendFarthestSeen(const GridSystem& grid, const List<Vec3>& longPath, List<Vec3>& shortPath, int& stIdx,
                        Vec3 eye) {
    for (int i = 0; i < stIdx; ++i) {
        if (grid.HaveObstacle(eye, longPath[i])) continue;
        stIdx = i;
        shortPath.add(longPath[i]);
        return true;
    }
    return false;
}

void SmoothWholePath(const GridSystem& grid, const List<Vec3>& longPath, List<Vec3>& shortPath) {
    if (longPath.size() == 1) shortPath.add(longPath[0]);
    for (int stIdx = longPath.size() - 1; stIdx > 0;)
        Pathfind::GetNextShortPath(grid, longPath, shortPath, stIdx, false);
}

} // namespace

void Pathfind::AStarPathFind(Vec3 start, Vec3 target, const Ref<GridSystem>& grid, List<Vec3>& longPath,
                             List<Vec3>& shortPath, bool setEndPath, bool getShortPath) {
    if (!grid) return;
    Grid* first = grid->GetGrid(start);
    if (!first) {
        DebugFight::LogError("Pathfind StartGrid node is null!");
        shortPath.add(target);
        return;
    }

    Grid* end = grid->GetGrid(target, first->zone);
    const bool isLegal = end != nullptr;
    if (!isLegal) end = grid->GetClosestGridInZone(target, first->zone);
    else if (setEndPath && !end->AllEdgeClear() && !IsFreeCornerOf(*end, target)) target = end->FindPathFindPos(start);
    if (!end) return longPath.clear();
    if (first == end) {
        if (isLegal) shortPath.add(target);
        return;
    }

    Grid* last = nullptr;
    const bool startsInTheOpen = first->IsCurrentZone && isLegal && first->AllEdgeClear();
    if (!startsInTheOpen || !AStarPathfind_NoAnyBlock_(binaryHeap, *grid, *first, *end, last))
        last = AStarPathfind_(binaryHeap, *grid, *first, *end);
    AddToLongPath_(longPath, last, isLegal, target);

    // Another free point of the cell might not see the rest of the way.
    if (!first->AllEdgeClear()) shortPath.add(longPath.empty() ? first->PathFindPos() : longPath.back());
    if (getShortPath) SmoothWholePath(*grid, longPath, shortPath);
}

void Pathfind::AStarPathFind(CharController& walker, Vec3 target, const Ref<GridSystem>& grid, List<Vec3>& longPath,
                             List<Vec3>& shortPath) {
    if (!grid) return;
    const Vec3 position = walker.Position();
    if (const Grid* under = grid->GetGrid(position); under && !under->IsEmpty()) {
        // It is inside an obstacle, and goes back to the cell that its movement last accepted.
        const Grid* own = walker.grid();
        shortPath.add((own ? own : under)->PathFindPos());
    } else if (grid->HaveObstacle(position, target)) {
        AStarPathFind(position, target, grid, longPath, shortPath, true, false);
    } else {
        longPath.clear();
        longPath.add(target);
        shortPath.add(target);
    }
}

Grid* Pathfind::AStarPathfind_(Heap& heap, GridSystem& grid, Grid& start, Grid& end) {
    return SearchCells(heap, grid, start, end, [](const Grid& cell) { return GridSystem::FindNearGrids(&cell); });
}

bool Pathfind::AStarPathfind_NoAnyBlock_(Heap& heap, GridSystem& grid, Grid& start, Grid& end, Grid*& result) {
    const auto isInTheOpen = [zone = start.zone](const Grid& cell) {
        return cell.IsCurrentZone && cell.anyEdgeBlocked == BlockedType::NoBlocked && zone != 0 && cell.zone == zone;
    };
    // Spares a flood of the whole room that could only fail.
    if (&start != &end && !isInTheOpen(end)) return false;

    const Grid* last = SearchCells(heap, grid, start, end, [&](const Grid& cell) {
        Grid::FourCells open = cell.Neighbours;
        for (Grid*& next : open)
            if (next && !isInTheOpen(*next)) next = nullptr;
        return open;
    });
    if (last == &end) result = &end;
    return last == &end;
}

void Pathfind::AddToLongPath_(List<Vec3>& longPath, Grid* last, bool targetIsLegal, Vec3 target) {
    longPath.clear();
    if (!last) return;
    longPath.add(targetIsLegal ? target : last->PathFindPos());
    for (Grid* cell = last->m_pParent; cell; cell = cell->m_pParent)
        longPath.add(cell->FindPathFindPos(longPath.back()));
}

void Pathfind::GoRoundCorners(const GridSystem& grid, List<Vec3>& longPath) {
    for (int i = longPath.size() - 1; i > 0; --i) {
        const Vec3 from = longPath[i], to = longPath[i - 1];
        const Grid* crossed = grid.GetGrid((from + to) / 2);
        if (!crossed) continue;
        std::optional<Vec3> corner = CornerBetween(*crossed, from, to);
        if (!corner && grid.HaveObstacle(from, to)) corner = CornerRound(grid, *crossed, from, to);
        if (corner) longPath.insert(i, *corner);
    }
}

bool Pathfind::GetNextShortPath(const GridSystem& grid, const List<Vec3>& longPath, List<Vec3>& shortPath, int& stIdx,
                                bool needFindNext) {
    if (longPath.empty()) return false;
    do {
        if (stIdx > 0 && AppendFarthestSeen(grid, longPath, shortPath, stIdx, longPath[stIdx])) return true;
        --stIdx;
        if (needFindNext && !shortPath.empty()) return true;
        if (stIdx < 0) return shortPath.empty();
        shortPath.add(longPath[stIdx]);
    } while (needFindNext);
    return false;
}

bool Pathfind::GetNextShortPath(const GridSystem& grid, const List<Vec3>& longPath, List<Vec3>& shortPath, int& stIdx,
                                Vec3 position) {
    if (longPath.empty()) return false;
    while (!AppendFarthestSeen(grid, longPath, shortPath, stIdx, position) && --stIdx >= 0 && shortPath.empty())
        shortPath.add(longPath[stIdx]);
    return true;
}

bool Pathfind::Contains(const List<Vec3>& path, Vec3 point) {
    return std::ranges::any_of(path, [&](Vec3 each) { return MathFormula::IsSamePoint(each, point); });
}
