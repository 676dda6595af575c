#pragma once
#include "game/foundation/Engine.h"

class SmoothFollow;

/// The point that the follow camera looks at, and from which the game is heard.
///
/// It usually rides a little above the camera's target. In a focus it glides to something that the player should see,
/// waits there and glides back, while the battle stands still and the controls are off. It glides on game time and
/// waits on real time.
class CameraTarget : public Object {
public:
    enum class State { Normal, GoingTo, Waiting, GoingBack };

    explicit CameraTarget(SmoothFollow& controller);

    /// One frame's step.
    void Update();

    /// The callbacks come once each: on arrival, after the wait, and when all is back to normal; also when the
    /// destination vanishes, but not when another focus replaces this one. Without `bGoBack` the destination becomes
    /// the camera's target; without `bPause` the battle goes on.
    void FocusOn(const Ref<SceneObject>& destTransform, Action GoingTo, Action WaitEndCallback, Action fnCallback,
                 bool bGoBack, bool bPause);
    /// Jumps there, and goes on as the last focus was told to.
    void DirectFocusOn(const Ref<SceneObject>& destTransform);
    bool IsFocus() const { return m_state == State::Waiting; }
    State UsingState() const { return m_state; }
    /// These two hold for all later focuses too. A wait that has begun keeps its length.
    void SetWaitingTerm(float seconds) { m_fSetWaitingTerm = seconds; }
    void SetMaxSpeed(float unitsPerSecond) { m_fMaxSpeed = unitsPerSecond; }
    float MaxSpeed() const { return m_fMaxSpeed; }

    Ref<SceneObject> transform() const { return m_transform; }
    Vec3 position() const { return m_transform->position(); }

    void MoveTo_(const Ref<SceneObject>& destTransform);
    void AttachTo_(const Ref<SceneObject>& parent) { m_parentTransform = parent; }
    /// Stops or frees the battle and its controls.
    void PauseGameControl_(bool bPause);

    State m_state = State::Normal;

private:
    static const Type description;

    void Move();
    void Arrive();
    void EndWait();
    void Follow();

    Ref<SmoothFollow> m_cameraController;
    Ref<SceneObject> m_transform, m_destTransform, m_parentTransform;
    float m_fMaxSpeed = 10, m_fSetWaitingTerm = 1.5f;
    double m_fWaitingEndTime = 0;
    bool m_bIsMoving = false, m_bGoBack = true, m_bPause = true;
    Action m_onArrival, m_onWaitEnd, m_fnOnFinish;
};
