#pragma once
#include "game/battle/dungeon/placements/DungeonObject.h"

/// Where buff items appear.
class DungeonBuffItemCreater : public DungeonObject {
public:
    void InputData(const ValueMap& entry) override;

    /// One is drawn each time.
    List<int> buffItemIDs;
    /// The seconds from a pick-up to the next item.
    int waitingTime = 0;

private:
    static const Type description;
};
