// Objects may rest on each other. When one breaks, those that touched it fall, and are watched until they lie still.
#include "engine/physics/RigidBody.h"
#include "game/battle/combat/BattleAccess.h"
#include "game/battle/contents/Fixtures.h"
#include "game/battle/contents/objects/DObjectController.h"
#include "game/battle/dungeon/data/DungeonRoomObjectData.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/hud/world/HUDHPBar.h"
#include "game/battle/hud/world/HUDHPBarSprite.h"
#include "game/battle/hud/world/HUDPoolObject.h"

namespace {

/// Units a second. A model that overlaps something is shot out at first; these keep that from showing.
constexpr float joltSpeed = 0.5f, mostFirstRise = 0.25f, runawaySpeed = 10, restSpeed = 0.01f;
/// It no longer blocks the way once it is this far from its place.
constexpr float leftItsPlaceDistance = 0.1f;
constexpr float bottomOfTheWorld = -30, leastWatchSeconds = 5;
/// Physics never leaves a body at exactly the height that it was given.
constexpr float sameHeightTolerance = 0.05f;

} // namespace

void DObjectController::InitFriendObj_() {
    for (const Grid* cell : Shape()->GridsInShape())
        for (const Ref<CollisionShape>& other : cell->m_Shapes) {
            if (!other || other == Shape()) continue;
            const GameObjectType kind = other->gameObjectType;
            const Ref<DObjectController> half = other->m_Ctrl.as<DObjectController>();
            if (kind != GameObjectType::DObject && kind != GameObjectType::DObjectNoCollision) continue;
            if (!half || !half->Placed().CanInterAct()) continue;
            AddOther(&half->Placed());
            half->Placed().AddOther(this);
        }
}

void DObjectController::AddOther(const Ref<DObjectController>& other) {
    if (!friends.contains(other)) friends.add(other);
}

void DObjectController::CheckAllFriendObj_() {
    for (const Ref<DObjectController>& neighbour : friends)
        if (neighbour) neighbour->ActiveClone();
}

void DObjectController::ActiveClone() {
    if (!ModelController || IsDynamicModelActive || !CanInterAct() || !object().isActive()) return;
    IsDynamicModelActive = ModelController->IsDynamicModelActive = true;
    run(HandOverToModel());
}

// The blow that broke the neighbour may break this one too, so it waits a frame.
Routine DObjectController::HandOverToModel() {
    co_await nextFrame();
    const Ref<DObjectController> body = ModelController;
    if (!CanInterAct() || !body || body->object().isActive()) co_return;
    body->TakePlacedObjectsPlace();
    body->run(body->SetRigidbody());
}

void DObjectController::SetDataToClone(const Ref<HUDPoolObject>& hud) {
    if (!hud) return;
    if (const Ref<HUDHPBar> bar = hud->HUDHPBarPosControl; bar && bar->_hpBarTexture) bar->_hpBarTexture->Owner = this;
    hud->object().setParent(&object(), Keep::localPose);
}

Routine DObjectController::SetRigidbody() {
    co_await nextFrame();
    if (hasExploded) co_return;
    _rigidbody = object().getOrAdd<RigidBody>();
    _rigidbody->isKinematic = false;
    _rigidbody->usesGravity = true;
    lastVelocity = {};
    gravityCheck = firstTimeAllGridZoneCheck = true;
    gravityCheckTime = Clocks::battle.now();
    VelocityCheck();
}

void DObjectController::Settle() {
    VelocityCheck();
    if (roomData) roomData->UpdateLocalTransform(object());
    if (!dynamicRemove && MathFormula::Magnitude2D(Position(), initPos) > leftItsPlaceDistance) RemoveFromCollision();
    if (!AllGridInCurrentZone()) {
        SetPosition(initPos);
        shape->UpdateShape(initPos);
        Fixtures::LayOnCells(*shape);
    } else if (!FlyingCheck()) {
        StopFalling();
    }
}

void DObjectController::VelocityCheck() {
    if (!_rigidbody) return;
    Vec3& velocity = _rigidbody->velocity;
    const float speed = velocity.length();
    if (lastVelocity == Vec3()) {
        if (speed > joltSpeed) velocity.x = velocity.z = 0;
        velocity.y = std::min(velocity.y, mostFirstRise);
        lastVelocity = velocity;
    }
    if (speed <= runawaySpeed) return;
    velocity = {};
    object().setPosition(initPos);
    object().setLocalRotation(initRotation);
}

void DObjectController::RemoveFromCollision() {
    dynamicRemove = true;
    shape->gameObjectType = GameObjectType::DObjectNoCollision;
    if (const Ref<GridSystem> ground = BattleGround()) ground->DynamicScanListUpdate(*shape);
    shape->UpdateShape(Position());
    Fixtures::LayOnCells(*shape);
}

bool DObjectController::AllGridInCurrentZone() {
    return std::exchange(firstTimeAllGridZoneCheck, false) ||
           std::ranges::any_of(shape->GridsInShape(), &Grid::IsCurrentZone);
}

bool DObjectController::FlyingCheck() {
    const Ref<GridSystem> ground = BattleGround();
    if (!ground || !ground->GetGrid(Position())) return true;
    if (_rigidbody->velocity.length() >= restSpeed) {
        if (Position().y < bottomOfTheWorld) StopFalling();
        return true;
    }
    return Clocks::battle.now() - gravityCheckTime <= leastWatchSeconds ||
           std::abs(Position().y - initPos.y) > sameHeightTolerance;
}

void DObjectController::StopFalling() {
    gravityCheck = false;
    _rigidbody->isKinematic = true;
    _rigidbody->usesGravity = false;
}
