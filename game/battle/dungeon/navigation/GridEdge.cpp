/*
 * Works out whether a walker passes between two corners, and at which point. `UpdateBlock` starts
 * from an open edge crossed at its middle, picks helpers by which corners have blocking shapes,
 * and then has the cells sum up. The helpers share `_blockedType`, which `BlockBy` builds up shape
 * by shape, and `pathfindPos`.
 */
#include "game/battle/dungeon/navigation/GridEdge.h"

#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/Grid.h"
#include "game/battle/dungeon/navigation/GridDataCollector.h"

namespace {

// The square of the clearance, whatever the length of an edge, so that distances are compared
// without a root.
constexpr float sqrHalfEdgeLength = GridVertex::Clearance * GridVertex::Clearance;

bool BlocksTheWay(const Ref<CollisionShape>& shape) {
    return shape && CollisionShape::HaveCollision(shape->gameObjectType);
}

/// Calls `visit(shape, point)` for each blocking shape of the corner whose outline the segment meets.
template<class F> void ForEachCrossing(const GridVertex& corner, Vec3 start, Vec3 end, F visit) {
    for (const Ref<CollisionShape>& shape : corner.m_shapes)
        if (Vec3 crossing; BlocksTheWay(shape) && shape->intersection(start, end, crossing)) visit(*shape, crossing);
}

} // namespace

// The index is taken before `collector.Add`, so it is the edge's place in `edges`. `v1` and `v2`
// must stay declared before `pathfindPos`, whose first value is worked out from them.
GridEdge::GridEdge(GridVertex& first, GridVertex& second, GridDataCollector& collector)
    : v1(&first), v2(&second), pathfindPos(Position()), _index(collector.edges.size()) {
    first.AddEdge(*this);
    second.AddEdge(*this);
    collector.Add(*this);
}

void GridEdge::UpdateBlock() {
    _blockedType = BlockedType::NoBlocked;
    pathfindPos = Position();
    const bool atFirst = std::ranges::any_of(v1->m_shapes, BlocksTheWay);
    const bool atSecond = std::ranges::any_of(v2->m_shapes, BlocksTheWay);
    if (atFirst && atSecond) {
        if (!BlockBySharedShapes()) NarrowFromBothEnds();
    } else {
        // With no blocking shape at either corner, the second counts as near, the loop finds
        // nothing to do and the edge stays open.
        const GridVertex &near = atFirst ? *v1 : *v2, &far = atFirst ? *v2 : *v1;
        for (const Ref<CollisionShape>& shape : near.m_shapes)
            if (BlocksTheWay(shape)) SetBlockedType(*shape, near, far);
    }
    for (Grid* cell : m_grids) cell->RecalcEdgeBlock();
}

bool GridEdge::BlockBySharedShapes() {
    for (const Ref<CollisionShape>& shape : v2->m_shapes)
        if (BlocksTheWay(shape) && v1->m_shapes.contains(shape)) BlockBy(*shape);
    return _blockedType != BlockedType::NoBlocked;
}

void GridEdge::NarrowFromBothEnds() {
    const Vec3 start = v1->Position(), end = v2->Position();
    ForEachCrossing(*v1, start, end, [&](const CollisionShape& first, Vec3 firstCrossing) {
        pathfindPos = (firstCrossing + end) / 2;
        ForEachCrossing(*v2, start, end, [&](const CollisionShape& second, Vec3 secondCrossing) {
            if (MathFormula::SqrMagnitude2D(firstCrossing, secondCrossing) >= sqrHalfEdgeLength) return;
            BlockBy(first);
            BlockBy(second);
        });
    });
    ForEachCrossing(*v2, start, end,
                    [&](const CollisionShape&, Vec3 crossing) { pathfindPos = (start + crossing) / 2; });
}

void GridEdge::SetBlockedType(const CollisionShape& shape, const GridVertex& near, const GridVertex& far) {
    Vec3 crossing;
    if (!shape.intersection(near.Position(), far.Position(), crossing)) return;
    const Vec3 gap = far.Position() - crossing;
    // With a clearance of 0.5 and corners at 0 and 1, an outline met at 0.3 leaves 0.7, so the
    // path crosses at 0.8; one met at 0.6 leaves 0.4 and blocks. A gap of zero blocks too, and so
    // is not normalized.
    if (gap.lengthSquared() < sqrHalfEdgeLength) BlockBy(shape);
    else pathfindPos = crossing + gap.normalized() * GridVertex::Clearance;
}

void GridEdge::BlockBy(const CollisionShape& shape) { _blockedType = Grid::GetBlockType(shape, true, _blockedType); }

DataArray GridEdge::GetNonSerialized() const { return FourIndexesOf(m_grids); }

void GridEdge::GetVertices(int& first, int& second) const {
    // `GetDatas` hands them to the constructor in this order, so each end keeps its role.
    first = v1->Index();
    second = v2->Index();
}
