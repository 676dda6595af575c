#pragma once
#include "game/battle/session/rules/PVP.h"

namespace FightingBehavior {

/// The rules of the fight between formations, whose heroes come in one after the other.
class PVP3 : public PVP {
public:
    static constexpr float popDuration = 5;

    /// Whether the hero in that slot has come in.
    bool CanChangePC(int teamIndex) const { return teamIndex < index; }
    /// Starts the wait for the second heroes.
    void StartPopPC();

private:
    static const Type description;

    void BindMethods() override;
    void update() override;
    void StartPrepareCharCD() const;
    /// False when neither side has anybody left to send.
    bool PopPC();

    float popTime = -1; ///< the battle's seconds to the next entry; below 0 none is due
    int index = 1;      ///< the slot that comes in next
};

} // namespace FightingBehavior
