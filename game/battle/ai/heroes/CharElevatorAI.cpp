#include "game/battle/ai/heroes/CharElevatorAI.h"

#include "game/battle/ai/states/CombatStates.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/battle/session/Scene3D.h"

DESCRIBE(CharElevatorAI, WalkToNextWaypoint, ("private"), stateMachine, point, callback, nearest, stalledSeconds, path,
         count)

void CharElevatorAI::Init() {
    using namespace States;
    CharAI::Init();
    stateMachine = {};
    stateMachine.Add("wait", make<StateWait>(nullptr));
    stateMachine.Add("moveTo", make<StateSeekStatic>(Action{this, &CharElevatorAI::MoveToCondition}, *this,
                                                     Destination{this, &CharElevatorAI::GetMoveToPosition}));
    stateMachine.InitState("wait");
}

void CharElevatorAI::update() {
    stateMachine.Update();
    UpdateHeight();
}

void CharElevatorAI::MoveTo(Vec3 destination, const Action& onArrival) {
    point = destination;
    callback = onArrival;
    nearest = MathFormula::Magnitude2D(m_CharControl->Position(), point);
    stalledSeconds = 0;
    stateMachine.Reset();
    stateMachine.ChangeState("moveTo");
}

void CharElevatorAI::MoveToCondition() {
    constexpr float squaredArrival = 0.1f, leastProgress = 0.05f;
    const float gap = MathFormula::Magnitude2D(m_CharControl->Position(), point);
    if (gap * gap >= squaredArrival) {
        stalledSeconds += Clocks::scaled.delta();
        if (gap < nearest - leastProgress) nearest = gap, stalledSeconds = 0;
        if (stalledSeconds < patienceSeconds) return;
        m_CharControl->PlaceAt(point);
    }
    stateMachine.ChangeState("wait");
    std::exchange(callback, nullptr).callIfSet();
}

void CharElevatorAI::StartSecretWay(const List<Ref<SceneObject>>& waypoints, float delaySeconds) {
    path = waypoints;
    count = 0;
    callAfter("WalkToNextWaypoint", delaySeconds);
}

void CharElevatorAI::WalkToNextWaypoint() {
    if (!path.hasIndex(count) || !path[count]) return;
    const Vec3 waypoint = path[count++]->position();
    const Grid* cell = Scene3D::Scene3DInstance()->GridSystem()->GetGrid(waypoint);
    MoveTo(cell ? cell->PathFindPos() : waypoint, {this, &CharElevatorAI::WalkToNextWaypoint});
}

void CharElevatorAI::UpdateHeight() {
    for (int i = 0; i + 1 < path.size() && path[i] && path[i + 1]; ++i) {
        const Vec3 position = m_CharControl->Position();
        if (const std::optional<float> height = TryGetLerpY(path[i]->position(), path[i + 1]->position(), position))
            return m_CharControl->PlaceAt({position.x, *height, position.z});
    }
}

std::optional<float> CharElevatorAI::TryGetLerpY(Vec3 start, Vec3 end, Vec3 position) {
    if (MathFormula::IsSamePoint(start, end)) return {};
    const Vec3 segment = end - start;
    const float share = dot(position - start, segment) / segment.lengthSquared();
    const float height = start.y + segment.y * share;
    if (share < 0 || share > 1 || height > position.y) return {};
    return height;
}
