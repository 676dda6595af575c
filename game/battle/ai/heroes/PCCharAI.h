#pragma once
#include "game/battle/ai/core/CharAI.h"

/// An AI that only knows whom its hero would fight, and does nothing by itself.
class PCCharAI : public CharAI {
public:
    void Init() override;
    /// Takes the nearest living one, or none.
    void RamdonTarget(const ActorList& candidates) { SetTarget(NearestLiving(candidates)); }
    /// Takes the room's nearest living monster. The player's hero only lets go of a dead target.
    void GetTarget();
    /// It stands in another hero of the party.
    bool HavePC() const { return OverlapsTeamMember(); }
    void BlockHandle(BlockHandleType) override {}

private:
    static const Type description;
};
