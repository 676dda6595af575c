#include "game/battle/contents/drops/LandingPoints.h"

namespace {

/// The quick way: draws among the cells that the grid has noted around the area's centre.
void DrawFromKnownCells(const List<Grid*>& cells, const Bounds& area, const List<Grid*>& covered, int wanted,
                        List<Vec3>& points) {
    const float squaredReach = (area.size() / 2).lengthSquared();
    for (int draw = 0; draw < cells.size() && points.size() <= wanted; ++draw) {
        Grid* const cell = Random::shared().pick(cells);
        if (covered.contains(cell)) continue;
        const Vec3 point = cell->PathFindPos();
        if ((point - area.center()).lengthSquared() <= squaredReach) points.add(point);
    }
}

} // namespace

Grid* GetAreaSearchedGrid(const GridSystem& ground, Vec3 point) {
    Grid* const cell = ground.GetGrid(point);
    if (!cell || cell->hasAreaSearch) return cell;
    for (Grid* neighbour : cell->Neighbours)
        if (neighbour && neighbour->hasAreaSearch) return neighbour;
    return nullptr;
}

void ChooseLandingPoints(GridSystem& ground, const GridSystem::Exits& exits, const Bounds& area,
                         const List<Grid*>& covered, int wanted, List<Vec3>& points) {
    points.clear();
    if (Grid* cell = GetAreaSearchedGrid(ground, area.center()))
        DrawFromKnownCells(ground.AreaGridsOf(*cell), area, covered, wanted, points);
    if (!points.empty()) return;

    // Kept between calls only for its room.
    static List<Vec3> free;
    free.clear();
    for (const Vec3 point : ground.GetCircleIncludePositionsInCurrentZone(area, exits))
        if (!covered.contains(ground.GetGrid(point))) free.add(point);
    if (free.size() >= wanted) {
        while (points.size() < wanted) {
            const int drawn = Random::shared().range(0, free.size());
            points.add(free[drawn]);
            free.removeAt(drawn);
        }
        return;
    }

    // Too little room for a place each: look twice as far, and let drops share.
    const List<Vec3>& wider =
        ground.GetCircleIncludePositionsInCurrentZone(Bounds::around(area.center(), area.size() * 2), exits);
    while (!wider.empty() && points.size() < wanted) points.add(Random::shared().pick(wider));
}
