#include "game/battle/dungeon/placements/DungeonBuffItemCreater.h"

#include "game/battle/dungeon/data/Entries.h"

DESCRIBE(DungeonBuffItemCreater, ("private"), buffItemIDs, waitingTime)

void DungeonBuffItemCreater::InputData(const ValueMap& entry) {
    using Key = DungeonBuffItemCreaterDataKey;
    DungeonObject::InputData(entry);
    for (const Value& item : Entries::Items(entry, Key::BuffItemIDs)) {
        const std::optional<int> id = parseInt(item.text());
        if (!id) throw Fault(concat("\"", Key::BuffItemIDs, "\" holds something that is no whole number"));
        buffItemIDs.add(*id);
    }
    waitingTime = Entries::Integer(entry, Key::WaitingTime);
}
