#include "game/lobby/figures/LobbyCharacterAI.h"

#include "game/battle/ai/states/CombatStates.h"
#include "game/battle/ai/states/LobbySeekDynamicObjectState.h"
#include "game/battle/characters/actors/MovableCharacter.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/lobby/figures/LobbyCharacter.h"
#include "game/lobby/figures/LobbyCharacterAnimation.h"
#include "game/lobby/town/LobbyMain.h"

DESCRIBE(LobbyCharacterAI, ("private"), TargetPoint, m_character, gridSystem, lobbyMain, track, stateMachine, m_target,
         vRoute, tempLong, blockHandlePositions, moveSpeedMul, pause, m_retryTime)

void LobbyCharacterAI::Initialize(const Ref<LobbyCharacter>& character, const Ref<GridSystem>& grid,
                                  const Ref<LobbyMain>& town) {
    m_character = character;
    gridSystem = grid;
    lobbyMain = town;
    track = make<States::LobbySeekDynamicObjectState>(Action{this, &LobbyCharacterAI::TrackCondition}, *this,
                                                      Callback<Vec3()>{this, &LobbyCharacterAI::GetTargetPosition},
                                                      vRoute, tempLong, grid);
    stateMachine.Add("track", track);
    stateMachine.Add("wait", make<States::StateWait>(Action{this, &LobbyCharacterAI::WaitCondition}));
    stateMachine.InitState("wait");
}

void LobbyCharacterAI::update() {
    constexpr double retrySeconds = 1;
    if (pause || !Clocks::scaled.hasReached(m_retryTime)) return;
    stateMachine.Update();
    // It stands still until then.
    if (IsTracking() && track->CannotFindTarget() && TargetPoint != Vec3())
        m_retryTime = Clocks::scaled.now() + retrySeconds;
}

void LobbyCharacterAI::WaitCondition() {
    blockHandlePositions.clear();
    if (HasTarget() && !IsAtTarget()) stateMachine.ChangeState("track");
}

void LobbyCharacterAI::TrackCondition() {
    const bool isOutOfReach = track->CannotFindTarget() && TargetPoint == Vec3();
    if (isOutOfReach) m_target = nullptr;
    if (isOutOfReach || (HasTarget() && IsAtTarget())) StopTracking();
}

bool LobbyCharacterAI::IsTracking() const { return stateMachine.GetCurrentState() == track; }

bool LobbyCharacterAI::HasTarget() const { return m_target || TargetPoint != Vec3(); }

bool LobbyCharacterAI::IsAtTarget() const {
    constexpr float sqrSearchRange = 4.31f, sqrSearchPntRange = 0.01f;
    const Vec3 way = GetTargetPosition() - m_character->Position();
    return way.x * way.x + way.z * way.z <= (TargetPoint != Vec3() ? sqrSearchPntRange : sqrSearchRange);
}

Vec3 LobbyCharacterAI::GetTargetPosition() const {
    if (TargetPoint != Vec3()) return TargetPoint;
    return m_target ? m_target->TargetPosition(*m_character) : m_character->Position();
}

void LobbyCharacterAI::SetLeaveCallback(const Action& callback) {
    stateMachine.ChangeState("track");
    track->leave = callback;
}

void LobbyCharacterAI::CancelAction() {
    track->leave = {};
    Reset();
    StopTracking();
}

void LobbyCharacterAI::Reset() {
    m_target = nullptr;
    TargetPoint = {};
    m_retryTime = 0;
    blockHandlePositions.clear();
    track->BlockHandle();
}

// A new plan usually helps. One who keeps getting stuck before the same waypoint steps aside at random.
void LobbyCharacterAI::BlockHandle(BlockHandleType) {
    constexpr int patience = 7;
    constexpr Vec3 surroundings{5, 0, 5};
    constexpr double recoverySeconds = 0.5;
    if (gridSystem->CollisionCheck(m_character->Position(), m_character->CollisionRadius())) {
        // It stands in a wall, and `MovableCharacter` brings it out only while nobody moves it.
        SetAIDirectionVec({});
        m_retryTime = Clocks::scaled.now() + recoverySeconds;
        return track->BlockHandle();
    }
    if (!vRoute.empty()) blockHandlePositions.add(vRoute.front());
    if (vRoute.empty() || std::ranges::count(blockHandlePositions, vRoute.front()) < patience)
        return track->BlockHandle();

    blockHandlePositions.clear();
    const List<Vec3>& places =
        gridSystem->GetCubeIncludePositionsInCurrentZone(Bounds::around(m_character->Position(), surroundings));
    if (places.empty()) track->BlockHandle();
    else vRoute.front() = Random::shared().pick(places);
}

void LobbyCharacterAI::SetSpeed(float speed) {
    moveSpeedMul = speed;
    if (m_character->LobbyCharAnimation) m_character->LobbyCharAnimation->SetAnimationSpeed(speed);
}

float LobbyCharacterAI::MoveSpeed() const { return moveSpeedMul * m_character->GetMoveSpeed(); }

void LobbyCharacterAI::Focus(Vec3 direction) { m_character->LookTarget(direction); }

void LobbyCharacterAI::SetAIDirectionVec(Vec3 step) { m_character->movable->AI_DirectionVector = step; }

Ref<IController> LobbyCharacterAI::Owner() const { return m_character; }

Ref<IController> LobbyCharacterAI::Target() const { return m_target; }

void LobbyCharacterAI::SetTarget(const Ref<IController>& target) { m_target = target; }

Ref<IController> LobbyCharacterAI::PrioritySceneObject() const { return nullptr; }
