#pragma once
#include "game/battle/characters/actors/IController.h"

class DungeonChest;
class DungeonRoomObjectData;

/// A chest in a room.
// Unfinished: all but what its room asks.
class ChestController : public IController {
public:
    /// Starts its drops.
    void InitTreasureManager();

    bool isOpening = false;

    void SetDungeonChest(const Ref<DungeonChest>& entry);
    void Init(int poseID);
    void SetRoomObjectData(const Ref<DungeonRoomObjectData>& record);
    void ChangeRadarTexture(int kind);
    void UnselectChest(bool resetSelection);
    bool InterAct(InterActiveInfo& info) override;

    std::string ChestType;
};
