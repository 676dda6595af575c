/*
 * Keeps the state of one cell: what lies on it, how far its corners and edges are blocked, and
 * where a walker in it should aim. Corners and edges are shared with neighbouring cells through
 * the `GridDataCollector`, so each cell sums them up for itself. `CanPass` and the path methods
 * rely on that summary, which is out of date after a change until `AllEdgeBlockedCheck` or
 * `RecalcEdgeBlock` has run.
 */
#include "game/battle/dungeon/navigation/Grid.h"

#include "engine/physics/Collider.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridDataCollector.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/foundation/logging/DebugFight.h"

namespace {

constexpr float cellBoxHeight = 25;

template<class Part> bool IsFree(const Ref<Part>& part) { return part->blockedType() == BlockedType::NoBlocked; }

/// Raises `whenAll` to the firmest blocking of the corners or edges if none of them is free, and answers the firmest.
template<class Parts> BlockedType SumUp(const Parts& parts, BlockedType& whenAll) {
    // Starting from `whenAll` means that the summary never falls. With one blocked edge among four
    // the answer is that blocking and `whenAll` stays; with all four blocked both become the
    // firmest.
    BlockedType firmest = whenAll;
    bool anyFree = false;
    for (const auto& part : parts) {
        anyFree |= IsFree(part);
        firmest = std::max(firmest, part->blockedType());
    }
    if (!anyFree) whenAll = firmest;
    return firmest;
}

/// Of the points that are offered, keeps the first with the best score.
struct BestPoint {
    Vec3 point;
    float score = -std::numeric_limits<float>::infinity();

    void Offer(Vec3 candidate, float candidateScore) {
        if (candidateScore > score) *this = {candidate, candidateScore};
    }
};

} // namespace

Grid::Grid(int index, Vec3 center, Vec3 size)
    : Rectangle(center, size.x, size.z, 0), center(center), lastFoundPos(ZephMainController::OutPosition),
      index(index) {}

Grid::Grid(int index, Vec3 center, Vec3 size, GridDataCollector& collector) : Grid(index, center, size) {
    for (int k = 0; k < VerticesCount; ++k) {
        Ref<GridVertex>& corner = blockedVertices[k];
        if (!collector.TryGetGridVertex(WorldVertices()[k], corner))
            corner = make<GridVertex>(WorldVertices()[k], collector);
        // Slot k of a corner names the cell that has it as corner k, so the cells around a corner
        // don't displace each other. If the slot is taken, the earlier cell stays in it.
        if (const Grid* other = corner->m_grids[k])
            DebugFight::LogWarning("Find Other Grid Using Same GridVertex! this :", index, ", other :", other->index);
        else corner->m_grids[k] = this;
    }
    // Edges need a second loop, after all corners exist: edge k joins corner k to the next, and
    // the last one returns to corner 0.
    for (int k = 0; k < VerticesCount; ++k) {
        GridVertex &from = *blockedVertices[k], &to = *blockedVertices[(k + 1) % VerticesCount];
        if (!collector.TryGetGridEdge(from, to, blockedEdge[k])) blockedEdge[k] = make<GridEdge>(from, to, collector);
        blockedEdge[k]->m_grids.add(this);
    }
}

void Grid::InitBase(int newIndex, Vec3 newCenter, Vec3 size) {
    UpdateValue(newCenter, size.x, size.z, 0);
    center = newCenter;
    index = newIndex;
    gridClear = true;
    isSlotOpen.fill(true);
    anyEdgeBlocked = anyVerticeBlocked = anyEdgeEmpty = anyVerticeEmpty = BlockedType::NoBlocked;
}

void Grid::Retire() {
    for (Ref<GridVertex>& corner : blockedVertices)
        if (corner) std::exchange(corner, nullptr)->Retire();
    for (Ref<GridEdge>& edge : blockedEdge)
        if (edge) std::exchange(edge, nullptr)->m_grids.clear();
    InitBase(index, center, {Width, 0, Height});
    Neighbours = {};
    NeighboursIndex.fill(-1);
    m_pParent = nullptr;
    m_areaGrids.clear();
    ClearContains();
    // Last, since from here on a `Ref` to the cell, such as a shape's `witness`, reads as empty.
    markDestroyed();
}

// At ground height 3 this reaches from -9.5 to 15.5.
Bounds Grid::Bound() const { return Bounds::around(center, {Width, cellBoxHeight, Height}); }

void Grid::InitHeight(const List<CastHit>& hits) {
    heights.clear();
    heightIndex = -1;
    float highest = std::numeric_limits<float>::lowest();
    // Hits at 0, 2.5 and 1 are all stored, and index 1 becomes the ground. Without hits a single
    // floor at 0 stands in, with no warning.
    for (const CastHit& hit : hits) {
        if (hit.point.y > highest) {
            highest = hit.point.y;
            heightIndex = heights.size();
        }
        heights.add(hit.point.y);
    }
    if (heightIndex < 0) {
        if (!hits.empty()) DebugFight::LogWarning("Init Height Error: heightIndex == -1, Set to zero.");
        heights = {0.f};
        heightIndex = 0;
    }
    center.y = GridHeight();
}

void Grid::AddToShapes(const Ref<CollisionShape>& shape) {
    if (!shape) return;
    m_Shapes.add(shape);
    isTransparentWall |= shape->TransparentWall;
    NoteKindOf(*shape);
}

void Grid::RemoveFromContains(const Ref<CollisionShape>& shape) {
    // The flags are summed over all shapes, so a removal has to rebuild them: another shape may
    // still hold one up.
    if (shape && m_Shapes.remove(shape)) UpdateContains();
}

void Grid::UpdateContains() {
    containsCollisionShape = containsDobj = false;
    for (const Ref<CollisionShape>& shape : m_Shapes)
        if (shape) NoteKindOf(*shape);
}

void Grid::NoteKindOf(const CollisionShape& shape) {
    containsDobj |= shape.gameObjectType == GameObjectType::DObject;
    containsCollisionShape |= CollisionShape::HaveCollision(shape.gameObjectType);
}

void Grid::ClearContains() {
    m_Shapes.clear();
    m_TreasureObjects.clear();
}

bool Grid::HaveObstacle(const Rectangle& area, bool excludingDObject, int checkID) const {
    // The flag also counts `DObject` shapes, so when they are excluded it can rule a cell out but
    // not in. The `checkID` lets a shape on many cells be measured once for the same area.
    return containsCollisionShape && std::ranges::any_of(m_Shapes, [&](const Ref<CollisionShape>& shape) {
               return shape && CollisionShape::HaveCollision(shape->gameObjectType, excludingDObject) &&
                      shape->intersection(area, checkID);
           });
}

bool Grid::CanPass(const Grid* next) const {
    // A null `next` does match an empty slot at the border, and `CanLeaveBy` then answers false.
    for (int slot = 0; slot < SlotCount; ++slot)
        if (Neighbours[slot] == next) return CanLeaveBy(slot);
    return false;
}

BlockedType Grid::GetBlockType(const CollisionShape& shape, bool blocked, BlockedType oldType) {
    if (!blocked) return oldType;
    const bool isBreakable = shape.gameObjectType == GameObjectType::DObject;
    return std::max(oldType, isBreakable ? BlockedType::IncludeDObject : BlockedType::NotIncludeDObject);
}

void Grid::AddShape(CollisionShape& shape) {
    // Corners first, as the summary reads what they have become. Neighbours that share them are
    // not summed up here.
    for (const Ref<GridVertex>& corner : blockedVertices) corner->AddShape(shape);
    AllEdgeBlockedCheck();
}

void Grid::AllEdgeBlockedCheck() {
    anyEdgeBlocked = SumUp(blockedEdge, anyEdgeEmpty);
    anyVerticeBlocked = SumUp(blockedVertices, anyVerticeEmpty);
    gridClear = anyEdgeBlocked == BlockedType::NoBlocked && anyVerticeBlocked == BlockedType::NoBlocked;
    // Slots and edges are numbered differently: `SmallerZ` is slot 1 but edge 2.
    for (int slot = 0; slot < SlotCount; ++slot) isSlotOpen[slot] = IsFree(blockedEdge[GetEdgeIndex(slot)]);
}

void Grid::RecalcEdgeBlock() {
    // Only these two are cleared, because `SumUp` starts from them, while the other two are
    // overwritten.
    anyEdgeEmpty = anyVerticeEmpty = BlockedType::NoBlocked;
    AllEdgeBlockedCheck();
}

Vec3 Grid::PathFindPos() const {
    if (gridClear || !IsEmpty()) return center;
    for (const Ref<GridVertex>& corner : blockedVertices)
        if (IsFree(corner)) return corner->Position();
    if (anyEdgeBlocked != BlockedType::NoBlocked)
        for (const Ref<GridEdge>& edge : blockedEdge)
            if (IsFree(edge)) return edge->PathfindPos();
    return center;
}

Vec3 Grid::FindPathFindPos(Vec3 destination) {
    if (gridClear || !IsEmpty()) return lastFoundPos = center;
    // Past the first line the summary has something free, so without a free corner there is a free
    // edge.
    const bool hasFreeCorner = anyVerticeEmpty == BlockedType::NoBlocked;
    return lastFoundPos = hasFreeCorner ? FreeCornerNearest(destination) : FreeEdgePointToward(destination);
}

Vec3 Grid::FreeCornerNearest(Vec3 destination) const {
    BestPoint nearest{center};
    for (const Ref<GridVertex>& corner : blockedVertices)
        if (IsFree(corner))
            nearest.Offer(corner->Position(), -MathFormula::SqrMagnitude2D(corner->Position(), destination));
    return nearest.point;
}

Vec3 Grid::FreeEdgePointToward(Vec3 destination) const {
    // The cell is a narrow gap. The walker leaves it on the side of its way, or with a blocked edge there, keeps as far
    // as it can from that.
    BestPoint inTheWay{destination}, nearest{center}, farthest{center};
    for (const Ref<GridEdge>& edge : blockedEdge)
        (IsFree(edge) ? nearest : inTheWay)
            .Offer(edge->Position(), -MathFormula::SqrMagnitude2D(edge->Position(), destination));
    // With squared distances of 4 for a free edge and 9 for a blocked one, -4 beats -9 and the
    // free edge is taken. A tie goes on to the second choice, and without a blocked edge the free
    // one wins against minus infinity.
    if (nearest.score > inTheWay.score) return nearest.point;
    for (const Ref<GridEdge>& edge : blockedEdge)
        if (IsFree(edge))
            farthest.Offer(edge->PathfindPos(), MathFormula::SqrMagnitude2D(edge->PathfindPos(), inTheWay.point));
    return farthest.point;
}
