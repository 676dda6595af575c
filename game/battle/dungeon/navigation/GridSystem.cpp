/*
 * Cuts the space between four markers into cells and finds the cell at a position. `Init` measures
 * the space, restores the cells from the collector or makes them with it, and links neighbours
 * once all cells exist. `owner` holds the cells and `m_Grids` merely points to them, so `Clear`
 * empties both together. Path searches and floods leave marks on the cells, which
 * `ResetPathFindState` and `BeginFlood` make void.
 */
#include "game/battle/dungeon/navigation/GridSystem.h"

#include "game/battle/dungeon/navigation/GridDataCollector.h"

DESCRIBE(GridSystem, Left, Right, Top, Botton, GridSize, Initialized, ("optional"), gridDataCollector, ("private"),
         ScanPlane, SceneMotion, DragonTrans, Boundary, BoundaryMax, BoundaryMin, XGridSize, YGridSize, m_Grids,
         m_ZoneGrids, m_ZoneBaseOnDoorGrids, m_CurrentZone, mainPCInitPos, ignoreList, zoneCount, scanList,
         resetPathfindState, owner, flood, queue, getIncludeIndexs, IncludePositions, testShapes, areaExits)

namespace {

int StepAt(float offset, float stepSize, int stepCount) {
    // With steps of 2 and a count of 4, an offset of 5.2 gives 2, and one of 9 gives 3, the last.
    // The outer `max` turns a negative offset into 0, and also the -1 that a count of 0 would
    // give.
    return std::max(0, std::min(truncateToInt(offset / stepSize), stepCount - 1));
}

} // namespace

void GridSystem::CellOwner::RetireAll() {
    for (const Ref<Grid>& cell : cells) cell->Retire();
    cells.clear();
}

/// With a collector the cells get their corners and edges.
template<class... Collector> void GridSystem::MakeCells(Collector&... collector) {
    m_Grids.reserve(XGridSize * YGridSize);
    owner.cells.reserve(XGridSize * YGridSize);
    for (int row = 0; row < YGridSize; ++row) {
        for (int column = 0; column < XGridSize; ++column) {
            const Vec3 center{BoundaryMin.x + column * GridSize.x + GridSize.x / 2, 0,
                              BoundaryMin.z + row * GridSize.z + GridSize.z / 2};
            // The size before adding is the cell's index: with 10 columns, column 3 of row 2 gets
            // 23.
            m_Grids.add(owner.cells.add(make<Grid>(m_Grids.size(), center, GridSize, collector...)).get());
        }
    }
}

void GridSystem::Init() {
    if (!gridDataCollector) gridDataCollector = object().getOrAdd<GridDataCollector>();
    const bool isStored = Initialized && gridDataCollector->DataSaved;
    Clear();
    scanList = {};
    SpanMarkers();
    if (!isStored || !RestoreCells()) {
        // The collector may still hold corners from an earlier `Init` or a failed restore, and the
        // new cells must not find those.
        gridDataCollector->Clear();
        gridDataCollector->Expect(XGridSize, YGridSize);
        MakeCells(*gridDataCollector);
    }
    Initialized = true;

    for (Grid* cell : m_Grids) BindGrid(*cell, cell->Index());
    getIncludeIndexs.reserve(m_Grids.size());
    IncludePositions.reserve(m_Grids.size());
    resetPathfindState.reserve(m_Grids.size());
    queue.reserve(m_Grids.size());
}

void GridSystem::SpanMarkers() {
    const Vec3 left = Left->position(), right = Right->position(), top = Top->position(), bottom = Botton->position();
    BoundaryMin = {left.x, (left.y + bottom.y) / 2 - 0.5f, bottom.z};
    BoundaryMax = {right.x, (right.y + top.y) / 2 + 0.5f, top.z};
    Boundary = {BoundaryMin, BoundaryMax};
    if (!(GridSize.x > 0 && GridSize.z > 0)) throw Fault(concat("The cells of ", object().path(), " have no size."));
    // A width of 10.5 with cells of 1 gives 11 columns. Markers in the wrong order give none.
    XGridSize = std::max(0, ceilToInt(Size().x / GridSize.x));
    YGridSize = std::max(0, ceilToInt(Size().z / GridSize.z));
}

bool GridSystem::RestoreCells() {
    MakeCells();
    const Result<> restored = gridDataCollector->GetDatas(*this);
    if (restored) return true;
    logError("The stored grid of ", object().path(), " is built anew: ", restored.error(), ".");
    // Ends the half linked cells but keeps `XGridSize` and `YGridSize`, by which `Init` makes the
    // new ones.
    Clear();
    return false;
}

void GridSystem::Clear() {
    owner.RetireAll();
    m_Grids.clear();
    m_ZoneGrids.clear();
    m_ZoneBaseOnDoorGrids.clear();
    m_CurrentZone.clear();
    resetPathfindState.clear();
    areaExits.clear();
    mainPCInitPos = nullptr;
    zoneCount = 0;
}

void GridSystem::BindGrid(Grid& cell, int index) {
    const int column = index % XGridSize;
    cell.Neighbours[Grid::LargerZ] = CellOrNone(index + XGridSize);
    cell.Neighbours[Grid::SmallerZ] = CellOrNone(index - XGridSize);
    // Beyond the first and the last row an index leaves the list, but sideways it runs on into
    // another row: with 10 columns, cell 20 begins a row and 19 ends the one before. So the column
    // is checked.
    cell.Neighbours[Grid::SmallerX] = column > 0 ? m_Grids[index - 1] : nullptr;
    cell.Neighbours[Grid::LargerX] = column < XGridSize - 1 ? m_Grids[index + 1] : nullptr;
    for (int slot = 0; slot < Grid::SlotCount; ++slot)
        cell.NeighboursIndex[slot] = cell.Neighbours[slot] ? cell.Neighbours[slot]->Index() : -1;
}

void GridSystem::SaveGridData() {
    gridDataCollector->saveVerticesData();
    gridDataCollector->saveEdgesData();
    gridDataCollector->saveGridData(m_Grids);
    gridDataCollector->DataSaved = true;
}

void GridSystem::RestoreNonSerializedGridVertex(GridVertex& vertex, const List<int>& cells, const List<int>& edges) {
    for (int k = 0; k < Grid::VerticesCount; ++k) {
        // The slot matters, as `IsLinkedRight` expects a cell in slot k of its corner k.
        vertex.m_grids[k] = CellOrNone(cells[k]);
        if (edges[k] != -1) vertex.AddEdge(*gridDataCollector->edges[edges[k]]);
    }
}

void GridSystem::RestoreNonSerializedGridEdge(GridEdge& edge, const List<int>& cells) {
    for (const int index : cells)
        if (index != -1) edge.m_grids.add(m_Grids[index]);
}

void GridSystem::RestoreNonSerializedGridData() {
    if (gridDataCollector->gridNonSerialized.size() != m_Grids.size()) return;
    for (Grid* cell : m_Grids) gridDataCollector->RestoreDataToGrid(cell->Index(), *cell);
}

// Clamped to the border, so a box that reaches beyond the grid still gets a first and a last
// column. `ConvertPosToIndex` therefore asks `Contain_` first.
int GridSystem::ColumnAt(float x) const { return StepAt(x - BoundaryMin.x, GridSize.x, XGridSize); }

int GridSystem::RowAt(float z) const { return StepAt(z - BoundaryMin.z, GridSize.z, YGridSize); }

int GridSystem::ConvertPosToRow(float x) const { return StepAt(std::abs(x - BoundaryMin.x), GridSize.x, XGridSize); }

int GridSystem::ConvertPosToCol(float z) const { return StepAt(std::abs(z - BoundaryMin.z), GridSize.z, YGridSize); }

int GridSystem::ConvertPosToIndex(Vec3 position) const {
    return Contain_(position) ? ColumnAt(position.x) + RowAt(position.z) * XGridSize : -1;
}

Grid* GridSystem::GetGrid(Vec3 position, int zone, bool baseOnDoor) const {
    Grid* cell = GetGrid(position);
    return cell && (baseOnDoor ? cell->zoneBaseOnDoor : cell->zone) == zone ? cell : nullptr;
}

Grid::FourCells GridSystem::FindNearGrids(const Grid* cell, bool obstacle, bool ignoreZeroZone) {
    Grid::FourCells found{};
    if (!cell) return found;
    int count = 0;
    for (const int slot : {Grid::SmallerX, Grid::LargerX, Grid::LargerZ, Grid::SmallerZ}) {
        Grid* next = cell->Neighbours[slot];
        if (next && (obstacle || cell->CanLeaveBy(slot)) && !(ignoreZeroZone && next->zone == 0)) found[count++] = next;
    }
    return found;
}

void GridSystem::ResetPathFindState() {
    // Reopens just the noted cells, so a search has to note every cell it closes.
    for (Grid* cell : resetPathfindState) cell->state = PathNodeState::Open;
    resetPathfindState.clear();
}

void GridSystem::BeginFlood() {
    // A new number makes the marks of earlier floods void without touching the cells. Number and
    // queue are shared, so one flood must end before the next begins.
    ++flood;
    queue.clear();
}
