#include "engine/widgets/text/Translations.h"
#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/DungeonKeys.h"
#include "game/battle/dungeon/data/Entries.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/data/CommonData.h"
#include "game/lobby/figures/LobbyCharacter.h"

// The kinds of building, and a figure's entry in the town's file.

namespace {

struct BuildingKind {
    LobbyCharacterType type;
    const char* nameKey;
    VersionControl serverSwitch;
};

constexpr BuildingKind buildingKinds[] = {
    {LobbyCharacterType::InfiniteDungeon, "UI148066", VersionControl::Dungeon},
    {LobbyCharacterType::Battle, "UI148011", VersionControl::None},
    {LobbyCharacterType::Cave, "UI148002", VersionControl::Cave},
    {LobbyCharacterType::SkyLand, "UI148010", VersionControl::Trial},
    {LobbyCharacterType::BlackSmith, "UI148006", VersionControl::Enchance},
    {LobbyCharacterType::PVP, "UI148001", VersionControl::Arena},
    {LobbyCharacterType::ARAM, "UI148003", VersionControl::ARAM},
    {LobbyCharacterType::Guild, "UI148007", VersionControl::Guild},
    {LobbyCharacterType::TradingPort, "UI148008", VersionControl::Shop},
    {LobbyCharacterType::BlackMarket, "UI148009", VersionControl::BlackShop},
    {LobbyCharacterType::Pyramid, "UI148064", VersionControl::Prell},
    {LobbyCharacterType::Jungle, "UI148065", VersionControl::None},
    {LobbyCharacterType::Expedition, "UI148004", VersionControl::Expedition},
    {LobbyCharacterType::Leaderboard, "UI148027", VersionControl::GamePost},
    {LobbyCharacterType::Summon, "UI148005", VersionControl::Gacha},
};

const BuildingKind* FindBuildingKind(LobbyCharacterType type) {
    const BuildingKind* found = std::ranges::find(buildingKinds, type, &BuildingKind::type);
    return found != std::end(buildingKinds) ? found : nullptr;
}

} // namespace

std::string LobbyCharacter::GetCharacterTypeString(LobbyCharacterType kind) {
    const BuildingKind* building = FindBuildingKind(kind);
    return building ? Translations::text(building->nameKey) : "";
}

int LobbyCharacter::ToVersionControl(LobbyCharacterType kind) {
    const BuildingKind* building = FindBuildingKind(kind);
    return building ? static_cast<int>(building->serverSwitch) : 0;
}

bool LobbyCharacter::VersionEnable(LobbyCharacterType kind) {
    return TheTables().IsVersionEnable(ToVersionControl(kind));
}

void LobbyCharacter::GetData(const ValueMap& entry) {
    using Key = LobbyCharacterKeys;
    const auto text = [&entry](const char* key) { return Entries::OptionalAsText(entry, key); };
    const auto vector = [&entry](const char* key, Vec3 otherwise) {
        return entry.valueOr(key).isMap() ? DungeonEditor::LoadVector3Data(key, entry) : otherwise;
    };
    modelName = text(Key::ModelName);
    if (const std::optional<int> kind = parseInt(text(Key::LobbyCharacterType))) lobbyType = LobbyCharacterType(*kind);
    if (const std::optional<int> move = parseInt(text(Key::Move))) DoNotMove = move == 1;
    object().setPosition(vector(Key::Pos, object().position()));
    object().setRotation(Quat::lookingAlong(vector(Key::Forward, object().forward())));
    object().setLocalScale(vector(Key::Scale, object().localScale()));
    _shapeType = parseInt(text(Key::ShapeType)).value_or(_shapeType);
    PoseID = parseInt(text(Key::PoseID)).value_or(PoseID);
    AudioRadius = parseFloat(text(Key::AudioRadius)).value_or(AudioRadius);
    SoundFile = text(Key::SoundFile);
    HUDPosVec = vector(Key::HUDPos, HUDPosVec);
}

ValueMap LobbyCharacter::ToData() {
    using Key = LobbyCharacterKeys;
    if (PoseID == -1) logWarning(object().name, "'s PoseID not setted!");
    ValueMap entry{
        {Key::ModelName, modelName}, {Key::LobbyCharacterType, static_cast<int>(lobbyType)}, {Key::PoseID, PoseID}};
    DungeonEditor::SaveVector3Data(object().position(), Key::Pos, entry);
    DungeonEditor::SaveVector3Data(object().forward(), Key::Forward, entry);
    DungeonEditor::SaveVector3Data(object().localScale(), Key::Scale, entry);
    if (const Ref<CollisionShape> own = object().get<CollisionShape>())
        entry[Key::ShapeType] = static_cast<int>(own->shapeType);
    entry[Key::Move] = DoNotMove ? 1 : 0;
    entry[Key::AudioRadius] = AudioRadius;
    if (!SoundFile.empty()) entry[Key::SoundFile] = SoundFile;
    if (const Ref<SceneObject> anchor = object().find("HUDPos")) {
        HUDPosVec = anchor->localPosition();
        DungeonEditor::SaveVector3Data(HUDPosVec, Key::HUDPos, entry);
    }
    return entry;
}

void LobbyCharacter::EditorCreate_InitShape() {
    shape = object().getOrAdd<CollisionShape>();
    shape->Init(*this, ShapeTypes::Circle, GameObjectType::CharacterNoCollision);
}
