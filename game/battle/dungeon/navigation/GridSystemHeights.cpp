#include "engine/physics/Colliders.h"
#include "engine/physics/Physics.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/foundation/scene/Tags.h"

namespace {

/// The ground is found by dropping a ball from this far above a cell.
constexpr float probeRise = 5, probeFall = 16, probeRadius = 0.5f;

const Grid* SlopeBeside(const Grid* cell, Grid::Slot slot) {
    const Grid* next = cell->Neighbours[slot];
    return next && next->CanCaculateHeight ? next : nullptr;
}

} // namespace

void GridSystem::RayCastAllGridsHeight() {
    const LayerMask terrain = LayerMask::of({"SceneTerrain"});
    for (Grid* cell : m_Grids) {
        const Ray down{cell->Center() + Vec3::up * probeRise, -Vec3::up};
        cell->InitHeight(Physics::castAll(down, probeFall, terrain, probeRadius));
    }
}

void GridSystem::CaculateNeedCaculateHeight() {
    for (const Ref<SceneObject>& plane : ScanPlane)
        for (const Ref<Collider>& collider : GetScanCollider(*plane, EScanType::All))
            if (collider->object().tag == Tags::LerpHeight)
                IntersectGridDosomething(*collider, [](Grid& cell) { cell.CanCaculateHeight = true; });
}

void GridSystem::IntersectGridDosomething(Collider& collider, const Callback<void(Grid&)>& action) {
    auto* box = dynamic_cast<BoxCollider*>(&collider);
    if (!box) return;
    Rectangle footprint;
    footprint.UpdateValue(*box);
    ForEachCellIn(box->worldBounds(), [&](Grid& cell) {
        if (Rectangle::RectangleToRectangle(cell, footprint)) action(cell);
    });
}

float GridSystem::CaculateHeight(Vec3 position) const {
    const Grid* cell = GetGrid(position);
    if (!cell) return position.y;
    const float here = cell->GridHeight();
    if (!cell->CanCaculateHeight) return here;

    // The position lies between four centres: its cell's, the next along x, the next along z, and the one across.
    // A cell that is no slope is stood in for by the one before it.
    const Vec3 offset = position - cell->Center();
    const Grid::Slot towardX = offset.x > 0 ? Grid::LargerX : Grid::SmallerX;
    const Grid::Slot towardZ = offset.z < 0 ? Grid::SmallerZ : Grid::LargerZ;
    const Grid *nextX = SlopeBeside(cell, towardX), *nextZ = SlopeBeside(cell, towardZ);
    const Grid* across = nextX ? SlopeBeside(nextX, towardZ) : nextZ ? SlopeBeside(nextZ, towardX) : nullptr;
    const float heightX = nextX ? nextX->GridHeight() : here, heightZ = nextZ ? nextZ->GridHeight() : here;
    const float heightAcross = across ? across->GridHeight() : nextX ? heightX : heightZ;

    // Blend along x in both rows, then between the rows.
    const float shareX = std::abs(offset.x) / GridSize.x, shareZ = std::abs(offset.z) / GridSize.z;
    return mix(mix(here, heightX, shareX), mix(heightZ, heightAcross, shareX), shareZ);
}

List<Ref<Collider>> GridSystem::GetScanCollider(SceneObject& object, EScanType scan) {
    if (scan == EScanType::All) return object.allBelow<Collider>();
    List<Ref<Collider>> own;
    for (const Ref<Component>& component : object.components())
        if (const auto collider = component.as<Collider>()) own.add(collider);
    return own;
}
