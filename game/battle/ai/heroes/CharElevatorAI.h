#pragma once
#include "game/battle/ai/core/CharAI.h"
#include "game/battle/ai/core/StateMachine.h"

/// Walks a hero to a point while the player has no say: onto an elevator, or down a secret way. It lies on the hero
/// beside the hero's own AI.
class CharElevatorAI : public CharAI {
public:
    /// The battle waits for the walk, so a hero that has come no nearer for this long is put at its point.
    static constexpr float patienceSeconds = 3;

    void Init() override;
    /// Replaces a walk that is under way.
    void MoveTo(Vec3 destination, const Action& onArrival);
    /// After the delay it walks from each waypoint to the next, going down as they do.
    void StartSecretWay(const List<Ref<SceneObject>>& waypoints, float delaySeconds);
    void BlockHandle(BlockHandleType) override { stateMachine.GetCurrentState()->BlockHandle(); }

    /// The height of the segment where it passes the position; nothing beyond its ends, or when that would be higher.
    static std::optional<float> TryGetLerpY(Vec3 start, Vec3 end, Vec3 position);

private:
    static const Type description;

    void update() override;
    void whenDestroyed() override { SetAIDirectionVec({}); }

    void MoveToCondition();
    Vec3 GetMoveToPosition(Grid*& /*cell*/) { return point; }
    void WalkToNextWaypoint();
    void UpdateHeight();

    StateMachine stateMachine;
    Vec3 point;
    Action callback;
    /// The nearest that it has been to the point, and the seconds since.
    float nearest = 0, stalledSeconds = 0;
    List<Ref<SceneObject>> path;
    /// The next waypoint.
    int count = 0;
};
