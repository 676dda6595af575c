#include "game/battle/dungeon/placements/DungeonDObject.h"

#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/contents/objects/DObjectController.h"
#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/Entries.h"
#include "game/battle/flow/ZephMainController.h"

DESCRIBE(DungeonDObject, ModelName, DObjectType, MaxRandomCount, monsterID, ("private"), Model)

void DungeonDObject::Init(const ValueMap* placement, std::string dObjectType, std::string modelName) {
    using Key = DungeonDObjectDataKey;
    DObjectType = std::move(dObjectType);
    ModelName = std::move(modelName);
    Model = &object();
    if (!placement) return;

    Model->setLocalPosition(DungeonEditor::LoadVector3Data(Key::Pos, *placement));
    if (placement->contains(Key::Forward))
        Model->setRotation(Quat::lookingAlong(DungeonEditor::LoadVector3Data(Key::Forward, *placement)));
    else if (placement->contains(Key::Rotation))
        Model->setLocalRotation(DungeonEditor::LoadQuaternionData(Key::Rotation, *placement));
    Model->setLocalScale(DungeonEditor::LoadVector3Data(Key::Scale, *placement));
    Entries::ReadOptional(*placement, Key::MonsterID, monsterID);
}

void DungeonDObject::InitInGameDobj(const Ref<DungeonRoomObjectData>& record) {
    CharMaker::InitDObject(this, ZephMainController::Instance()->Force());
    if (const auto breakable = Model->get<DObjectController>()) breakable->SetRoomObjectData(record);
}
