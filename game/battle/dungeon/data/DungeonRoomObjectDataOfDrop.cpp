// Apart from the rest of the record, which the fuzzer links without the battle.
#include "game/battle/contents/drops/TreasureObject.h"
#include "game/battle/dungeon/data/DungeonRoomObjectData.h"

DungeonRoomObjectData::DungeonRoomObjectData(std::string roomID, std::string itemID,
                                             const Ref<TreasureObject>& treasure, bool isHealBall, CampType camp)
    : DungeonRoomObjectData(std::move(roomID), std::move(itemID), treasure->object(), isHealBall, camp) {
    goldAmount = treasure->gold;
    healPercent = treasure->healBallPercent;
    DropSound = treasure->DropSound;
    QualitySound = treasure->QualitySound;
    PickSound = treasure->PickSound;
    DropSoundTime = treasure->DropSoundTime;
    thisRoomTreasureController = treasure;
}
