#pragma once
#include "engine/scene/Scenes.h"
#include "game/foundation/Engine.h"

/// One step of a presentation. Any action may be empty.
struct CState {
    Action onBegin = {};
    Callback<void(float seconds)> onUpdate = {}; ///< gets the game time since the step began
    Action onEnd = {};
    Action onSkip = {};
    float fSeconds = 0;
};

/// Runs steps one after another. A step lasts until somebody, as a rule one of its own actions, calls `Next`. The
/// machine destroys its object after the last one, so each sequence takes a new machine.
class CStateMachine : public Component {
public:
    static Ref<CStateMachine> CreateInstance();

    /// The first step begins in the next frame, or with `Next`.
    void Add(CState state) { m_qStates.add(std::move(state)); }
    void Add(Action onBegin, Callback<void(float)> onUpdate, Action onEnd, Action onSkip = {});

    void Next();
    /// A step without `onSkip` runs on.
    void Skip();
    /// Runs the `onSkip` of every step that is left, and nothing else of them.
    void SkipAll();

    /// Without the running step.
    int Count() const { return m_qStates.size(); }
    bool IsFinished() const { return !m_curState && m_qStates.empty(); }

    /// A new scene drops the steps.
    bool m_ClearOnScene = true;

private:
    static const Type description;

    void whenCreated() override;
    void update() override;

    void OnSceneLoaded(const std::string& name, SceneMode mode);
    /// Clears the running step first, so that its last action may go on to the next.
    void Leave(Action CState::* lastAction);
    void BeginNext();
    void BeginNextOrEnd();

    List<CState> m_qStates;
    std::optional<CState> m_curState;
};
