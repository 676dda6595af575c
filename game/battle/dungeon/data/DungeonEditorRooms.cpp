#include "game/assets/ReadAssetFile.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/contents/objects/DObjectController.h"
#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/Entries.h"
#include "game/battle/dungeon/data/RoomObjectFiles.h"
#include "game/battle/session/checkpoint/PlayerPrefController.h"
#include "game/data/CommonData.h"

namespace {

/// Adds what one room needs to the two sets.
struct RoomPreload {
    void AddLight(std::string_view roomModel) const {
        for (int i = 0; i < DungeonEditor::MaxLightMapCount; ++i) {
            assets.Add(DungeonEditor::GetLightMapFarFileName(roomModel, i));
            assets.Add(DungeonEditor::GetLightMapNearFileName(roomModel, i));
        }
        assets.Add(DungeonEditor::GetLightProbesFileName(roomModel));
    }

    void AddExit(const ValueMap& exit) const {
        using Key = RoomExitDataKey;
        if (Entries::OptionalText(exit, Key::ModelName) != Entries::NoModel)
            AddModel(DungeonEditor::RoomModelPath, exit);
        DungeonEditor::AddFile(DungeonEditor::RoomModelPath, Entries::OptionalText(exit, Key::DoorName), assets);
        int poseID = 0;
        Entries::ReadOptional(exit, Key::PoseID, poseID);
        if (poseID != 0) CharMaker::PreloadAnimation(poseID, assets, sounds);
    }

    void AddObjects(const ValueMap& room) const {
        const std::string fileName = Entries::OptionalAsText(room, RoomDataKey::RoomObjects);
        const bool hasFile = !fileName.empty();
        const ValueMap objects = hasFile ? RoomObjectFiles::Read(fileName) : room;
        ForEach(objects, RoomDataKey::Dobjects, [&](const ValueMap& group) {
            const std::string model = AddModel(DungeonEditor::DobjectPath, group);
            if (model.empty()) return;
            if (!AddObjectSounds(model) && hasFile)
                logWarning("Cannot find dobjectName:", model, "in DObject Sound Table!");
            AddBreakingEffect(model);
        });
        if (hasFile)
            ForEach(objects, RoomDataKey::Traps,
                    [&](const ValueMap& trap) { AddModel(DungeonEditor::TrapPath, trap); });
    }

    void AddBreakingEffect(std::string_view model) const {
        const auto original = ReadAssetFile::Load<SceneObject>(concat(DungeonEditor::DobjectPath, model));
        if (const Ref<DObjectController> breakable = original ? original->get<DObjectController>() : nullptr)
            DungeonEditor::AddFile(DungeonEditor::SFXBSCPath, breakable->SFXFileName, assets);
    }

    /// False when the table has none.
    bool AddObjectSounds(const std::string& model) const {
        const List<TableRow> rows = TheTables().mDObjectSoundTable.GetDataList(model);
        for (const char* column : {"DeadSound", "HitSound"})
            for (const TableRow& row : rows)
                DungeonEditor::AddFile(DungeonEditor::SoundPath, row.Get(column, ""), sounds);
        return !rows.empty();
    }

    /// Answers with the model's name.
    std::string AddModel(std::string_view folder, const ValueMap& entry) const {
        const std::string model = Entries::OptionalAsText(entry, PlaceKey::ModelName);
        DungeonEditor::AddFile(folder, model, assets);
        return model;
    }

    template<class F> void ForEach(const ValueMap& holder, std::string_view key, F add) const {
        Entries::ForEachEntry(Entries::OptionalItems(holder, key), concat(place, ", ", key), add);
    }

    PreloadSet &assets, &sounds;
    std::string place;
};

bool IsFinishingRoom(const ValueMap& room) {
    const ValueList& places = Entries::OptionalItems(room, RoomDataKey::FinishPositions);
    return !places.empty() && places[0].isMap() && places[0].map().contains(PlaceKey::Pos);
}

/// Calls `add(key, room)` for every room entry.
template<class F> void ForEachRoomOf(const ValueMap& dungeonData, F add) {
    const Value rooms = dungeonData.valueOr(DungeonDataKey::Rooms);
    // A file without rooms is reported when the dungeon is built from it.
    if (!rooms.isMap()) return;
    for (const auto& entry : rooms.map()) {
        try {
            add(entry.key, std::as_const(entry.value.map()));
        } catch (const Fault& fault) {
            logError("Room ", entry.key, ": ", fault.what());
        }
    }
}

} // namespace

void DungeonEditor::MakeDungeonPreloadList(const ValueMap& dungeonData, PreloadSet& assets, PreloadSet& sounds,
                                           bool oneRoom, std::string_view startRoomID) {
    if (oneRoom && startRoomID.empty())
        return PlayerPrefController::LoadingDataError("DungeonEditor Error: Load start room id is null of empty!");
    ForEachRoomOf(dungeonData, [&](const std::string& key, const ValueMap& room) {
        if (!oneRoom || key == startRoomID) MakeRoomPreloadList_(room, assets, sounds, oneRoom);
    });
}

void DungeonEditor::MakeDungeonPreloadList(const ValueMap& dungeonData, const List<std::string>& roomIDs,
                                           PreloadSet& assets, PreloadSet& sounds) {
    ForEachRoomOf(dungeonData, [&](const std::string&, const ValueMap& room) {
        if (roomIDs.contains(Entries::AsText(room, RoomDataKey::RoomID)) && !IsFinishingRoom(room))
            MakeRoomPreloadList_(room, assets, sounds, false);
    });
}

void DungeonEditor::MakeRoomPreloadList_(const ValueMap& room, PreloadSet& assets, PreloadSet& sounds, bool oneRoom) {
    using Key = RoomDataKey;
    const RoomPreload preload{assets, sounds, concat("Room ", Entries::OptionalAsText(room, Key::RoomID))};
    const std::string model = Entries::OptionalAsText(room, Key::ModelName);
    if (!oneRoom) AddFile(RoomModelPath, model, assets);
    if (!model.empty()) preload.AddLight(model);

    Entries::ForEachEntry(Entries::Map(room, Key::Exits).values(), concat(preload.place, ", ", Key::Exits),
                          [&](const ValueMap& exit) { preload.AddExit(exit); });
    preload.AddObjects(room);
    AddFile(MaterialsPath, Entries::OptionalAsText(room, Key::UseSkybox), assets);
    preload.ForEach(room, Key::Mines,
                    [&](const ValueMap& mine) { preload.AddObjectSounds(preload.AddModel(MinePath, mine)); });
}
