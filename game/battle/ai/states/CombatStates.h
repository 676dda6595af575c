#pragma once
#include "game/battle/ai/states/SeekStates.h"

// The states that stay in one place. They only aim the owner and give it a command: whether that can begin, and what it
// looks like, is the character's business.
//
// No state gives way to another by itself. `StateEXAttack` and `StatDodge` have a single command to give: they wait
// until it can begin, and tell by `start` and `done` how far it has come. The AI's condition reads these two, and
// changes the state. `StateAttack` asks for another blow in every frame.
namespace States {

/// Base of the states that command a character.
class CharState : public StateMachine::State {
public:
    CharState(Action condition, CharAI& ai) : State(std::move(condition)), data(ai) {}

protected:
    CharController& Fighter() const;
    void StandAndFace(Vec3 point) const;

    CharAI& data;
};

/// Strikes at the target, again and again.
class StateAttack : public CharState {
public:
    using CharState::CharState;

    void Behavior() override;

    // Ways to pick a skill for the target. Skills count from 1; 0 is none.

    bool IsTargetInSkillRange(int index) const;
    int RandomSkillReadyIndex() const;
    int RandomSkill() const;
    /// Moves every element.
    static void RandomizeArray(std::span<int> numbers);
};

/// One chosen attack or skill, as soon as it can begin.
class StateEXAttack : public CharState {
public:
    enum class EAttackType { None, NormalAttack, Skill1, Skill2, SKill3 };

    using CharState::CharState;

    void Enter() override { start = done = false; }
    void Behavior() override;

    EAttackType eAttackType = EAttackType::None;
    /// The command has been given, and its motion is over. Both are set when it is given up for lack of a target.
    bool start = false, done = false;

private:
    void StartAttack();
};

/// One roll toward a destination, or toward the first corner of the way there.
class StatDodge : public CharState {
public:
    StatDodge(Action condition, CharAI& ai, Destination destination);

    void Enter() override;
    void Behavior() override;
    void Leave() override;

    /// `done` also when it has been given up.
    bool start = false, done = false;

private:
    void StartDodge();
    bool IsWorthWaiting() const;
    std::optional<Vec3> FindAim(Vec3 destination);

    Destination GetTargetPosition;
    double giveUpTime = 0;
};

/// Steps backwards, and calls `End` when that motion is over or something stands behind.
class StateRecoil : public CharState {
public:
    StateRecoil(Action condition, CharAI& ai, Action end);

    void Enter() override;
    void Behavior() override;
};

/// Turns toward a point while the AI has a target.
class StateFocus : public CharState {
public:
    StateFocus(Action condition, CharAI& ai, Callback<Vec3()> point);

    void Behavior() override;

private:
    Callback<Vec3()> GetTargetPosition;
};

class StateEmo : public CharState {
public:
    using CharState::CharState;

    void Behavior() override;
};

/// Does nothing, for any kind of AI.
class StateWait : public StateMachine::State {
public:
    using State::State;

    void Enter() override { enter.callIfSet(); }

    Action enter;
};

} // namespace States
