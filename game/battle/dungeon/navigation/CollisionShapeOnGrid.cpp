/*
 * Lays a shape on the cells of a room's grid and works out which way walkers are pushed from it.
 * `InitGrids` comes first, because blocking edges and finding faces both start from the cell lists
 * that it fills. Those lists hold plain pointers, so `witness` guards them: once the grid has
 * ended it reads as empty, and the shape covers nothing.
 */
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/GridVertex.h"

const List<Grid*>& CollisionShape::GridsInShape() const { return witness ? gridsInShape : Grid::NoCells; }

const List<Grid*>& CollisionShape::GridsOutShape() const { return witness ? gridsOutShape : Grid::NoCells; }

void CollisionShape::InitGrids(GridSystem& grid) {
    if (!witness || laidOn != &grid) LeaveGrid();
    // Serves a move within the same grid; after `LeaveGrid` the list reads as empty.
    for (Grid* cell : GridsInShape()) cell->RemoveFromContains(this);
    gridsInShape.clear();
    gridsOutShape.clear();
    laidOn = &grid;
    witness = grid.m_Grids.empty() ? nullptr : grid.m_Grids.front();

    grid.GetGrids(*this, gridsInShape);
    if (gridsInShape.empty())
        if (Grid* under = grid.GetGrid(object().position())) gridsInShape.add(under);
    for (Grid* cell : gridsInShape) cell->AddToShapes(this);
    GetVerticesInShape();
    grid.GetOutsideOf(gridsInShape, gridsOutShape);
}

void CollisionShape::LeaveGrid() {
    if (witness && laidOn) laidOn->ReleaseGrid(*this);
    touchedGridVertices.clear();
    witness = nullptr;
}

void CollisionShape::whenDestroyed() { LeaveGrid(); }

void CollisionShape::GetVerticesInShape() {
    if (GridsInShape().empty()) return;
    verticesInShape.clear();
    // Neighbouring cells share corners: two side by side offer eight, of which six differ.
    for (const Grid* cell : gridsInShape)
        for (const Vec3 corner : cell->WorldVertices())
            if (contains(corner) && !verticesInShape.contains(corner)) verticesInShape.add(corner);
}

void CollisionShape::SetGridEdgeBlock() {
    for (Grid* cell : GridsInShape()) cell->AddShape(*this);
}

void CollisionShape::ResetCalcEdgeBlock() {
    for (const Ref<GridVertex>& corner : touchedGridVertices) corner->UpdateEdgeBlock();
}

void CollisionShape::FindNormalToCurrentZone() {
    if (shapeType == ShapeTypes::Circle || GridsInShape().empty() || gridsOutShape.empty()) return;
    normalIndex.clear();
    // At twice its size the box reaches into the cells around it, and each of them tells through which face.
    const ::Rectangle doubled(Rectangle().Position(), 2 * rect->Width, 2 * rect->Height, rect->u.angle);
    for (const Grid* cell : gridsOutShape) {
        int face = -1;
        if (cell->IsCurrentZone && ::Rectangle::RectangleToRectangle(*cell, doubled, face) &&
            !normalIndex.contains(face))
            normalIndex.add(face);
    }
}

Vec3 CollisionShape::NormalCheck(Vec3 normal) const {
    // What can be walked round has no back.
    if (normalIndex.size() > 2) return normal;
    for (const int face : normalIndex) {
        const Vec3 toRoom = Rectangle().GetWorldNormal(face);
        // Expects a normal of length 1. With a single face toward the room at (0, 0, 1), a push of
        // (0, 0, -1) sums to zero and is turned round, while (1, 0, 0) gives 2 and passes
        // unchanged.
        const bool isOpposite = (normal + toRoom).lengthSquared() < 0.0001f;
        if (isOpposite || MathFormula::IsSamePoint(normal, toRoom)) return toRoom;
    }
    return normal;
}
