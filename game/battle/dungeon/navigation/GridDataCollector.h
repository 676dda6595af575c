#pragma once
#include "game/battle/dungeon/navigation/GridEdge.h"

class GridSystem;

/// Holds the corners and edges of the `GridSystem` on its object, and finds them while the cells are built.
///
/// It can also hold the links between cells, corners and edges as plain numbers, which a template can store and which
/// are copied with the object. A grid that is restored from them behaves as one that is built when its room starts.
class GridDataCollector : public Component {
public:
    // Building

    void Add(GridVertex& vertex);
    void Add(GridEdge& edge) { edges.add(&edge); }
    /// Forgets the corners and edges, and that the stored numbers are good.
    void Clear();
    /// Makes room for the corners and edges of that many cells.
    void Expect(int columns, int rows);
    /// The place in `vertices` or `edges`, or -1.
    int IndexOf(Vec3 position) const;
    int IndexOf(const GridVertex& a, const GridVertex& b) const;
    bool TryGetGridVertex(Vec3 position, Ref<GridVertex>& found) const;
    bool TryGetGridEdge(const GridVertex& a, const GridVertex& b, Ref<GridEdge>& found) const;

    // Storing

    void saveVerticesData();
    void saveEdgesData();
    void saveGridData(const List<Grid*>& cells);
    /// Makes the stored corners and edges and links them with the grid's cells, which have none yet. After a failure
    /// both are of no use, and the grid must be built anew.
    Result<> GetDatas(GridSystem& grid);
    void RestoreDataToGrid(int index, Grid& cell) const;

    bool DataSaved = false;
    List<Vec3> vertexPositions;
    /// For each corner: its cells, and its edges.
    List<TwoDataArray> gridVertexNonSerialized;
    /// For each edge: its cells.
    List<DataArray> gridEdgesNonSerialized;
    /// The first corner of each edge, and the second.
    TwoDataArray gridEdgeVertexList;
    /// For each cell: its corners, and its edges.
    List<TwoDataArray> gridNonSerialized;

    List<Ref<GridVertex>> vertices;
    List<Ref<GridEdge>> edges;

private:
    static const Type description;

    Result<> CheckNumbers(int columns, int rows) const;

    Dictionary<std::int64_t, int> vertexByPlace;
};

/// The `Index` of the first four cells, corners or edges; -1 for those that are missing.
template<class Parts> DataArray FourIndexesOf(const Parts& parts) {
    DataArray indexes;
    for (const auto& part : parts)
        if (indexes.size() < 4) indexes.add(part ? part->Index() : -1);
    while (indexes.size() < 4) indexes.add(-1);
    return indexes;
}
