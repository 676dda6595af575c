#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/GridVertex.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"
#include "game/foundation/logging/DebugFight.h"

namespace {

/// Every third cell knows the cells around it.
constexpr int areaListSpacing = 3;

constexpr int staticList = static_cast<int>(GridSystem::EObjectType::Static);
constexpr int dynamicList = static_cast<int>(GridSystem::EObjectType::Dynamic);

/// One stands on an elevator or a portal, so unlike a door it belongs to the room.
void AddCellsUnderPlatforms(const GridSystem::Exits& exits, List<Grid*>& zone) {
    for (const Ref<DungeonRoomExit>& exit : exits) {
        if (!exit->Shape || !(exit->isCutsceneObject || exit->containsPortal)) continue;
        for (Grid* cell : exit->Shape->GridsInShape())
            if (cell->zone != 0 && !zone.contains(cell)) zone.add(cell);
    }
}

} // namespace

void GridSystem::UpdateZone() {
    zoneCount = 0;
    BeginFlood();
    for (Grid* cell : m_Grids) {
        cell->zone = 0;
        if (!cell->IsEmpty()) Visit(*cell);
    }
    m_ZoneGrids = List<List<Grid*>>(1);
    for (Grid* cell : m_Grids) {
        if (!Visit(*cell)) continue;
        FloodZone(*cell, ++zoneCount);
        m_ZoneGrids.add({}).reserve(queue.size());
    }
    for (Grid* cell : m_Grids) m_ZoneGrids[cell->zone].add(cell);
}

void GridSystem::FloodZone(Grid& start, int zone) {
    queue.clear();
    queue.add(&start);
    for (int taken = 0; taken < queue.size(); ++taken) {
        queue[taken]->zone = zone;
        for (Grid* next : FindNearGrids(queue[taken]))
            if (next && Visit(*next)) queue.add(next);
    }
}

void GridSystem::UpdateZoneBaseOnDoor(const List<Grid*>& doorCells) {
    UpdateZone();
    m_ZoneBaseOnDoorGrids.clear();
    for (const Grid* door : doorCells) {
        if (!door || door->zone == 0) continue;
        const int zone = door->zone;
        if (!m_ZoneBaseOnDoorGrids.hasIndex(zone)) m_ZoneBaseOnDoorGrids.resize(zone + 1);
        if (!m_ZoneBaseOnDoorGrids[zone].empty()) continue;
        m_ZoneBaseOnDoorGrids[zone] = m_ZoneGrids[zone];
        for (Grid* cell : m_ZoneGrids[zone]) cell->zoneBaseOnDoor = zone;
    }
}

void GridSystem::UpdateCurrentZone(const List<Grid*>& doorCells, const Exits& exits, Vec3 partyPosition,
                                   bool calculateAreaZone) {
    Grid* start = GetGrid(partyPosition);
    const auto* zone = m_ZoneBaseOnDoorGrids.findIf([&](const List<Grid*>& cells) { return cells.contains(start); });
    if (!zone)
        return DebugFight::LogError("Update current zone error! MainPC Start Pos :", toValue(partyPosition).text());
    if (doorCells.contains(start)) return;

    // Listed from its first cell, so that the order doesn't depend on where the party stands.
    const List<Grid*> part = FindAllNearGridsForCurrentZoneChesckExcluding(start, doorCells);
    m_CurrentZone = FindAllNearGridsForCurrentZoneChesckExcluding(std::ranges::min(part, {}, &Grid::Index), doorCells);
    AddCellsUnderPlatforms(exits, m_CurrentZone);
    for (Grid* cell : m_CurrentZone) cell->IsCurrentZone = true;
    if (calculateAreaZone) InitGridAreaGrids(exits);
    mainPCInitPos = start;
}

List<Grid*> GridSystem::FindAllNearGridsForCurrentZoneChesckExcluding(Grid* start, const List<Grid*>& excluded) {
    BeginFlood();
    for (Grid* cell : excluded)
        if (cell) Visit(*cell);
    Visit(*queue.add(start));
    for (int taken = 0; taken < queue.size(); ++taken)
        for (Grid* next : queue[taken]->Neighbours)
            if (next && next->zoneBaseOnDoor == start->zoneBaseOnDoor && Visit(*next)) queue.add(next);
    return queue;
}

void GridSystem::InitGridAreaGrids(const Exits& exits) {
    areaExits = exits;
    for (Grid* cell : m_Grids) cell->isInArea = cell->IsCurrentZone && cell->IsEmpty();
    ignoreList.clear();
    for (Grid* cell : m_CurrentZone) {
        cell->hasAreaSearch = cell->Index() % areaListSpacing == 0;
        cell->m_areaGrids.clear();
        if (!cell->hasAreaSearch) ignoreList.add(cell->Index());
    }
}

int GridSystem::CurrentZoneIndex() const {
    if (m_CurrentZone.empty()) return 0;
    if (mainPCInitPos && mainPCInitPos->zone != 0) return mainPCInitPos->zone;
    const auto* walkable = m_CurrentZone.findIf([](const Grid* cell) { return cell->zone != 0; });
    return walkable ? (*walkable)->zone : 0;
}

const List<Grid*>& GridSystem::GetGrids(const Grid* cell) const {
    return cell && cell->IsEmpty() && m_ZoneGrids.hasIndex(cell->zone) ? m_ZoneGrids[cell->zone] : Grid::NoCells;
}

void GridSystem::CombineZone(Grid& cell) {
    if (cell.IsEmpty() && cell.zone != CurrentZoneIndex()) TakeNeighboursZone(cell);
}

/// Joins the zones of the neighbours that it can walk to and moves into that; without any it is a zone of its own.
void GridSystem::TakeNeighboursZone(Grid& cell) {
    const Grid::FourCells neighbours = FindNearGrids(&cell, false, true);
    int zone = neighbours[0] ? neighbours[0]->zone : m_ZoneGrids.size();
    if (!neighbours[0]) m_ZoneGrids.add({});
    for (const Grid* next : neighbours)
        if (int other = next ? next->zone : zone; other != zone) CombineZone_(other, zone);
    m_ZoneGrids[cell.zone].remove(&cell);
    m_ZoneGrids[zone].add(&cell);
    cell.zone = zone;
}

void GridSystem::CombineZone_(int& from, int& to) {
    if (from == to) return;
    if (m_ZoneGrids[to].size() < m_ZoneGrids[from].size()) std::swap(from, to);
    for (Grid* cell : m_ZoneGrids[from]) cell->zone = to;
    m_ZoneGrids[to].append(m_ZoneGrids[from]);
    m_ZoneGrids[from].clear();
}

void GridSystem::JoinZonesAround(const CollisionShape& shape) {
    if (m_ZoneGrids.empty()) return;
    for (Grid* cell : shape.GridsInShape()) CombineZone(*cell);

    // A shape blocks further than it covers, and the cells of a thin wall may all belong to the current zone. So every
    // cell at one of its corners looks across its free edges as well.
    for (const Ref<GridVertex>& corner : shape.touchedGridVertices) {
        for (Grid* cell : corner->m_grids) {
            if (!cell || !cell->IsEmpty()) continue;
            if (cell->zone == 0) TakeNeighboursZone(*cell);
            for (const Grid* next : FindNearGrids(cell, false, true))
                if (int from = next ? next->zone : cell->zone, to = cell->zone; from != to) CombineZone_(from, to);
        }
    }
}

void GridSystem::ReleaseGrid(CollisionShape& shape) {
    for (Grid* cell : shape.GridsInShape()) cell->RemoveFromContains(&shape);
    for (const Ref<GridVertex>& corner : shape.touchedGridVertices) corner->Remove(shape);
    shape.ResetCalcEdgeBlock();
    JoinZonesAround(shape);
    shape.touchedGridVertices.clear();
}

void GridSystem::UpdateGrid(CollisionShape& shape) {
    if (shape.GridsInShape().empty()) return;
    for (Grid* cell : shape.GridsInShape()) cell->UpdateContains();
    shape.ResetCalcEdgeBlock();
    JoinZonesAround(shape);
}

void GridSystem::ReleaseAllGrid() {
    for (Grid* cell : m_Grids) cell->ClearContains();
}

void GridSystem::StaticScanListAdd(CollisionShape& shape) { scanList[staticList].add(&shape.object()); }

void GridSystem::DynamicScanListAdd(CollisionShape& shape) {
    scanList[dynamicList].removeIf([](const Ref<SceneObject>& object) { return !object; });
    scanList[dynamicList].add(&shape.object());
}

void GridSystem::DynamicScanListRemove(CollisionShape& shape) {
    if (scanList[dynamicList].remove(&shape.object())) ReleaseGrid(shape);
}
