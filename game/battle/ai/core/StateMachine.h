#pragma once
#include "game/foundation/Engine.h"

/// The states of one AI by their keys, of which exactly one is current once `InitState` has been called.
///
/// It has no table of transitions. Each state carries a condition from its AI, which looks at the situation and calls
/// `ChangeState` when another state should run. A condition may also reset the machine or remove its own state.
class StateMachine {
public:
    class State : public Object {
    public:
        explicit State(engine::Action condition) : Condition(std::move(condition)) {}

        /// One frame's work.
        virtual void Behavior() {}
        virtual void Enter() {}
        virtual void Leave() {}
        /// The owner has run into something.
        virtual void BlockHandle() {}

        /// May be empty.
        engine::Action Condition;
        /// Some states call it when their work is done; the machine never does.
        engine::Action End;
    };

    /// A key that is taken raises a `Fault`. One state may have several keys.
    void Add(std::string_view key, const Ref<State>& added);
    /// The current state stays current.
    void Remove(std::string_view key) { states.erase(key); }
    bool Contains(std::string_view key) const { return states.contains(key); }
    Ref<State> Get(std::string_view key) const { return states.at(key); }
    const Ref<State>& GetCurrentState() const { return state; }

    /// Only the first call counts.
    void InitState(std::string_view key);
    /// An unknown key stands for the initial state. The current state isn't entered again.
    void ChangeState(std::string_view key);
    /// Runs the current state's condition, and then the behaviour of the state that is current after it.
    void Update();
    /// Enters the initial state, also from itself. Before `InitState` it does nothing.
    void Reset();

    /// The key that `ChangeState` went to last.
    std::string Action;

private:
    void SwitchTo(Ref<State> next);

    Dictionary<std::string, Ref<State>> states;
    Ref<State> state, initialState;
    std::string _initStateKey;
};
