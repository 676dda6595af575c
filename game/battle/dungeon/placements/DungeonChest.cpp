#include "game/battle/dungeon/placements/DungeonChest.h"

#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/DungeonKeys.h"

DESCRIBE(DungeonChest, BelongToRoomID, ModelName, ChestType, ("private"), Model, CharAnimation)

void DungeonChest::Init(const ValueMap* placement, std::string chestType, std::string modelName,
                        std::string belongToRoomID) {
    ChestType = std::move(chestType);
    ModelName = std::move(modelName);
    BelongToRoomID = std::move(belongToRoomID);
    Model = &object();
    if (!placement) return;
    Model->setPosition(DungeonEditor::LoadVector3Data(DungeonChestDataKey::Pos, *placement));
    Model->setRotation(Quat::lookingAlong(DungeonEditor::LoadVector3Data(DungeonChestDataKey::Forward, *placement)));
    Model->setLocalScale(Vec3::one);
}

void DungeonChest::InitInGameChest(const Ref<DungeonRoomObjectData>& record, bool canInterAct) {
    CharMaker::InitChest(this, record, canInterAct);
}
