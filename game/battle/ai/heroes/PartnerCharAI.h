#pragma once
#include "game/battle/ai/core/CharAI.h"
#include "game/battle/ai/core/StateMachine.h"

/// A companion. It keeps a little behind the player's hero and out of the others' way, until somebody gives it a
/// target; that it fights until it is dead.
class PartnerCharAI : public CharAI {
public:
    void Init() override;
    /// Takes the nearest living one, or none.
    void RamdonTarget(const ActorList& candidates) { SetTarget(NearestLiving(candidates)); }
    /// A place in its zone behind the player's hero, with that much room between them; its own when there is none.
    Vec3 GetParterPosition(float room) const { return GetParterPosition_(-3, -15, room); }
    /// Tries the directions between the two, in tens of degrees from straight behind.
    Vec3 GetParterPosition_(int from, int to, float room) const;
    bool HavePC() const { return OverlapsTeamMember(); }

    void Reset() override;
    void BlockHandle(BlockHandleType) override { CorrectMachine().GetCurrentState()->BlockHandle(); }

private:
    static const Type description;

    void update() override;

    StateMachine& CorrectMachine() { return isFighting ? combat : movement; }
    /// Between its body and that of the player's hero; 0 without one.
    float GapToLeader() const;
    Vec3 GetParterPositionFollow(Grid*& /*cell*/) { return GetParterPosition(0); }
    Vec3 GetParterPositionFlee(Grid*& /*cell*/) { return GetParterPosition(2.5f); }
    void WaitCondition();
    void FollowCondition();
    void FleeCondition();
    void StopCondition();
    void WaitConditionB();

    StateMachine movement, combat;
    bool isFighting = false;
    /// How long it has stood after a walk, and how long it will.
    float _stopTime = 0, stopTime = 1;
};
