#pragma once
#include "game/battle/dungeon/navigation/CollisionNormal.h"
#include "game/battle/dungeon/navigation/Grid.h"

class DungeonRoomExit;

/// The ground of a room or of the town, cut into equal cells: where one can stand, how high it is, and what is in the
/// way. Actors don't move through the engine's physics; they ask this.
///
///     GridSystem        the cells, row by row from the smallest z, each row from the smallest x
///       Grid            a cell, with its height, its zone and the shapes that lie on it
///         GridVertex    a corner: blocked when an obstacle is within half a unit
///         GridEdge      a side: blocked when no walker fits through
///     CollisionShape    the circle or box of an obstacle or an actor; see there how it gets onto the grid
///
/// It gives two kinds of answer. Contacts and lines of sight are exact: the cells only tell which shapes are near.
/// Zones and paths (`Pathfind`) go by cells: two neighbours are connected when their edge is free, and a zone is all
/// that is connected. The current zone is the party's, up to the doors; drops and summoned monsters land only there.
///
/// A room calls `Init`, lays its obstacles and exits, and calls `UpdateZoneBaseOnDoor`. When the party enters it calls
/// `RayCastAllGridsHeight`, `CaculateNeedCaculateHeight` and `UpdateCurrentZone`. From then on zones join by themselves
/// when an obstacle goes, but only `UpdateZone` splits them, as when the doors close.
///
/// Nothing that is asked every frame allocates. Lists that are answered by reference are the grid's own and hold until
/// the next query of their kind; lists that are handed in are appended to, unless said otherwise. Cells come in the
/// order of their indexes. There is a source file for each heading below.
class GridSystem : public Component {
public:
    enum class EObjectType { Static, Dynamic, Count };
    enum class EScanType { One, All };
    using Exits = List<Ref<DungeonRoomExit>>;

    /// As a zone: any. As a least distance: none.
    static constexpr int AnyZone = -1;
    static constexpr float AnyDistance = -1;

    // The cells

    /// Spans the grid between its four markers. A stored grid is restored; a damaged one is reported and built anew.
    void Init();
    /// Fills a cell's `Neighbours`.
    void BindGrid(Grid& cell, int index);
    /// Ends the cells.
    void Clear();
    /// Lets the collector store the grid, so that a copy of this object restores it.
    void SaveGridData();
    void RestoreNonSerializedGridVertex(GridVertex& vertex, const List<int>& cells, const List<int>& edges);
    void RestoreNonSerializedGridEdge(GridEdge& edge, const List<int>& cells);
    void RestoreNonSerializedGridData();

    Vec3 LeftBottom() const { return BoundaryMin; }
    Vec3 Center() const { return Boundary.center(); }
    Vec3 Size() const { return Boundary.size(); }
    float GridWidth() const { return GridSize.x; }
    float GridHeight() const { return GridSize.z; }
    bool Contain_(Vec3 point) const {
        return point.x >= BoundaryMin.x && point.x < BoundaryMax.x && point.z >= BoundaryMin.z &&
               point.z < BoundaryMax.z;
    }
    /// -1, or nothing, outside the grid.
    int ConvertPosToIndex(Vec3 position) const;
    Grid* GetGrid(Vec3 position) const { return CellOrNone(ConvertPosToIndex(position)); }
    /// Nothing unless the cell is of that zone.
    Grid* GetGrid(Vec3 position, int zone, bool baseOnDoor = false) const;
    /// In these three, "row" counts along x and "col" along z.
    int ConvertPosToRow(float x) const;
    int ConvertPosToCol(float z) const;
    Grid* ConvertRowColToGrid(int alongX, int alongZ) const { return m_Grids[alongX + alongZ * XGridSize]; }
    /// Nothing at the border. "Top" is toward smaller z.
    Grid* GetRightGrid(int index) const { return m_Grids[index]->Neighbours[Grid::LargerX]; }
    Grid* GetLeftGrid(int index) const { return m_Grids[index]->Neighbours[Grid::SmallerX]; }
    Grid* GetTopGrid(int index) const { return m_Grids[index]->Neighbours[Grid::SmallerZ]; }
    Grid* GetDownGrid(int index) const { return m_Grids[index]->Neighbours[Grid::LargerZ]; }
    /// The neighbours that can be walked to, packed at the front; with `obstacle` also those behind a blocked edge.
    static Grid::FourCells FindNearGrids(const Grid* cell, bool obstacle = false, bool ignoreZeroZone = false);
    /// Opens the cells that the last path search has closed.
    void ResetPathFindState();

    // Heights

    /// Measures the ground of every cell on the layer "SceneTerrain".
    void RayCastAllGridsHeight();
    /// Marks as slopes the cells under the boxes of `ScanPlane` that are tagged "LerpHeight".
    void CaculateNeedCaculateHeight();
    /// Only box colliders have cells under them.
    void IntersectGridDosomething(Collider& collider, const Callback<void(Grid&)>& action);
    /// The height of the ground; outside the grid the position's own.
    float CaculateHeight(Vec3 position) const;
    static List<Ref<Collider>> GetScanCollider(SceneObject& object, EScanType scan);

    // Areas. Only the x and z of a box count. "Cube" takes every cell that the box reaches into; "Circle" those of them
    // whose centres lie in the circle through its corners or, in the current zone, in about the circle inside it.
    // "InCurrentZone" takes only cells of the current zone in which one can stand.

    /// Whether the box reaches into the grid.
    bool Contain_(Vec3 center, Vec3 max, Vec3 min) const;
    List<int> GetCubeIncludeIndexs_(const Bounds& box) const;
    List<int> GetCubeIncludeIndexs_(Collider& collider) const;
    void GetCubeIncludeIndexs_NoGC_(const Bounds& box, List<int>& found) const;
    void GetCubeIncludeIndexs_NoGC_(const Bounds& box, const Bounds& excluded, List<int>& found) const;
    void GetCubeIncludeIndexs_InCurrentZone_NoGC_(const Bounds& box, List<int>& found) const;
    /// Also leaves out cells with a treasure on them.
    void GetCubeIncludeIndexs_InCurrentZone_NoGC_(const Bounds& box, const Bounds& excluded, List<int>& found) const;
    bool CheckCubeIncludeIndexs_InCurrentZone_NoGC_(const Bounds& box) const;
    List<int> GetCircleIncludeIndexs_(const Bounds& box) const;
    void GetCircleIncludeIndexs_NoGC_(const Bounds& box, List<int>& found) const;
    /// Leaves out the cells at the exits.
    void GetCircleIncludeIndexs_InCurrentZone_NoGC_(const Bounds& box, List<int>& found, const Exits& exits = {}) const;

    void GetCircleIncludeGridsInCurrentZone(const Bounds& box, List<Grid*>& found, const Exits& exits = {});
    /// These answer the points to walk to.
    const List<Vec3>& GetCircleIncludePositionsInCurrentZone(const Bounds& box, const Exits& exits = {});
    const List<Vec3>& GetCubeIncludePositionsInCurrentZone(const Bounds& box, int zone = AnyZone);
    /// Only of cells that are wholly clear.
    const List<Vec3>& GetCubeIncludePositionsInCurrentZone(const Bounds& box, const Bounds& excluded, int zone);
    /// The centres of the cells without a treasure.
    const List<Vec3>& GetCubeIncludePositionsInCurrentSaveZone(const Bounds& box, const Bounds& excluded);
    /// The cells of the current zone in which one can stand, beyond every exit's radius.
    void GetGrids_NoGC(const Bounds& box, const Exits& exits, List<Grid*>& found) const;
    /// Whether one can stand in every cell under the box, in the current zone. True for a box that misses the grid.
    bool BoundCheck(const Bounds& box) const { return CheckCubeIncludeIndexs_InCurrentZone_NoGC_(box); }

    /// The places around a cell where drops may land, as they were noted; none unless it `hasAreaSearch`.
    const List<Grid*>& AreaGridsOf(Grid& cell) const;

    /// The cells under something.
    List<Grid*> GetGrids(Vec3 center, float radius) const;
    List<Grid*> GetGrids(Collider& collider, int zone = AnyZone) const;
    void GetGrids(IController& actor, List<Grid*>& found) const;
    void GetGrids(const CollisionShape& shape, List<Grid*>& found) const;
    void GetGrids(BoxCollider& box, List<Grid*>& found) const;
    /// Each cell once, in the order of the points.
    List<Grid*> GetGrids(const List<Vec3>& points) const;
    /// A cell for each point on the grid, from the last point to the first.
    void Vector32Grid(const List<Vec3>& points, List<Grid*>& found) const;

    // Contacts. A radius of 0 stands for 0.5.

    /// Whether the circle touches something that blocks the way and is no living actor.
    bool CollisionCheck(Vec3 center, float radius);
    /// Notes a contact for everything touched but the dead; true when one of them blocks the way.
    bool GetCollisionNormals(Vec3 center, float radius, List<CollisionNormal>& contacts);
    bool GetCollisionNormals(const Rectangle& mover, Vec3 direction, List<CollisionNormal>& contacts);

    // Searches

    /// The nearest cell of the zone, in steps and through walls. The start counts only after its neighbours.
    Grid* FindNearGrid(Grid* start, int zone);
    Grid* FindNearGridInCurrentZone(Grid* start, int zone);
    /// Fills the list with the current cells that can be walked to without going that far from the start.
    void GetGrids(Grid* start, float distance, List<Grid*>& found);
    /// Fills the list with the start and the nearest cells of the zone, through walls, up to `count` in all.
    void GetGrids(Grid* start, int zone, List<Grid*>& found, int count);
    /// The cell nearest to `center`, or without one to `point`, but not nearer than `minDist`.
    Grid* GetClosestGridInZone_(Vec3 point, int zone, std::optional<Vec3> center = {},
                                float minDist = AnyDistance) const;
    /// The same, but the cell under the point when that will do.
    Grid* GetClosestGridInZone(Vec3 point, int zone, std::optional<Vec3> center = {},
                               float minDist = AnyDistance) const;
    /// Passes over cells with something breakable on them.
    Grid* GetClosestGridInCurrentZone_(Vec3 point, float minDist = AnyDistance) const;
    /// The ring of neighbours around the cells.
    void GetOutsideOf(const List<Grid*>& cells, List<Grid*>& found);
    /// Takes out the cells on and beside the characters that can be hit.
    static void RemoveIControllerNearestGrid(List<Grid*>& cells, const List<Ref<IController>>& characters);

    /// Whether a blocking shape reaches into the lane, one unit wide, between two places. True for a missing cell;
    /// false, with a warning, for a point outside the grid.
    bool HaveObstacle(const Grid* from, const Grid* to, bool excludingDObject = false) const;
    bool HaveObstacle(Vec3 from, Vec3 to, bool excludingDObject = false) const;
    /// The same among the shapes on a range of cells, whose ends may come in any order.
    bool HaveObstacle_(int firstX, int lastX, int firstZ, int lastZ, Vec3 from, Vec3 to, bool excludingDObject) const;
    /// Whether the point is outside the grid or in a cell that is blocked all round.
    bool IsObstacle(Vec3 point) const;

    // Treasures

    /// Notes a drop that has landed, and answers the index of its cell; -1 outside the grid.
    int AddTreasure(TreasureObject& treasure);
    void RemoveTreasure(int index, TreasureObject& treasure);
    /// Puts out the glitter of a drop that lies on a like one.
    static void MergeSameTreasureParticles(Grid& cell, TreasureObject& treasure);

    // Zones

    /// Numbers the zones anew, from 1, in the order of their first cells.
    void UpdateZone();
    void UpdateStaticObjectData() { UpdateZone(); }
    /// The same, and notes the zones that hold one of the doors' cells.
    void UpdateZoneBaseOnDoor(const List<Grid*>& doorCells);
    /// Finds the current zone: the part of such a zone that is on the party's side of the doors.
    void UpdateCurrentZone(const List<Grid*>& doorCells, const Exits& exits, Vec3 partyPosition,
                           bool calculateAreaZone);
    /// What hangs together with the cell in its `zoneBaseOnDoor`, without the excluded cells.
    List<Grid*> FindAllNearGridsForCurrentZoneChesckExcluding(Grid* start, const List<Grid*>& excluded);
    /// Notes where drops may land, and marks every third cell of the current zone as one to ask `AreaGridsOf` about.
    void InitGridAreaGrids(const Exits& exits);
    /// 0 while there is no current zone.
    int CurrentZoneIndex() const;
    /// The cells of a zone, which must exist.
    const List<Grid*>& GetGrids(int zone) const { return m_ZoneGrids[zone]; }
    /// The cells of that cell's zone; none for a cell that is missing or blocked all round.
    const List<Grid*>& GetGrids(const Grid* cell) const;
    const List<Grid*>& GetGrids_CurrentZone() const { return m_CurrentZone; }
    /// Lets a cell whose blocking has changed join its neighbours' zone.
    void CombineZone(Grid& cell);
    /// Moves the smaller of two zones into the larger. Afterwards `to` names the one that is left.
    void CombineZone_(int& from, int& to);

    /// Takes the shape off its cells and corners, and joins the zones that it had parted.
    void ReleaseGrid(CollisionShape& shape);
    /// The shape's kind has changed.
    void UpdateGrid(CollisionShape& shape);
    /// Every cell forgets its shapes and treasures.
    void ReleaseAllGrid();
    void StaticScanListAdd(CollisionShape& shape);
    void DynamicScanListAdd(CollisionShape& shape);
    void DynamicScanListUpdate(CollisionShape& shape) { UpdateGrid(shape); }
    /// Releases the shape if it was in the list.
    void DynamicScanListRemove(CollisionShape& shape);

    /// The markers: the smallest and the largest x, the largest and the smallest z.
    Ref<SceneObject> Left, Right, Top, Botton;
    /// Of a cell, in x and z.
    Vec3 GridSize = Vec3::one;
    /// It has been built. In a template: its collector holds it.
    bool Initialized = false;
    Ref<GridDataCollector> gridDataCollector;

    /// Parts of the room's model, set by the room: its floors, its moving scenery, the place of the opening's dragon.
    List<Ref<SceneObject>> ScanPlane;
    Ref<SceneObject> SceneMotion, DragonTrans;

    // To be read only

    /// The last column and the last row may reach beyond it.
    Bounds Boundary;
    Vec3 BoundaryMax, BoundaryMin;
    /// The numbers of cells along x and along z.
    int XGridSize = 0, YGridSize = 0;
    List<Grid*> m_Grids;
    /// By zone number. Zones that have joined another, or have no door, are empty.
    List<List<Grid*>> m_ZoneGrids, m_ZoneBaseOnDoorGrids;
    List<Grid*> m_CurrentZone;
    /// Where the party stood when the current zone was found.
    Grid* mainPCInitPos = nullptr;
    /// The indexes of the current cells without `m_areaGrids`.
    List<int> ignoreList;
    /// As of the last `UpdateZone`, without zone 0.
    int zoneCount = 0;
    /// The objects of the registered shapes, by `EObjectType`.
    std::array<List<Ref<SceneObject>>, 2> scanList;
    /// The cells that the last path search has closed; the search adds them.
    List<Grid*> resetPathfindState;

private:
    static const Type description;

    /// Owns the cells, and retires them however the grid ends.
    struct CellOwner {
        ~CellOwner() { RetireAll(); }
        void RetireAll();

        List<Ref<Grid>> cells;
    };

    Grid* CellOrNone(int index) const { return m_Grids.valueOr(index); }
    /// The nearest column and row.
    int ColumnAt(float x) const;
    int RowAt(float z) const;
    void SpanMarkers();
    template<class... Collector> void MakeCells(Collector&... collector);
    bool RestoreCells();

    template<class F> void ForEachCellIn(const Bounds& box, F visit) const;
    template<class F> void CollectIndexes(const Bounds& box, List<int>& found, F isWanted) const;
    template<class F> const List<Vec3>& CollectWalkPoints(const Bounds& box, F isWanted);
    void CollectUnder(const Rectangle& footprint, float searchScale, List<Grid*>& found) const;
    void CollectUnder(Vec3 center, float radius, float searchScale, List<Grid*>& found) const;
    const List<CollisionShape*>& ShapesAround(Vec3 center, float reach);

    /// A flood visits each cell once: `Visit` is true only the first time since `BeginFlood`, which empties `queue`.
    void BeginFlood();
    bool Visit(Grid& cell) const { return std::exchange(cell.lastFlood, flood) != flood; }
    template<class F> Grid* FindNearest(Grid* start, F isWanted);

    void FloodZone(Grid& start, int zone);
    void TakeNeighboursZone(Grid& cell);
    void JoinZonesAround(const CollisionShape& shape);

    CellOwner owner;
    unsigned flood = 0;
    List<Grid*> queue;
    List<int> getIncludeIndexs;
    List<Vec3> IncludePositions;
    List<CollisionShape*> testShapes;
    Exits areaExits;
};

template<class F> void GridSystem::ForEachCellIn(const Bounds& box, F visit) const {
    if (m_Grids.empty() || !Contain_(box.center(), box.max, box.min)) return;
    const int firstColumn = ColumnAt(box.min.x), lastColumn = ColumnAt(box.max.x), lastRow = RowAt(box.max.z);
    for (int row = RowAt(box.min.z); row <= lastRow; ++row)
        for (int column = firstColumn; column <= lastColumn; ++column) visit(*ConvertRowColToGrid(column, row));
}
