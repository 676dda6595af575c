#pragma once
#include "game/battle/dungeon/navigation/ShapeTypes.h"
#include "game/foundation/containers/ShortList.h"

class CollisionShape;
class Grid;
class GridDataCollector;
class GridEdge;

/// Four numbers of cells, corners or edges in a stored grid; -1 stands for none.
using DataArray = List<int>;
/// Two lists of such numbers.
using TwoDataArray = List<DataArray>;

/// What obstacles can block: a corner or an edge. A room has tens of thousands of them, and making them costs mostly
/// the memory that they fill, so their fields lie where they leave the fewest gaps.
class GridPart : public Object {
public:
    BlockedType blockedType() const { return _blockedType; }

protected:
    BlockedType _blockedType = BlockedType::NoBlocked;
};

/// A corner that up to four cells share. It is blocked while a blocking shape comes within `Clearance` of it.
class GridVertex : public GridPart {
public:
    /// The room that a walker needs beside its path.
    static constexpr float Clearance = 0.5f;

    /// Adds itself to the collector.
    GridVertex(Vec3 position, GridDataCollector& collector);
    /// Its grid has ended.
    void Retire();

    Vec3 Position() const { return position; }
    /// Its place in the collector's list.
    int Index() const { return _index; }

    /// Takes the shape if it is near enough, and brings itself and its edges up to date.
    void AddShape(CollisionShape& shape);
    /// These two only change the lists.
    void addShape_(CollisionShape& shape);
    bool Remove(CollisionShape& shape);
    void UpdateBlock();
    /// `UpdateBlock` for itself and its edges, and so for their cells.
    void UpdateEdgeBlock();

    void AddEdge(GridEdge& edge);
    /// The numbers of its cells, and of its edges.
    TwoDataArray GetNonSerialized() const;

    /// At k, the cell whose corner k it is.
    std::array<Grid*, 4> m_grids{};
    List<Ref<CollisionShape>> m_shapes;
    ShortList<GridEdge*, 4> m_edges;

private:
    Vec3 position;
    int _index;
};
