#pragma once
#include "game/battle/ai/core/StateMachine.h"
#include "game/battle/ai/core/iAI.h"

class GridSystem;
class LobbyCharacter;
class LobbyMain;
namespace States {
class LobbySeekDynamicObjectState;
}

/// Walks a hero through the town to a figure or a point. It has two states, "wait" and "track", and only asks for each
/// frame's step: the hero takes it, turns and chooses its motion.
class LobbyCharacterAI : public iAI {
public:
    virtual void Initialize(const Ref<LobbyCharacter>& character, const Ref<GridSystem>& grid,
                            const Ref<LobbyMain>& town);

    /// Sets off for the target. The action runs on arrival, and when no way leads to a target figure.
    void SetLeaveCallback(const Action& callback);
    /// Ends the walk without that action.
    void CancelAction();
    /// It is on its way to a figure.
    bool IsWalkingToFigure() const { return isEnabled() && IsTracking() && m_target; }
    /// A multiple of the hero's speed, and of its motions'.
    void SetSpeed(float speed);

    Ref<IController> Owner() const override;
    Ref<IController> Target() const override;
    void SetTarget(const Ref<IController>& target) override;
    Ref<IController> PrioritySceneObject() const override;
    void SetPrioritySceneObject(const Ref<IController>&) override {}
    void Reset() override;
    void SetPause(bool paused) override { pause = paused; }
    float MoveSpeed() const override;
    void Focus(Vec3 direction) override;
    void SetAIDirectionVec(Vec3 step) override;
    void BlockHandle(BlockHandleType obstacle) override;

    /// It counts before a target figure. Zero stands for none.
    Vec3 TargetPoint;

protected:
    virtual void WaitCondition();
    virtual void TrackCondition();
    bool IsTracking() const;
    void StopTracking() { stateMachine.ChangeState("wait"); }

    Ref<LobbyCharacter> m_character;
    Ref<GridSystem> gridSystem;
    Ref<LobbyMain> lobbyMain;
    Ref<States::LobbySeekDynamicObjectState> track;

private:
    static const Type description;

    void update() override;

    Vec3 GetTargetPosition() const;
    bool HasTarget() const;
    bool IsAtTarget() const;

    StateMachine stateMachine;
    Ref<IController> m_target;
    /// The next few waypoints, and the path from which they are cut.
    List<Vec3> vRoute, tempLong;
    /// The waypoint that it was heading for each time it got stuck on this walk.
    List<Vec3> blockHandlePositions;
    float moveSpeedMul = 1;
    bool pause = false;
    /// When it looks again for a way to a point that it couldn't reach.
    double m_retryTime = 0;
};
