#include "game/battle/characters/actors/ControlableCharacter.h"
#include "game/battle/characters/actors/MovableCharacter.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/Grid.h"
#include "game/lobby/figures/LobbyCharacter.h"
#include "game/lobby/figures/LobbyCharacterAI.h"
#include "game/lobby/figures/LobbyCharacterAnimation.h"
#include "game/lobby/town/LobbyMain.h"

// How a figure gets about, by the stick or by its AI. `MovableCharacter` takes the steps.

namespace {

/// Units a second. A walk becomes a run when it has lasted.
constexpr float walkingSpeed = 5, runningSpeed = 7.25f, secondsUntilRunning = 0.5f;

} // namespace

void LobbyCharacter::update() {
    if (!Initialized() || !movable || !movable->gridSystem) return;
    currentMoveTime = moveState == MoveState::Stay ? 0 : currentMoveTime + Clocks::scaled.delta();
    UpdateControlMovement();
    UpdateMovement();
    if (hiding()) return;
    ChooseMotion();
    if (IsMainPC) SearchForCharacters();
}

void LobbyCharacter::UpdateControlMovement() {
    movable->JoystickDirectionVector = {};
    if (!control || !control->CanUpdateControlMovement()) return;
    const Vec3 direction = control->UpdateControlMovement();
    if (direction != Vec3() && EnabledMove())
        movable->JoystickDirectionVector = direction * (GetMoveSpeed() * Clocks::scaled.delta());
    else if (control->lastMove) ResetAI();
}

void LobbyCharacter::UpdateMovement() {
    movable->UpdateMove(IsMainPC, 1);
    if (movable->eMoveType == MovableCharacter::EMoveType::Block) BlockHandle();
    UpdateFace();
    if (movable->DirectionVector != Vec3()) movable->UpdateGrid(lobbyMain->PCStartGrid.get());
}

void LobbyCharacter::BlockHandle() {
    constexpr double secondsBetweenReports = 3;
    if (!AI || !AI->isEnabled() || !Clocks::scaled.hasReached(blockHandleTimer)) return;
    blockHandleTimer = Clocks::scaled.now() + secondsBetweenReports;
    AI->BlockHandle(iAI::BlockHandleType::SceneObject);
}

void LobbyCharacter::UpdateFace() {
    const Vec3 lookTarget = std::exchange(lookTargetForward, {});
    if (EnabledFace()) SetFace(movable->DirectionVector != Vec3() ? movable->DirectionVector : lookTarget);
}

void LobbyCharacter::ChooseMotion() {
    using enum MoveState;
    moveState = !IsMoving() ? Stay : currentMoveTime > secondsUntilRunning ? Running : Move;
    if (!LobbyCharAnimation) return;
    LobbyCharAnimation->CrossFadeTo(moveState == Stay   ? AnimationID::WAIT
                                    : moveState == Move ? AnimationID::MOVE
                                                        : AnimationID::MOVE2);
}

void LobbyCharacter::PlaceAt(Vec3 position) {
    if (movable) movable->SetPosition(position);
    else SetPosition(position);
}

void LobbyCharacter::InitializeHeight() {
    if (!movable || !movable->gridSystem) return;
    movable->UpdateGrid(lobbyMain ? lobbyMain->PCStartGrid.get() : nullptr);
    movable->UpdateHeight();
}

void LobbyCharacter::SetFace(Vec3 direction) {
    const Vec3 level = Vec3(direction.x, 0, direction.z).normalized();
    if (level != Vec3()) object().setRotation(Quat::lookingAlong(level));
}

void LobbyCharacter::LookTarget(Vec3 direction) { lookTargetForward = direction; }

bool LobbyCharacter::IsMoving() {
    constexpr float leastSquaredStep = 0.00001f;
    return movable && EnabledMove() && dot(movable->DirectionVector, movable->DirectionVector) > leastSquaredStep;
}

float LobbyCharacter::GetMoveSpeed() { return moveState == MoveState::Running ? runningSpeed : walkingSpeed; }
float LobbyCharacter::BaseMoveSpeed() { return walkingSpeed; }
float LobbyCharacter::CollisionRadius() { return shape ? std::min(shape->Radius, 0.5f) : 0; }
bool LobbyCharacter::EnabledMove() { return !LobbyCharAnimation || LobbyCharAnimation->EnableMove(); }
bool LobbyCharacter::EnabledFace() { return !LobbyCharAnimation || LobbyCharAnimation->EnableFace(); }

Grid* LobbyCharacter::GetPathFindNearsetGrid(const Grid*) { return movable ? movable->grid.get() : nullptr; }

void LobbyCharacter::ResetToWait() {
    if (movable) movable->ResetDirectionVector();
    lookTargetForward = {};
    if (LobbyCharAnimation) LobbyCharAnimation->ResetToWait();
}

void LobbyCharacter::SetTarget(const Ref<LobbyCharacter>& target, const Action& callback) {
    CancelAICurrentAction();
    if (!AI || !callback) return;
    AI->SetTarget(target);
    StartWalk(callback);
}

void LobbyCharacter::SetTarget(Vec3 point, const Action& callback) {
    CancelAICurrentAction();
    if (!AI) return;
    AI->TargetPoint = point;
    StartWalk(callback);
}

void LobbyCharacter::StartWalk(const Action& callback) {
    AI->SetLeaveCallback({this, [this, callback] {
                              AIToPlayerMode();
                              callback.callIfSet();
                          }});
    SetAIEnable(true);
}

void LobbyCharacter::CancelAICurrentAction() {
    if (!AI) return;
    AI->CancelAction();
    AIToPlayerMode();
}

void LobbyCharacter::AIToPlayerMode() {
    SetAIEnable(false);
    movable->ResetDirectionVector();
    lookTargetForward = {};
}

void LobbyCharacter::SetAIEnable(bool enable) {
    if (!AI) return;
    AI->setEnabled(enable);
    if (lobbyType == LobbyCharacterType::MainPlayer) AI->SetSpeed(enable ? lobbyMain->tuning.AutoMoveSpeedMultiple : 1);
}

void LobbyCharacter::ResetAI() {
    if (AI) AI->Reset();
}
