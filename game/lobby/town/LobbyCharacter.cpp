#include "game/lobby/town/LobbyCharacter.h"

#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/Entries.h"

DESCRIBE(LobbyCharacter, ("private"), modelName, lobbyType, shapeType, PoseID, DoNotMove, SoundFile, AudioRadius,
         HUDPosVec)

void LobbyCharacter::GetData(const ValueMap& entry) {
    using Key = LobbyCharacterKeys;
    const auto text = [&entry](const char* key) { return Entries::OptionalAsText(entry, key); };
    const auto vector = [&entry](const char* key, Vec3 otherwise) {
        return entry.valueOr(key).isMap() ? DungeonEditor::LoadVector3Data(key, entry) : otherwise;
    };
    modelName = text(Key::ModelName);
    lobbyType = parseInt(text(Key::LobbyCharacterType)).value_or(lobbyType);
    object().setPosition(vector(Key::Pos, object().position()));
    object().setRotation(Quat::lookingAlong(vector(Key::Forward, object().forward())));
    object().setLocalScale(vector(Key::Scale, object().localScale()));
    shapeType = parseInt(text(Key::ShapeType)).value_or(shapeType);
    PoseID = parseInt(text(Key::PoseID)).value_or(PoseID);
    if (const std::optional<int> move = parseInt(text(Key::Move))) DoNotMove = move == 1;
    AudioRadius = parseFloat(text(Key::AudioRadius)).value_or(AudioRadius);
    SoundFile = text(Key::SoundFile);
    HUDPosVec = vector(Key::HUDPos, HUDPosVec);
}

void LobbyCharacter::Initialize3DModel(const Ref<SceneObject>& model, int poseID) {
    PoseID = poseID;
    if (model != &object()) model->setParent(&object(), Keep::localPose);
}
