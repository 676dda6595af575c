#pragma once
#include "game/battle/dungeon/navigation/GridVertex.h"

/// The side that two cells share. From the shapes at its two corners it works out whether a walker gets through, and
/// where:
///
///   - One shape at both corners blocks it.
///   - Different shapes at the two corners block it when they leave less than a walker's clearance between them.
///   - Shapes at one corner block it when they reach that close to the other; else the path keeps that far from them.
class GridEdge : public GridPart {
public:
    /// Adds itself to the corners and to the collector.
    GridEdge(GridVertex& first, GridVertex& second, GridDataCollector& collector);

    /// Its middle.
    Vec3 Position() const { return (v1->Position() + v2->Position()) / 2; }
    /// Where a path crosses it.
    Vec3 PathfindPos() const { return pathfindPos; }
    /// Its place in the collector's list.
    int Index() const { return _index; }
    bool Joins(const GridVertex& a, const GridVertex& b) const {
        return (v1 == &a && v2 == &b) || (v1 == &b && v2 == &a);
    }

    /// Looks at the shapes of its corners again, and lets its cells sum up.
    void UpdateBlock();

    /// The numbers of its cells.
    DataArray GetNonSerialized() const;
    void GetVertices(int& first, int& second) const;

    ShortList<Grid*, 2> m_grids;

private:
    bool BlockBySharedShapes();
    void NarrowFromBothEnds();
    void SetBlockedType(const CollisionShape& shape, const GridVertex& near, const GridVertex& far);
    void BlockBy(const CollisionShape& shape);

    Ref<GridVertex> v1, v2;
    Vec3 pathfindPos;
    int _index;
};
