#include "game/battle/contents/Fixtures.h"

#include "engine/physics/Collider.h"
#include "game/audio/GameSoundManager.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/fx/effects/GameSFX.h"
#include "game/fx/effects/SFXPools.h"

namespace Fixtures {

float RadiusOf(const SceneObject& object, ShapeTypes form) {
    const Ref<Collider> collider = object.get<Collider>();
    if (!collider) return 0;
    const Vec3 extent = collider->worldBounds().size() / 2;
    return form == ShapeTypes::Box ? std::min(extent.x, extent.z) : std::hypot(extent.x, extent.z);
}

std::optional<Vec3> NearestCornerInside(const CollisionShape& shape, Vec3 from, Measure measure) {
    const Ref<GridSystem> ground = BattleGround();
    std::optional<Vec3> nearest;
    float least = 0;
    for (const Vec3 corner : shape.VerticesInShape()) {
        const Grid* cell = ground ? ground->GetGrid(corner) : nullptr;
        if (!cell || !cell->IsCurrentZone) continue;
        const float distance =
            measure == Measure::onGround ? MathFormula::SqrMagnitude2D(from, corner) : (corner - from).lengthSquared();
        if (nearest && distance >= least) continue;
        nearest = corner;
        least = distance;
    }
    return nearest;
}

void LayOnCells(CollisionShape& shape) {
    const Ref<GridSystem> ground = BattleGround();
    if (!ground) return;
    shape.InitGrids(*ground);
    shape.FindNormalToCurrentZone();
}

void StopBlocking(CollisionShape& shape) {
    shape.gameObjectType = GameObjectType::NoCollision;
    const Ref<GridSystem> ground = BattleGround();
    if (!ground) return;
    // One that was never listed still has to tell its cells.
    ground->DynamicScanListUpdate(shape);
    ground->DynamicScanListRemove(shape);
}

void PlaySound(std::string_view name) {
    if (!name.empty()) GameSoundManager::Instance()->PlaySoundSE(name);
}

Ref<SceneObject> ShowEffect(std::string_view name, Vec3 position) {
    if (name.empty()) return nullptr;
    const Ref<GameSFX> effect = SFXPools::Instance()->GetPoolSFX(name, true, SFXPools::CharacterFolder);
    if (!effect) return nullptr;
    effect->object().setPosition(position);
    return &effect->object();
}

} // namespace Fixtures
