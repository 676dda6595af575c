// Where a character is, and how it gets on. `MovableCharacter` does the walking.
#include "engine/physics/Colliders.h"
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/actors/MovableCharacter.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/animation/attachments/FlyItemArea.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/geometry/GroundTests.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/session/PauseController.h"
#include "game/battle/session/Scene3D.h"

namespace {

constexpr float largestCollisionRadius = 0.5f;
constexpr double secondsBetweenBlockReports = 3;
constexpr float blobAboveGround = 0.01f;

/// Nullptr for a collider that isn't round.
float* RadiusOf(const Ref<Collider>& collider) {
    if (auto* capsule = dynamic_cast<CapsuleCollider*>(collider.get())) return &capsule->radius;
    auto* sphere = dynamic_cast<SphereCollider*>(collider.get());
    return sphere ? &sphere->radius : nullptr;
}

bool IsRoomChanging() {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    return scene && scene->Dungeon && scene->Dungeon->State == Dungeon::RoomState::ChangingRoom;
}

} // namespace

void CharController::SetPosition(Vec3 position) {
    if (CharAnimation()) m_pCharAnim->vOriPos += position - object().position();
    object().setPosition(position);
}

void CharController::PlaceAt(Vec3 position) {
    if (movable) movable->SetPosition(position);
    else SetPosition(position);
}

void CharController::SetFace(Vec3 direction) {
    direction = MathFormula::Flat(direction).normalized();
    if (direction == Vec3()) return;

    // Root motion counts from these two points, so they turn along.
    if (CharAnimation()) {
        const Quat turn = Quat::aroundAxis(Vec3::up, GroundTests::GetAngle(direction) -
                                                         GroundTests::GetAngle(MathFormula::Flat(Face())));
        const Vec3 pivot = object().position();
        for (Vec3* point : {&m_pCharAnim->vOriPos, &m_pCharAnim->vRefPos}) *point = pivot + turn * (*point - pivot);
    }
    object().setRotation(Quat::lookingAlong(direction));
}

// The rate counts in radians a second. The degrees that remain also cap it, so that the turn eases out at its end.
void CharController::TurnToward(Vec3 direction, float rate, float speed) {
    const float remaining = turnDegrees(GroundTests::GetAngle(Face()), GroundTests::GetAngle(direction));
    const float most = std::min(std::abs(remaining), rate) * Clocks::scaled.delta() * speed * degreesPerRadian;
    SetFace(Quat::aroundAxis(Vec3::up, moveToward(0, remaining, most)) * Face());
}

void CharController::UpdateMove(bool isMainPC) {
    movable->UpdateMove(isMainPC, PauseController::Instance()->TimeFlowSpeed());
}

void CharController::UpdateMovement(bool isMainPC) {
    if (!ForceEnableMove || !movable) return;
    if (IsRoomChanging()) ResetDirectionVector();

    movable->UpdateHit(Clocks::scaled.delta(), PauseController::Instance()->TimeFlowSpeed());
    UpdateMove(isMainPC);
    if (!MathFormula::IsSamePoint(movable->DirectionVector, {})) {
        UpdateARAM();
        UpdateGrid();
    }
    const Grid* under = movable->currGrid.get();
    if ((under && under->zone == 0) || movable->eMoveType == MovableCharacter::EMoveType::Block) BlockHandle();
}

void CharController::BlockHandle() {
    if (!AI || !Clocks::scaled.hasReached(blockHandleTimer)) return;
    blockHandleTimer = Clocks::scaled.now() + secondsBetweenBlockReports;
    if (!AI->isEnabled()) return;

    const bool canBreakIt = movable->blockNormal.findIf(
        [](const CollisionNormal& contact) { return contact.objectType == GameObjectType::DObject; });
    AI->BlockHandle(canBreakIt ? iAI::BlockHandleType::DObject : iAI::BlockHandleType::SceneObject);
}

void CharController::UpdateGrid() {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    if (movable) movable->UpdateGrid(scene ? scene->PCStartGrid.get() : nullptr);
}

void CharController::KeepBlobOnGround() {
    const Grid* cell = grid();
    if (!cell || !Blob || !Blob->isActive()) return;
    const Vec3 place = Blob->position();
    Blob->setPosition({place.x, cell->Bound().center().y + blobAboveGround, place.z});
}

Grid* CharController::grid() const { return movable ? movable->grid.get() : nullptr; }

void CharController::SetGrid(Grid* cell) {
    if (movable) movable->grid = cell;
}

Vec3 CharController::JoystickDirectionVector() const { return movable ? movable->JoystickDirectionVector : Vec3(); }
Vec3 CharController::APControlDirectionVector() const { return movable ? movable->APControlDirectionVector : Vec3(); }
Vec3 CharController::AI_DirectionVector() const { return movable ? movable->AI_DirectionVector : Vec3(); }

void CharController::SetJoystickDirectionVector(Vec3 step) {
    if (movable) movable->JoystickDirectionVector = step;
}

void CharController::SetAPControlDirectionVector(Vec3 step) {
    if (movable) movable->APControlDirectionVector = step;
}

void CharController::SetAI_DirectionVector(Vec3 step) {
    if (movable) movable->AI_DirectionVector = step;
}

void CharController::ResetDirectionVector() {
    if (movable) movable->ResetDirectionVector();
}

bool CharController::IsMoving() {
    return movable && !MathFormula::IsSamePoint(movable->DirectionVector, {}) && EnabledMove();
}

float CharController::MoveSpeed() { return BaseMoveSpeed() * BuffControlMoveSpeed(); }

float CharController::BaseMoveSpeed() { return CharAttr()->MoveSpeed(); }

float CharController::MotionMoveSpeed() {
    return CharAnimation()->HoldEventMoveSpeed * CharAnimation()->AnimationSpeed();
}

float CharController::CollisionRadius() {
    if (collisionRadius == 0) collisionRadius = std::min(ColliderRadius(), largestCollisionRadius);
    return collisionRadius;
}

void CharController::SetRadius(float radius) {
    if (float* own = RadiusOf(object().get<Collider>())) *own = radius;
}

Vec3 CharController::GetSmallerBoundsSize(float size) {
    float* radius = RadiusOf(ChCollider);
    const float scale = radius ? CharAttr()->BodySize() * ChCollider->object().localScale().x : 0;
    if (scale <= 0 || size > *radius * scale) return {};

    const float usual = std::exchange(*radius, size / scale);
    const Vec3 smaller = ChCollider->worldBounds().size();
    *radius = usual;
    return smaller;
}

float CharController::ColliderRadius() {
    const float* radius = RadiusOf(ChCollider);
    return radius ? *radius : 0;
}

float CharController::WorldBossFlyItemColliderRadius() { return area ? area->radius : ColliderRadius(); }

Ref<SceneObject> CharController::TGP() { return CharAnimation()->TGP(); }
Ref<SceneObject> CharController::BTGP() { return CharAnimation()->BTGP(); }
void CharController::SetBTGP(const Ref<SceneObject>& place) { CharAnimation()->SetBTGP(place); }
Ref<SceneObject> CharController::Hipsd() { return CharAnimation()->Hipsd(); }

Vec3 CharController::FindTargetPosition(IController&) { return movable ? movable->GetCurrPos() : Position(); }

Vec3 CharController::TargetPosition(IController& seeker) { return CharController::FindTargetPosition(seeker); }

Grid* CharController::GetPathFindNearsetGrid(const Grid* start) {
    if (!movable || !movable->gridSystem) return nullptr;
    if (movable->currGrid && movable->currGrid->IsEmpty()) return movable->currGrid.get();
    return start ? movable->gridSystem->GetClosestGridInZone(movable->GetCurrPos(), start->zone) : nullptr;
}

Grid* CharController::GetPathFindRandomGrid(const Grid*) { return grid(); }
