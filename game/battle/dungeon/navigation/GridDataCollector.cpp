/*
 * Keeps a grid's corners and edges in two lists whose places serve as their numbers, and turns the
 * links between cells, corners and edges into such numbers and back. During building, corners are
 * looked up by position and edges by their two ends. The save methods write in the order of the
 * lists; `GetDatas` checks the numbers, makes corners before edges, links everything through the
 * `GridSystem` and compares the outcome with the cells' own geometry.
 */
#include "game/battle/dungeon/navigation/GridDataCollector.h"

#include "game/battle/dungeon/navigation/GridSystem.h"

DESCRIBE(GridDataCollector, DataSaved, vertexPositions, gridVertexNonSerialized, gridEdgesNonSerialized,
         gridEdgeVertexList, gridNonSerialized, ("private"), vertices, edges, vertexByPlace)

namespace {

/// Each cell works out its corners from its own centre, so the same corner comes with different rounding.
constexpr float cornerTolerance = 0.001f;

/// Corners are filed by the tile of 1/32 by 1/32 in which they lie. The middle tiles are twice as wide.
int TileOf(float coordinate) { return truncateToInt(coordinate * 32 + 0.5f); }
// The x is widened before the product so that it can't overflow. Two tiles get different keys as
// long as their z stays within 500,001 either way, about 15,600 units.
std::int64_t TileKey(int x, int z) { return std::int64_t{x} * 1'000'003 + z; }

bool AreIndexes(const DataArray& numbers, int count, int lowest, int limit) {
    return numbers.size() == count && std::ranges::all_of(numbers, [&](int n) { return n >= lowest && n < limit; });
}

bool AreTwoFours(const List<TwoDataArray>& records, int lowest, int firstLimit, int secondLimit) {
    return std::ranges::all_of(records, [&](const TwoDataArray& record) {
        return record.size() == 2 && AreIndexes(record[0], 4, lowest, firstLimit) &&
               AreIndexes(record[1], 4, lowest, secondLimit);
    });
}

/// Its corners lie at its corners, its edges between them, and all of them know it.
bool IsLinkedRight(const Grid& cell) {
    // Edge k runs from corner k to corner k + 1, and the last one back to corner 0. The corner
    // must hold the cell in the same slot k.
    for (int k = 0; k < Grid::VerticesCount; ++k) {
        const GridVertex& corner = *cell.blockedVertices[k];
        const GridEdge& edge = *cell.blockedEdge[k];
        const bool isInPlace = distance(corner.Position(), cell.WorldVertices()[k]) <= cornerTolerance;
        if (!isInPlace || corner.m_grids[k] != &cell || !edge.m_grids.contains(&cell)) return false;
        if (!edge.Joins(corner, *cell.blockedVertices[(k + 1) % Grid::VerticesCount])) return false;
    }
    return true;
}

} // namespace

void GridDataCollector::Add(GridVertex& vertex) {
    // The number is taken before the list grows, so it is the place that the corner is about to
    // get. A tile keeps only the latest number, so different corners need different tiles.
    vertexByPlace[TileKey(TileOf(vertex.Position().x), TileOf(vertex.Position().z))] = vertices.size();
    vertices.add(&vertex);
}

void GridDataCollector::Clear() {
    DataSaved = false;
    edges.clear();
    vertices.clear();
    vertexByPlace.clear();
}

void GridDataCollector::Expect(int columns, int rows) {
    // For 3 by 2 cells that is 4 * 3 = 12 corners and 3 * 3 + 2 * 4 = 17 edges, shared ones
    // counted once.
    vertices.reserve((columns + 1) * (rows + 1));
    edges.reserve(columns * (rows + 1) + rows * (columns + 1));
}

int GridDataCollector::IndexOf(Vec3 position) const {
    // Nearly always one tile; up to four for a corner on their border.
    const int lastX = TileOf(position.x + cornerTolerance), lastZ = TileOf(position.z + cornerTolerance);
    for (std::int64_t x = TileOf(position.x - cornerTolerance); x <= lastX; ++x) {
        for (std::int64_t z = TileOf(position.z - cornerTolerance); z <= lastZ; ++z) {
            // The tile only narrows the search; the distance decides. A corner at x = 0.0157 is
            // filed in tile 1. Asked for at 0.0155, in tile 0, it is still found, because 0.0145
            // to 0.0165 covers both.
            const int* index = vertexByPlace.find(TileKey(x, z));
            if (index && distance(vertices[*index]->Position(), position) <= cornerTolerance) return *index;
        }
    }
    return -1;
}

int GridDataCollector::IndexOf(const GridVertex& a, const GridVertex& b) const {
    // One corner's edges are enough, as an edge enters itself at both ends and `Joins` accepts
    // them in either order.
    for (const GridEdge* edge : a.m_edges)
        if (edge->Joins(a, b)) return edge->Index();
    return -1;
}

bool GridDataCollector::TryGetGridVertex(Vec3 position, Ref<GridVertex>& found) const {
    const int index = IndexOf(position);
    found = index < 0 ? nullptr : vertices[index];
    return index >= 0;
}

bool GridDataCollector::TryGetGridEdge(const GridVertex& a, const GridVertex& b, Ref<GridEdge>& found) const {
    const int index = IndexOf(a, b);
    found = index < 0 ? nullptr : edges[index];
    return index >= 0;
}

void GridDataCollector::saveVerticesData() {
    vertexPositions.clear();
    gridVertexNonSerialized.clear();
    for (const Ref<GridVertex>& vertex : vertices) {
        vertexPositions.add(vertex->Position());
        gridVertexNonSerialized.add(vertex->GetNonSerialized());
    }
}

void GridDataCollector::saveEdgesData() {
    gridEdgesNonSerialized.clear();
    gridEdgeVertexList = TwoDataArray(2, DataArray(edges.size()));
    for (int i = 0; i < edges.size(); ++i) {
        gridEdgesNonSerialized.add(edges[i]->GetNonSerialized());
        edges[i]->GetVertices(gridEdgeVertexList[0][i], gridEdgeVertexList[1][i]);
    }
}

// The cells must come in the order of their indexes, since `RestoreDataToGrid` finds a record by
// the index of its cell.
void GridDataCollector::saveGridData(const List<Grid*>& cells) {
    gridNonSerialized.clear();
    for (const Grid* cell : cells)
        gridNonSerialized.add({FourIndexesOf(cell->blockedVertices), FourIndexesOf(cell->blockedEdge)});
}

Result<> GridDataCollector::CheckNumbers(int columns, int rows) const {
    const int cellCount = columns * rows, vertexCount = (columns + 1) * (rows + 1);
    const int edgeCount = 2 * cellCount + columns + rows;
    if (gridNonSerialized.size() != cellCount || vertexPositions.size() != vertexCount ||
        gridVertexNonSerialized.size() != vertexCount || gridEdgesNonSerialized.size() != edgeCount ||
        gridEdgeVertexList.size() != 2)
        return Failure{concat("it doesn't hold ", columns, " by ", rows, " cells")};

    const auto namesCells = [&](const DataArray& cells) {
        // `FourIndexesOf` pads to four numbers, but an edge has room for two cells, so at least
        // two must be -1.
        return AreIndexes(cells, 4, -1, cellCount) && std::ranges::count(cells, -1) >= 2;
    };
    const auto namesEnds = [&](const DataArray& ends) { return AreIndexes(ends, edgeCount, 0, vertexCount); };
    if (!AreTwoFours(gridVertexNonSerialized, -1, cellCount, edgeCount) ||
        !AreTwoFours(gridNonSerialized, 0, vertexCount, edgeCount) ||
        !std::ranges::all_of(gridEdgesNonSerialized, namesCells) || !std::ranges::all_of(gridEdgeVertexList, namesEnds))
        return Failure{"it names a cell, a corner or an edge that doesn't exist"};
    return {};
}

Result<> GridDataCollector::GetDatas(GridSystem& grid) {
    if (Result<> checked = CheckNumbers(grid.XGridSize, grid.YGridSize); !checked) return checked;

    // Empties the parts but not the stored numbers, which are read next. `DataSaved` stays false
    // until the last check has passed.
    Clear();
    // Corners come first because an edge needs both of its ends. The stored order must be kept,
    // for all links below go by place.
    for (const Vec3 position : vertexPositions) make<GridVertex>(position, *this);
    for (int i = 0; i < gridEdgesNonSerialized.size(); ++i)
        make<GridEdge>(*vertices[gridEdgeVertexList[0][i]], *vertices[gridEdgeVertexList[1][i]], *this);

    for (int i = 0; i < vertices.size(); ++i)
        grid.RestoreNonSerializedGridVertex(*vertices[i], gridVertexNonSerialized[i][0], gridVertexNonSerialized[i][1]);
    for (int i = 0; i < edges.size(); ++i) grid.RestoreNonSerializedGridEdge(*edges[i], gridEdgesNonSerialized[i]);
    grid.RestoreNonSerializedGridData();

    // Numbers can exist and still be wrong. If the markers have moved but the counts are the same,
    // `CheckNumbers` is content, yet the corners no longer lie at the cells' corners.
    for (const Grid* cell : grid.m_Grids)
        if (!IsLinkedRight(*cell)) return Failure{concat("cell ", cell->Index(), " has the wrong corners or edges")};
    DataSaved = true;
    return {};
}

void GridDataCollector::RestoreDataToGrid(int index, Grid& cell) const {
    for (int k = 0; k < Grid::VerticesCount; ++k) {
        cell.blockedVertices[k] = vertices[gridNonSerialized[index][0][k]];
        cell.blockedEdge[k] = edges[gridNonSerialized[index][1][k]];
    }
}
