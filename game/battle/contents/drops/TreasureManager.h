#pragma once
#include "game/battle/session/rules/Manager.h"
#include "game/data/DataTypes.h"

class DungeonRoomObjectData;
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
    /// Puts back what lay in a room that is entered again.
    void Init(const List<Ref<DungeonRoomObjectData>>& records, CampType camp, TreasureManagerType type);
    void PickAllTreasure();
    void SaveAllTreasure(bool treasureFly);

    /// The seconds between two drops.
    float m_Interval = 0;
    FightingBehavior::DropList dropInfos;
    Ref<FightEffect> pFEffect;
};
