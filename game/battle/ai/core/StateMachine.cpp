#include "game/battle/ai/core/StateMachine.h"

void StateMachine::Add(std::string_view key, const Ref<State>& added) {
    if (!states.tryAdd(key, added)) throw Fault(concat("There is a state \"", key, "\" already."));
}

void StateMachine::InitState(std::string_view key) {
    if (initialState) return;
    state = initialState = Get(key);
    _initStateKey = key;
    state->Enter();
}

void StateMachine::ChangeState(std::string_view key) {
    const Ref<State>* named = states.find(key);
    const Ref<State>& next = named ? *named : initialState;
    if (next == state) return;
    Action = named ? key : _initStateKey;
    SwitchTo(next);
}

void StateMachine::Update() {
    state->Condition.callIfSet();
    // Held here, because what it does may reset the machine or remove the state.
    if (const Ref<State> current = state) current->Behavior();
}

void StateMachine::Reset() {
    if (initialState) SwitchTo(initialState);
}

void StateMachine::SwitchTo(Ref<State> next) {
    Ref<State>(state)->Leave();
    state = next;
    next->Enter();
}
