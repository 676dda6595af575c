#pragma once
#include "game/battle/contents/traps/TrapSettings.h"
#include "game/battle/dungeon/placements/DungeonObject.h"

/// Where a trap or a tower stands, and how it behaves there.
class DungeonTrap : public DungeonObject, public TrapSettings {
public:
    /// It may also move and size the model's trigger box.
    void InputData(const ValueMap& entry) override;

private:
    static const Type description;
};
