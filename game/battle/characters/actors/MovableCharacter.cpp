#include "game/battle/characters/actors/MovableCharacter.h"

#include "game/battle/characters/actors/ControlableCharacter.h"
#include "game/battle/characters/animation/AnimationHandlerBase.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/session/Scene3D.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/fx/cameras/ShakeGameObject.h"

namespace {

constexpr float recoveryUnitsPerSecond = 7.5f, recoveryArrivalSquared = 0.1f;
constexpr float clearanceAboveGround = 0.1f;
/// More than a walker ever touches at a time, so that its lists needn't grow in a fight.
constexpr int roomForContacts = 16;

bool IsNothing(Vec3 step) { return MathFormula::IsSamePoint(step, {}); }

template<class... Ids> bool PlaysAny(const Ref<AnimationHandlerBase>& animation, Ids... ids) {
    return animation && (animation->IsPlaying(static_cast<int>(ids)) || ...);
}

/// The nearest cell where the walker doesn't touch anything. It would be held for ever in a gap that is a little too
/// narrow for it, though not for the grid.
Grid* NearestRoomyCell(GridSystem& ground, Vec3 position, float radius) {
    constexpr int mostCells = 8;
    Grid* const nearest = ground.GetClosestGridInCurrentZone_(position);
    Grid* cell = nearest;
    for (int i = 0; cell && i < mostCells; ++i) {
        if (!ground.CollisionCheck(cell->PathFindPos(), radius)) return cell;
        const float beyond = MathFormula::Magnitude2D(cell->Center(), position) + 0.01f;
        cell = ground.GetClosestGridInCurrentZone_(position, beyond);
    }
    return nearest;
}

} // namespace

MovableCharacter::MovableCharacter(const Ref<GridSystem>& ground, const Ref<IController>& actor,
                                   const Ref<AnimationHandlerBase>& animation) {
    blockNormal.reserve(roomForContacts);
    Init(ground, actor, animation);
}

void MovableCharacter::Init(const Ref<GridSystem>& ground, const Ref<IController>& actor,
                            const Ref<AnimationHandlerBase>& animation) {
    iCtrl = actor;
    character = actor.as<CharController>();
    charAnimation = animation;
    grid = currGrid = nullptr;
    m_ShakeObject = nullptr;
    AddGridSystem(ground);
}

void MovableCharacter::clone(const MovableCharacter& other) {
    currPos = other.currPos;
    grid = other.grid;
    currGrid = other.currGrid;
    m_ShakeObject = other.m_ShakeObject;
    moveTestTarget = other.moveTestTarget;
    moveTestVec = other.moveTestVec;
}

void MovableCharacter::AddGridSystem(const Ref<GridSystem>& ground) {
    gridSystem = ground;
    if (iCtrl) currPos = iCtrl->Position();
    if (ground) grid = currGrid = ground->GetGrid(currPos);
    // These belong to the ground that it has left.
    EndRecovery();
    blockNormal.clear();
}

void MovableCharacter::AddShakeGameObject(const Ref<ShakeGameObject>& shake) { m_ShakeObject = shake; }

Ref<ControlableCharacter> MovableCharacter::AddController(const Ref<Camera>& camera,
                                                          const Ref<TouchJoystickAdapter>& joystick) {
    if (!Controller) Controller = make<ControlableCharacter>(iCtrl, camera, joystick);
    else if (Controller->isNull()) Controller->Init(iCtrl, camera, joystick);
    return Controller;
}

bool MovableCharacter::EnabledFace() const { return !iCtrl || iCtrl->EnabledFace(); }
bool MovableCharacter::EnabledMove() const { return !iCtrl || iCtrl->EnabledMove(); }
bool MovableCharacter::canUpdateHeight() const { return !character || character->canUpdateHeight; }
bool MovableCharacter::cutscene() const { return character && character->cutscene; }
float MovableCharacter::CollisionRadius() const { return iCtrl ? iCtrl->CollisionRadius() : 0; }
float MovableCharacter::BaseMoveSpeed() const { return iCtrl ? iCtrl->BaseMoveSpeed() : 0; }
float MovableCharacter::MoveSpeed() const { return iCtrl ? iCtrl->GetMoveSpeed() : 0; }

bool MovableCharacter::IsPlayingAirDownWait() const {
    return PlaysAny(charAnimation, AnimationID::HIT_AIR_DOWN, AnimationID::HIT_AIR_DOWN_WAIT);
}

bool MovableCharacter::IsPlayingDodge() const { return PlaysAny(charAnimation, AnimationID::DODGE); }

bool MovableCharacter::IsPlayingHit() const {
    return PlaysAny(charAnimation, AnimationID::HIT_BACK, AnimationID::HIT_AIR_UP);
}

bool MovableCharacter::IsPlayingEmo() const {
    return PlaysAny(charAnimation, AnimationID::EMO_01, AnimationID::EMO_02);
}

void MovableCharacter::SetPosition(Vec3 position) {
    currPos = position;
    if (iCtrl) iCtrl->SetPosition(position);
    if (const Ref<Scene3D> scene = Scene3D::Scene3DInstance()) UpdateGrid(scene->PCStartGrid.get());
}

void MovableCharacter::UpdateMove(bool isMainPC, float timeFlowSpeed) {
    eMoveType = EMoveType::None;
    DirectionVector = {};
    if (!gridSystem) return;

    if (IsNothing(moveTestVec)) DirectionVector = ChooseDisplacement(timeFlowSpeed);
    if (DirectionVector.lengthSquared() > 0) return TakeStep(isMainPC, timeFlowSpeed);
    if (charAnimation && !charAnimation->DontNeedCollisionDetection && !cutscene() && TestOwnPlace())
        eMoveType = EMoveType::Block;
}

Vec3 MovableCharacter::ChooseDisplacement(float timeFlowSpeed) {
    if ((m_bHitBacking && !IsNothing(hitBackDirection)) || IsPlayingHit()) return hitBackDirection * hitBackStep;
    if (!IsNothing(APControlDirectionVector)) return APControlDirectionVector * timeFlowSpeed;
    if (charAnimation && charAnimation->HoldEventMove() && EnabledMove()) {
        MotionDirectionVector =
            charAnimation->object().forward() * charAnimation->HoldEventSpeed() * Clocks::scaled.delta();
        return MotionDirectionVector * timeFlowSpeed;
    }
    if (!IsNothing(JoystickDirectionVector)) return JoystickDirectionVector * timeFlowSpeed;
    if (IsNothing(AI_DirectionVector)) return {};

    // One who can't turn goes straight on. An AI has allowed for the speed of time itself.
    if (!EnabledFace() && !IsPlayingEmo()) AI_DirectionVector = iCtrl->object().forward() * AI_DirectionVector.length();
    return AI_DirectionVector;
}

void MovableCharacter::TakeStep(bool isMainPC, float timeFlowSpeed) {
    const Vec3 from = currPos;
    Vec3 step = MathFormula::Flat(DirectionVector);
    const float length = step.length();
    float rise = 0;

    if (CollisionCheck(from, step, length, isMainPC, rise)) {
        if (std::exchange(m_bHitBacking, false)) hitBackDirection = {};
        step = collisionDetection(step.normalized(), blockNormal, MoveSpeed()) * length;
        if (canUpdateHeight()) step = HeightCheck(from, step, CollisionRadius(), blockNormalForFinalHeightCheck, rise);
        step.y = rise;
        if (TestOwnPlace() || IsNothing(step)) eMoveType = EMoveType::Block;
    } else {
        step.y = rise;
    }
    Move(from, step);
    if (iCtrl) iCtrl->SetPosition(currPos + (m_ShakeObject ? m_ShakeObject->m_vOffset * timeFlowSpeed : Vec3()));
}

void MovableCharacter::Move(Vec3 from, Vec3 step) {
    if (!MathFormula::IsSamePoint(currPos, from + step)) currPos = from + step;
}

void MovableCharacter::ResetDirectionVector() {
    DirectionVector = AI_DirectionVector = APControlDirectionVector = JoystickDirectionVector =
        MotionDirectionVector = {};
}

void MovableCharacter::GotHit(const InterActiveInfo& hit) {
    m_fHitBackDistance = std::abs(hit.m_fDistance);
    // Without a speed it would never arrive.
    m_fHitBackTime = hit.m_fHitbackSpeed == 0 ? 0 : std::abs(hit.m_fDistance / hit.m_fHitbackSpeed);
    m_vHicBackSpeed = hit.m_fHitbackSpeed;
    hitBackDirection = hit.m_vForward.normalized() * (hit.m_fDistance < 0 ? -1 : 1);
    hitBackStep = hitBackLength = 0;
    m_bHitBacking = true;
}

void MovableCharacter::UpdateHit(float frameSeconds, float timeFlowSpeed) {
    if (!m_bHitBacking || !charAnimation) return;
    if (m_fHitBackTime <= 0 || IsPlayingAirDownWait() || hitBackLength >= m_fHitBackDistance) return EndHitBack();

    const float seconds = frameSeconds * timeFlowSpeed, left = m_fHitBackDistance - hitBackLength;
    m_fHitBackTime -= seconds;
    hitBackStep = std::min(seconds * m_vHicBackSpeed, left);
    hitBackLength = hitBackStep == left ? m_fHitBackDistance : hitBackLength + hitBackStep;
}

void MovableCharacter::EndHitBack() {
    m_bHitBacking = false;
    m_fHitBackDistance = hitBackLength = m_fHitBackTime = hitBackStep = 0;
    hitBackDirection = {};
}

void MovableCharacter::UpdateGrid(Grid* pcStartGrid) {
    if (Grid* cell = UpdateGrid(currPos, grid.get(), pcStartGrid, currGrid)) grid = cell;
}

Grid* MovableCharacter::UpdateGrid(Vec3 position, Grid* lastGrid, Grid* pcStartGrid, Ref<Grid>& under) const {
    if (!gridSystem || gridSystem->CurrentZoneIndex() == 0) return nullptr;
    Grid* cell = gridSystem->GetGrid(position);
    under = cell;
    if (!cell || cell->IsEmpty()) return cell;

    if (!lastGrid) return DebugFight::LogError("UpdateGrid's lastGrid is null."), nullptr;
    // A walker may well reach into a blocked cell beside its own.
    if (std::ranges::count(lastGrid->Neighbours, cell) > 0) return lastGrid;
    if (!pcStartGrid) return DebugFight::LogError("UpdateGrid's pcStartGrid is null."), nullptr;
    return gridSystem->FindNearGridInCurrentZone(cell, pcStartGrid->zone);
}

bool MovableCharacter::TestOwnPlace() {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    return MoveTest(*gridSystem, scene ? scene->PCStartPos() : currPos, currPos, currGrid.get());
}

bool MovableCharacter::MoveTest(GridSystem& ground, Vec3 pcStartPos, Vec3 position, const Grid* cell) {
    const int zone = ground.CurrentZoneIndex();
    if (zone == 0) return true;
    if (moveTestTarget) return ContinueRecovery(ground, position), true;

    // The target of a recovery may have ended with its room.
    EndRecovery();
    if (cell && (cell->zone == 0 || cell->zone == zone)) {
        if (cell->IsCurrentZone && !IsNothing(DirectionVector)) return false;
        if (!ground.CollisionCheck(position, CollisionRadius())) return false;
    }
    BeginRecovery(ground, pcStartPos, position);
    return true;
}

void MovableCharacter::BeginRecovery(GridSystem& ground, Vec3 pcStartPos, Vec3 position) {
    moveTestTarget = NearestRoomyCell(ground, position, CollisionRadius());
    if (moveTestTarget) {
        moveTestVec = MathFormula::Flat(moveTestTarget->PathFindPos() - position);
        return;
    }
    SetPosition(pcStartPos);
    grid = ground.GetGrid(currPos);
    ResetDirectionVector();
}

void MovableCharacter::ContinueRecovery(const GridSystem& ground, Vec3 position) {
    const Vec3 goal = moveTestTarget->PathFindPos();
    moveTestVec = MathFormula::Flat(goal - position);
    const float stride = Clocks::scaled.delta() * recoveryUnitsPerSecond;
    // A long frame must not carry it past the goal, nor a difference in height keep it from arriving.
    if ((goal - position).lengthSquared() < recoveryArrivalSquared || moveTestVec.length() <= stride) {
        SetPosition(goal);
        return EndRecovery();
    }
    SetPosition(position + moveTestVec.normalized() * stride);
    if (const Grid* left = ground.GetGrid(position); left && left->IsCurrentZone) EndRecovery();
}

void MovableCharacter::EndRecovery() {
    moveTestTarget = nullptr;
    moveTestVec = {};
}

void MovableCharacter::ComputeHeight(Vec3 position, float& rise) const {
    if (gridSystem) rise = gridSystem->CaculateHeight(position) - currPos.y;
}

Vec3 MovableCharacter::ComputeHeight(Vec3 position) const {
    if (!gridSystem) return currPos;
    if (canUpdateHeight()) position.y = gridSystem->CaculateHeight(position) + clearanceAboveGround;
    return position;
}
