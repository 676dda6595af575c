#include "game/ui/framework/counters/CStateMachine.h"

DESCRIBE(CStateMachine, m_ClearOnScene, Next, Skip, SkipAll, ("private"), m_qStates, m_curState)

Ref<CStateMachine> CStateMachine::CreateInstance() {
    return SceneObject::create("CStateMachine")->add<CStateMachine>();
}

void CStateMachine::whenCreated() { Scenes::loaded += {this, &CStateMachine::OnSceneLoaded}; }

void CStateMachine::OnSceneLoaded(const std::string&, SceneMode mode) {
    if (!m_ClearOnScene || mode != SceneMode::single) return;
    m_curState.reset();
    m_qStates.clear();
}

void CStateMachine::Add(Action onBegin, Callback<void(float)> onUpdate, Action onEnd, Action onSkip) {
    Add(CState{std::move(onBegin), std::move(onUpdate), std::move(onEnd), std::move(onSkip)});
}

void CStateMachine::Next() {
    Leave(&CState::onEnd);
    BeginNextOrEnd();
}

void CStateMachine::Skip() {
    if (m_curState && m_curState->onSkip) Leave(&CState::onSkip);
    BeginNextOrEnd();
}

void CStateMachine::SkipAll() {
    const List<CState> waiting = std::exchange(m_qStates, {});
    Leave(&CState::onSkip);
    for (const CState& state : waiting) state.onSkip.callIfSet();
    BeginNextOrEnd();
}

void CStateMachine::Leave(Action CState::* lastAction) {
    if (const std::optional<CState> left = std::exchange(m_curState, std::nullopt)) ((*left).*lastAction).callIfSet();
}

void CStateMachine::BeginNext() {
    if (m_curState || m_qStates.empty()) return;
    m_curState = m_qStates.removeAt(0);
    m_curState->onBegin.callIfSet();
}

void CStateMachine::BeginNextOrEnd() {
    if (IsFinished()) object().destroy();
    else BeginNext();
}

void CStateMachine::update() {
    BeginNext();
    if (m_curState && m_curState->onUpdate) m_curState->onUpdate(m_curState->fSeconds += Clocks::scaled.delta());
}
