#pragma once
#include "game/battle/session/rules/PVP.h"

namespace FightingBehavior {

/// The rules of the fight in up to three duels, of which a side has to win two.
class PVP2 : public PVP {
public:
    /// Gives the point when this death has ended the duel.
    void OnPCDead(const Ref<PCController>& hero);

    int count = 0; ///< the duel, from 0
    int playerPoint = 0, enemyPoint = 0;

private:
    static const Type description;

    void BindMethods() override;
    bool IsDuelDecided() const { return playerPoint + enemyPoint > count; }
    void _OnPCDeadEnd(const Ref<PCController>& hero);
    /// Destroys both teams, and creates the next.
    Routine DAndC();

    bool isChangingDuel = false;
};

} // namespace FightingBehavior
