#include "game/battle/dungeon/data/DungeonRoomObjectData.h"

#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/Entries.h"

DungeonRoomObjectData::DungeonRoomObjectData(std::string roomID, std::string type, std::string objectID, CampType camp)
    : Camp(camp), ObjectID(std::move(objectID)), belongToRoomID(std::move(roomID)), objectType(std::move(type)) {}

DungeonRoomObjectData::DungeonRoomObjectData(const ValueMap& data) {
    using Key = DungeonRoomObjectDataKey;
    using namespace Entries;
    belongToRoomID = OptionalAsText(data, Key::BelongToRoomID);
    objectType = OptionalAsText(data, Key::objectType);
    if (data.contains(Key::ObjectID)) ObjectID = AsText(data, Key::ObjectID);
    if (data.contains(Key::Position)) position = DungeonEditor::LoadVector3Data(Key::Position, data);
    if (data.contains(Key::Rotation)) rotation = DungeonEditor::LoadQuaternionData(Key::Rotation, data);
    if (data.contains(Key::Scale)) scale = DungeonEditor::LoadVector3Data(Key::Scale, data);
    ReadOptional(data, Key::GoldAmount, goldAmount);
    ReadOptional(data, Key::HealPercent, healPercent);
    DropSound = OptionalAsText(data, Key::DropSoundName);
    QualitySound = OptionalAsText(data, Key::QualitySoundName);
    PickSound = OptionalAsText(data, Key::PickSoundName);
    ReadOptional(data, Key::IsOpened, isOpened);
    ReadOptional(data, Key::IsInGame, isInGame);
    ReadOptional(data, Key::IsCanInterAct, isCanInterAct);
    Camp = static_cast<CampType>(std::max(campNames.indexOf(OptionalAsText(data, Key::Camp)), 0));
}

DungeonRoomObjectData::DungeonRoomObjectData(std::string roomID, std::string itemID, const SceneObject& place,
                                             bool isHealBall, CampType camp)
    : DungeonRoomObjectData(std::move(roomID), isHealBall ? "HealBall" : "TreasureObject", std::move(itemID), camp) {
    UpdateTransform(place);
}

void DungeonRoomObjectData::UpdateTransform(const SceneObject& object) {
    position = object.position();
    rotation = object.rotation();
    scale = object.localScale();
}

void DungeonRoomObjectData::UpdateLocalTransform(const SceneObject& object) {
    position = object.localPosition();
    rotation = object.localRotation();
    scale = object.localScale();
}

ValueMap DungeonRoomObjectData::ToData() const {
    using Key = DungeonRoomObjectDataKey;
    ValueMap data{{Key::BelongToRoomID, belongToRoomID}, {Key::objectType, objectType}, {Key::ObjectID, ObjectID}};
    if (position != NoPosition) DungeonEditor::SaveVector3Data(position, Key::Position, data);
    if (rotation != Key::DefaultRot) DungeonEditor::SaveQuaternionData(rotation, Key::Rotation, data);
    if (scale != Key::DefaultSca) DungeonEditor::SaveVector3Data(scale, Key::Scale, data);
    if (goldAmount > 0) data[Key::GoldAmount] = goldAmount;
    if (healPercent > 0) data[Key::HealPercent] = healPercent;
    if (!DropSound.empty()) data[Key::DropSoundName] = DropSound;
    if (!QualitySound.empty()) data[Key::QualitySoundName] = QualitySound;
    if (!PickSound.empty()) data[Key::PickSoundName] = PickSound;
    data[Key::IsOpened] = isOpened;
    data[Key::IsInGame] = isInGame;
    data[Key::IsCanInterAct] = isCanInterAct;
    data[Key::Camp] = campNames[static_cast<int>(Camp)];
    return data;
}
