#pragma once
#include "game/battle/session/rules/Manager.h"
#include "game/data/DataTypes.h"

class FightEffect;

/// Throws out the drops of one source, one after the other.
// Unfinished: all but what a monster asks.
class TreasureManager : public Component {
public:
    enum class TreasureManagerType { NORMAL, CHEST, SKILL, COUNT };

    /// Begins with what `dropInfos` holds.
    void Init(bool delayFinalOpenDoor, bool delayChestIn, CampType camp, TreasureManagerType type);
    /// A skill's heal balls.
    void Init(const Ref<FightEffect>& effect, CampType camp, TreasureManagerType type);

    FightingBehavior::DropList dropInfos;
};
