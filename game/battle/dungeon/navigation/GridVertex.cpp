#include "game/battle/dungeon/navigation/GridVertex.h"

#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/Grid.h"
#include "game/battle/dungeon/navigation/GridDataCollector.h"

GridVertex::GridVertex(Vec3 position, GridDataCollector& collector)
    : position(position), _index(collector.vertices.size()) {
    collector.Add(*this);
}

void GridVertex::Retire() {
    m_grids = {};
    m_edges.clear();
    m_shapes.clear();
}

void GridVertex::AddShape(CollisionShape& shape) {
    if (!shape.intersection(position, Clearance)) return;
    addShape_(shape);
    UpdateEdgeBlock();
}

void GridVertex::addShape_(CollisionShape& shape) {
    if (m_shapes.contains(&shape)) return;
    m_shapes.add(&shape);
    if (!shape.touchedGridVertices.contains(this)) shape.touchedGridVertices.add(this);
}

bool GridVertex::Remove(CollisionShape& shape) { return m_shapes.remove(&shape); }

void GridVertex::UpdateBlock() {
    // A shape whose object was never active gets no word of its own end.
    m_shapes.removeIf([](const Ref<CollisionShape>& shape) { return !shape; });
    _blockedType = BlockedType::NoBlocked;
    for (const Ref<CollisionShape>& shape : m_shapes)
        _blockedType = Grid::GetBlockType(*shape, CollisionShape::HaveCollision(shape->gameObjectType), _blockedType);
}

void GridVertex::UpdateEdgeBlock() {
    UpdateBlock();
    for (GridEdge* edge : m_edges) edge->UpdateBlock();
}

void GridVertex::AddEdge(GridEdge& edge) {
    if (!m_edges.contains(&edge)) m_edges.add(&edge);
}

TwoDataArray GridVertex::GetNonSerialized() const { return {FourIndexesOf(m_grids), FourIndexesOf(m_edges)}; }
