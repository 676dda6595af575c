#include "tests/support/BareRoom.h"

#include "engine/physics/Colliders.h"
#include "game/battle/dungeon/navigation/GridEdge.h"

namespace {

Ref<SceneObject> objectAt(std::string name, Vec3 position, const Ref<SceneObject>& parent = nullptr) {
    const Ref<SceneObject> object = SceneObject::create(std::move(name), parent);
    object->setPosition(position);
    return object;
}

} // namespace

BareRoom::BareRoom(float width, float depth, float cellSize) {
    const Ref<SceneObject> ground = objectAt("Ground", {});
    grid = ground->add<GridSystem>();
    grid->Left = grid->Botton = objectAt("Near", {}, ground);
    grid->Right = grid->Top = objectAt("Far", {width, 0, depth}, ground);
    grid->GridSize = Vec3::one * cellSize;
    grid->Init();
}

Ref<CollisionShape> BareRoom::box(Vec3 center, float width, float depth, float yawDegrees, GameObjectType kind) {
    const Ref<SceneObject> object = objectAt("Box", center);
    object->setEuler({0, yawDegrees, 0});
    const auto collider = object->add<BoxCollider>();
    collider->size = {width, 2, depth};
    const auto shape = object->add<CollisionShape>();
    shape->Init(*collider, kind);
    return lay(shape);
}

Ref<CollisionShape> BareRoom::pillar(Vec3 center, float radius, GameObjectType kind) {
    const auto shape = objectAt("Pillar", center)->add<CollisionShape>();
    shape->Init(shape->object(), radius, kind);
    return lay(shape);
}

Ref<CollisionShape> BareRoom::lay(const Ref<CollisionShape>& shape) {
    shape->InitGrids(*grid);
    shape->FindNormalToCurrentZone();
    shape->SetGridEdgeBlock();
    grid->DynamicScanListAdd(*shape);
    return shape;
}

void BareRoom::fence() {
    const Vec3 size = grid->Size();
    for (const float x : {0.5f, size.x - 0.5f}) box({x, 0, size.z / 2}, 1, size.z);
    for (const float z : {0.5f, size.z - 0.5f}) box({size.x / 2, 0, z}, size.x, 1);
}

List<Ref<CollisionShape>> BareRoom::scatter(int count, Random& random, float thinnest) {
    List<Ref<CollisionShape>> shapes;
    for (int i = 0; i < count; ++i) {
        const Vec3 center = anyPoint(random);
        const float length = random.range(2.f, 14.f), thickness = random.range(thinnest, 2.f);
        shapes.add(i % 3 == 0 ? pillar(center, thickness) : box(center, length, thickness, random.range(0.f, 360.f)));
    }
    return shapes;
}

void BareRoom::enter(Vec3 party, Vec3 door) {
    const List<Grid*> doorCells{grid->GetGrid(door)};
    grid->UpdateZoneBaseOnDoor(doorCells);
    grid->UpdateCurrentZone(doorCells, {}, party, true);
}

Vec3 BareRoom::anyPoint(Random& random) const {
    return {random.range(0.f, grid->Size().x - 0.01f), 0, random.range(0.f, grid->Size().z - 0.01f)};
}

List<int> BareRoom::floodFill() const {
    const auto isFree = [](const auto& part) { return part->blockedType() == BlockedType::NoBlocked; };
    List<int> firsts(grid->m_Grids.size(), -1);
    for (Grid* first : grid->m_Grids) {
        if (std::ranges::none_of(first->blockedEdge, isFree) && std::ranges::none_of(first->blockedVertices, isFree))
            continue;
        for (List<Grid*> open{first}; !open.empty();) {
            const Grid* cell = open.removeLast();
            if (firsts[cell->Index()] >= 0) continue;
            firsts[cell->Index()] = first->Index();
            for (const Ref<GridEdge>& edge : cell->blockedEdge)
                if (isFree(edge)) open.append(edge->m_grids);
        }
    }
    return firsts;
}
