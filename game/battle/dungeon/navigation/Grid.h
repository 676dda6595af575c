#pragma once
#include "game/battle/dungeon/navigation/ShapeTypes.h"
#include "game/battle/dungeon/navigation/geometry/Rectangle.h"

class CollisionShape;
class GridDataCollector;
class GridEdge;
class GridVertex;
class TreasureObject;
namespace engine {
struct CastHit;
}

/// Whether the running path search has come to a cell.
enum class PathNodeState : std::uint8_t { Open, Close };

/// One cell of a room's `GridSystem`. It shares its corners and edges with its neighbours, and they are numbered as
/// those of a `Rectangle` at yaw 0.
///
/// Cells travel as `Grid*` and end with their room. Whoever keeps one longer than the room may last holds a
/// `Ref<Grid>`, which then compares equal to nothing.
class Grid : public Object, public Rectangle {
public:
    using BlockedType = ::BlockedType;
    /// The places in `Neighbours`.
    enum Slot { LargerZ, SmallerZ, SmallerX, LargerX, SlotCount };
    using FourCells = std::array<Grid*, SlotCount>;

    static inline const List<Grid*> NoCells;

    /// Takes over the corners and edges that the collector has, and makes the others.
    Grid(int index, Vec3 center, Vec3 size, GridDataCollector& collector);
    /// Without corners and edges: those of a stored grid are put in afterwards.
    Grid(int index, Vec3 center, Vec3 size);
    void InitBase(int index, Vec3 center, Vec3 size);
    /// Its grid has ended: lets go of neighbours, corners and contents.
    void Retire();

    // Where it is

    int Index() const { return index; }
    /// The middle of the cell, on the ground.
    Vec3 Center() const { return center; }
    /// A tall box around that.
    Bounds Bound() const;
    float GridHeight() const { return heightIndex < 0 ? 0 : heights[heightIndex]; }
    /// The highest of the hits is its ground; 0 without one.
    void InitHeight(const List<CastHit>& hits);

    // What lies on it

    void AddToShapes(const Ref<CollisionShape>& shape);
    void RemoveFromContains(const Ref<CollisionShape>& shape);
    /// Looks at the kinds of its shapes again.
    void UpdateContains();
    bool Contains(const Ref<CollisionShape>& shape) const { return m_Shapes.contains(shape); }
    void ClearContains();
    bool IsTransparentWall() const { return isTransparentWall; }
    /// One of its shapes blocks the way.
    bool ContainsCollisionShape() const { return containsCollisionShape; }
    bool ContainsAnyDobject() const { return containsDobj; }
    bool HaveObstacle(const Rectangle& area, bool excludingDObject, int checkID) const;

    // How far it is blocked

    /// One can stand somewhere in it: a corner or an edge is free.
    bool IsEmpty() const { return anyEdgeEmpty == BlockedType::NoBlocked || anyVerticeEmpty == BlockedType::NoBlocked; }
    /// No corner and no edge is blocked.
    bool AllEdgeClear() const { return gridClear; }
    /// False also for a cell that is no neighbour.
    bool CanPass(const Grid* next) const;
    /// The same for the neighbour in a slot.
    bool CanLeaveBy(int slot) const { return Neighbours[slot] && isSlotOpen[slot]; }
    /// The edge toward a neighbour; -1 for no slot.
    static constexpr int GetEdgeIndex(int slot) {
        return slot >= 0 && slot < SlotCount ? std::array{0, 2, 1, 3}[slot] : -1;
    }
    /// Offers the shape to its corners.
    void AddShape(CollisionShape& shape);
    /// Sums up its corners and edges. The first only ever raises the summary; the second starts from a clear cell.
    void AllEdgeBlockedCheck();
    void RecalcEdgeBlock();
    static BlockedType GetBlockType(const CollisionShape& shape, bool blocked, BlockedType oldType);

    // Walking through it

    /// Where a walker aims: the centre of a clear cell, else a free corner or a point on a free edge.
    Vec3 PathFindPos() const;
    /// The same, chosen for a walker who goes on to `destination`.
    Vec3 FindPathFindPos(Vec3 destination);
    float fValue() const { return gValue + hValue; }
    /// Orders by `fValue`.
    int CompareTo(const Grid& other) const { return (fValue() > other.fValue()) - (fValue() < other.fValue()); }
    int CompareTo(const Grid* other) const { return other ? CompareTo(*other) : 1; }

    /// The last path search: where it came from, what the way here cost, and its guess for the rest.
    Grid* m_pParent = nullptr;
    float gValue = 0, hValue = 0;
    PathNodeState state = PathNodeState::Open;

    /// Cells between which one can walk share a zone; 0 holds those that are blocked all round.
    int zone = 0;
    /// Its zone when the doors were laid, if that zone had a door.
    int zoneBaseOnDoor = 0;
    /// It belongs to the part of the room where the party is.
    bool IsCurrentZone = false;
    /// It lies on a slope, so that heights in it are blended with its neighbours'.
    bool CanCaculateHeight = false;
    /// The firmest blocking among its edges, and among its corners.
    BlockedType anyEdgeBlocked = BlockedType::NoBlocked, anyVerticeBlocked = BlockedType::NoBlocked;
    /// The same, but `NoBlocked` for as long as one of them is free.
    BlockedType anyEdgeEmpty = BlockedType::NoBlocked, anyVerticeEmpty = BlockedType::NoBlocked;

private:
    // These lie between the others because a path search reads them, and reads less memory that way.
    Vec3 center;
    std::array<bool, SlotCount> isSlotOpen{true, true, true, true};
    bool gridClear = true, isTransparentWall = false, containsCollisionShape = false, containsDobj = false;

public:
    /// Nothing, and -1, at the grid's border.
    FourCells Neighbours{};
    std::array<int, SlotCount> NeighboursIndex{-1, -1, -1, -1};
    std::array<Ref<GridVertex>, VerticesCount> blockedVertices;
    std::array<Ref<GridEdge>, VerticesCount> blockedEdge;

    List<Ref<CollisionShape>> m_Shapes;
    List<Ref<TreasureObject>> m_TreasureObjects;
    /// The places nearby where drops may land, once `GridSystem::AreaGridsOf` has been asked for them.
    List<Grid*> m_areaGrids;
    /// Of every floor under it, and which one is the ground; -1 until they are measured.
    List<float> heights;
    int heightIndex = -1;
    /// The last answer of `FindPathFindPos`.
    Vec3 lastFoundPos;
    bool hasAreaSearch = false;
    /// It was a current cell on which one can stand when the areas were laid out.
    bool isInArea = false;

private:
    friend class GridSystem;

    void NoteKindOf(const CollisionShape& shape);
    Vec3 FreeCornerNearest(Vec3 destination) const;
    Vec3 FreeEdgePointToward(Vec3 destination) const;

    int index = 0;
    /// The number of the last flood that came here.
    unsigned lastFlood = 0;
};
