#include "game/battle/dungeon/rooms/DungeonRoom.h"

#include "engine/physics/Colliders.h"
#include "engine/render/MeshRenderer.h"
#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/Entries.h"
#include "game/battle/dungeon/data/RoomObjectFiles.h"
#include "game/battle/dungeon/placements/DungeonBuffItemCreater.h"
#include "game/battle/dungeon/placements/DungeonChest.h"
#include "game/battle/dungeon/placements/DungeonDObject.h"
#include "game/battle/dungeon/placements/DungeonTrap.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/lobby/figures/LobbyCharacter.h"
#include "game/lobby/town/LobbyMain.h"

DESCRIBE(DungeonRoom, UpdateMoveToAndOpenExitDoor, Invoke_HideWallEnable, ("private"), RoomID, ModelName, EnemyGroupID,
         RoomObjectName, RoomObjectData, Scene, SceneDefault, gridSystem, DungeonAngle, startDelay, FinishPositions,
         roomCache, sceneShapes, ChestInTestShapes, monsters, pcmonsters, PlayerTowers, EnemyTowers, hasChestIn,
         chestInCtrl, treasureManagers, doorIsOpen, doorOpenEnd, finalExit, IsEndGame, isHeldForChests,
         useOutCutsceneObject, cutsceneObjectManager, triggerFirstCanInterActCutsceneObject, rainMaterial, rainManager,
         thunderCtrl, reflectionTexCtrl, lightingDataCaches, _dungeon, _Exits, _characterFolder, isReleased,
         areExitsOnGrid, exitGrids, chestFacing, dObjectMaxRandCount, treasureManagerPool, openingChest, _Skybox,
         roomMaterials)

namespace {

/// Runs `fill`, and leaves nothing of the object behind when that fails.
template<class F> void FillOrDestroy(const Ref<SceneObject>& made, F fill) {
    try {
        fill();
    } catch (const Fault&) {
        made->destroyNow();
        throw;
    }
}

/// False when there is no object.
template<class T>
bool AddPlacement(const Ref<SceneObject>& made, const Ref<SceneObject>& folder, const ValueMap& entry) {
    if (!made) return false;
    DungeonObject::AddChild(folder, made);
    FillOrDestroy(made, [&] { made->add<T>()->InputData(entry); });
    return true;
}

void CountNeededBar() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (battle && battle->GameUI) ++battle->GameUI->CurrentHUDNeed;
}

/// On two devices, the one that doesn't run the battle is sent the objects by the other.
bool IsGuestDevice() {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    return scene && scene->Networking() && !ZephMainController::Instance();
}

Ref<Material> MaterialNamedBy(const ValueMap& entry, std::string_view key) {
    const std::string name = Entries::OptionalAsText(entry, key);
    return name.empty() ? nullptr : DungeonObject::LoadAsset(concat(DungeonEditor::MaterialsPath, name)).as<Material>();
}

} // namespace

template<class F> void DungeonRoom::ForEachOf(const ValueMap& holder, std::string_view key, F create) {
    Entries::ForEachEntry(Entries::OptionalItems(holder, key), concat("Room ", RoomID, ", ", key), create);
}

void DungeonRoom::InitRoom(const ValueMap& entry, ::Dungeon& dungeon) {
    using Key = RoomDataKey;
    _dungeon = &dungeon;
    object().name = RoomID = Entries::AsText(entry, Key::RoomID);
    Entries::PlaceInWorld(object(), entry);
    lightingDataCaches = {RoomID, {}, {}, {}};
    ModelName = Entries::AsText(entry, Key::ModelName);
    Scene = object().find(ModelName);
    roomCache = dungeon.RoomsCaches.valueOr(RoomID);
    EnemyGroupID = Entries::AsText(entry, Key::EnemyGroupID);

    Entries::ForEachEntry(Entries::Map(entry, Key::Exits).values(), concat("Room ", RoomID, ", ", Key::Exits),
                          [this](const ValueMap& exit) { CreateExit_(exit); });
    ForEachOf(entry, Key::Chests, [this](const ValueMap& group) { CreateChest_(group); });
    if (!IsGuestDevice()) CreateOwnObjects(entry);

    InitSceneShadowSetting();
    Entries::ReadOptional(entry, Key::UseCutsceneObject, useOutCutsceneObject);
    rainMaterial = MaterialNamedBy(entry, Key::RainSetting);
    SetSkyboxMaterial(MaterialNamedBy(entry, Key::UseSkybox));
    if (entry.contains(Key::StartDelay)) startDelay = static_cast<float>(Entries::Integer(entry, Key::StartDelay));

    ForEachOf(entry, Key::Mines, [this](const ValueMap& mine) {
        AddPlacement<DungeonMine>(DungeonObject::CreateObject(mine, DungeonEditor::MinePath), MineFolder(), mine);
    });
    ForEachOf(entry, Key::BuffItemCreaters, [this](const ValueMap& place) {
        AddPlacement<DungeonBuffItemCreater>(SceneObject::create("BuffItemCreater"), BuffItemCreaterFolder(), place);
    });
}

void DungeonRoom::CreateOwnObjects(const ValueMap& entry) {
    using Key = RoomDataKey;
    RoomObjectName = Entries::OptionalAsText(entry, Key::RoomObjects);
    if (!RoomObjectName.empty()) RoomObjectData = LoadRoomData();
    const ValueMap& objects = entry.contains(Key::RoomObjects) ? RoomObjectData : entry;
    ForEachOf(objects, Key::Dobjects, [this](const ValueMap& group) { CreateDObject_(group); });
    ForEachOf(objects, Key::Traps, [this](const ValueMap& trap) {
        if (AddPlacement<DungeonTrap>(DungeonObject::CreateObject(trap, DungeonEditor::TrapPath), TrapFolder(), trap))
            CountNeededBar();
    });
    ForEachOf(entry, Key::Characters, [this](const ValueMap& character) {
        const Ref<SceneObject> figure = DungeonObject::CreateObject(character, DungeonEditor::ModelPath);
        if (!figure) return;
        DungeonObject::AddChild(characterFolder(), figure);
        FillOrDestroy(figure, [&] { figure->add<LobbyCharacter>()->GetData(character); });
    });
    CreateFinishPositions(entry);
}

void DungeonRoom::CreateExit_(const ValueMap& entry) {
    if (!entry.contains(RoomExitDataKey::ModelName)) return;
    const Ref<SceneObject> exit = SceneObject::create("Exit", &object());
    // Without its looks it still leads on.
    const auto addModel = [this, &exit](const std::string& name) {
        const std::string path = concat(DungeonEditor::RoomModelPath, name);
        const Ref<SceneObject> model = instantiate(DungeonObject::LoadAsset(path).as<SceneObject>(), exit);
        if (!model) return logError("Room ", RoomID, ", ", RoomDataKey::Exits, ": there is no model ", path);
        model->name = name;
        model->setLocalPosition({});
    };
    FillOrDestroy(exit, [&] {
        const std::string model = Entries::AsText(entry, RoomExitDataKey::ModelName);
        const std::string door = Entries::OptionalText(entry, RoomExitDataKey::DoorName);
        if (model != Entries::NoModel) addModel(model);
        if (!door.empty()) addModel(door);
        exit->add<DungeonRoomExit>()->InitExit(entry);
    });
}

void DungeonRoom::CreateChest_(const ValueMap& entry) {
    using Key = DungeonChestDataKey;
    if (!entry.contains(Key::ModelName) || !_dungeon->hasChestData) return;
    const std::string type = Entries::AsText(entry, Key::ChestType);
    const ValueList& placements = Entries::Items(entry, Key::Children);
    const Ref<SceneObject> group = SceneObject::create(type, chestFolders());

    // Chests are numbered by their order, so the object of a malformed one stays, with nothing on it.
    for (int i = 0; i < placements.size(); ++i) {
        const Ref<DungeonChest> chest = SceneObject::create("Chest", group)->add<DungeonChest>();
        try {
            chest->Init(&placements[i].map(), type, "Chest", Entries::AsText(entry, Key::BelongToRoomID));
        } catch (const Fault& fault) {
            logError("Room ", RoomID, ", chest ", i + 1, " of type ", type, ": ", fault.what());
            chest->destroyNow();
        }
    }
}

void DungeonRoom::CreateDObject_(const ValueMap& entry) {
    using Key = DungeonDObjectDataKey;
    if (!entry.contains(Key::ModelName)) return;
    const std::string model = Entries::AsText(entry, Key::ModelName), type = Entries::AsText(entry, Key::DObjectType);
    const int count = Entries::Integer(entry, Key::MaxRandomCount);
    const ValueList& placements = Entries::Items(entry, Key::Children);
    const Ref<SceneObject> group = SceneObject::create(type, DobjectFolders());
    FillOrDestroy(group, [&] { Entries::PlaceInParent(*group, entry); });
    dObjectMaxRandCount.add(count);

    Entries::ForEachEntry(placements, concat("Room ", RoomID, ", group ", type), [&](const ValueMap& placement) {
        const Ref<SceneObject> slot = SceneObject::create(model, group);
        FillOrDestroy(slot, [&] { slot->add<DungeonDObject>()->Init(&placement, type, model); });
        CountNeededBar();
    });
}

void DungeonRoom::CreateFinishPositions(const ValueMap& entry) {
    int filled = 0;
    bool hasEnded = false;
    ForEachOf(entry, RoomDataKey::FinishPositions, [&](const ValueMap& placement) {
        hasEnded |= placement.empty() || filled == FinishPositions.size();
        if (hasEnded) return;
        const Ref<SceneObject> place = SceneObject::create(concat("FinishPosition_", filled), &object());
        FillOrDestroy(place, [&] { Entries::PlaceInWorld(*place, placement); });
        FinishPositions[filled++] = place;
    });
}

void DungeonRoom::CreateBarePlane() {
    constexpr Vec3 size{10, 0.01f, 10};
    const Ref<SceneObject> plane = SceneObject::create("Plane");
    plane->setLocalScale(size);
    plane->add<MeshRenderer>()->mesh = Mesh::cube();
    plane->add<BoxCollider>();
}

ValueMap DungeonRoom::LoadRoomData_Static(std::string_view name) { return RoomObjectFiles::Read(name); }

Ref<SceneObject> DungeonRoom::Folder(std::string_view name) {
    for (const Ref<SceneObject>& child : object().children())
        if (child != Scene && containsText(child->name, name)) return child;
    // Objects are placed within a folder as they are in the world, whatever the room's own place.
    const Ref<SceneObject> folder = SceneObject::create(std::string(name));
    folder->setParent(&object());
    return folder;
}

Ref<SceneObject> DungeonRoom::characterFolder() {
    if (_characterFolder) return _characterFolder;
    const Ref<LobbyMain> town = LobbyMain::Instance();
    if (!town) return _characterFolder = Folder("Characters");
    return town->MotionCharacterCollecter = _characterFolder = SceneObject::create("MotionCharacterCollecter");
}

void DungeonRoom::ConnectRoom(const ValueMap& entry) {
    _Exits = object().allBelow<DungeonRoomExit>(Search::includeInactive);
    const ValueMap& exits = Entries::Map(entry, RoomDataKey::Exits);
    for (const Ref<DungeonRoomExit>& exit : _Exits) exit->ConnectExit(Entries::Map(exits, exit->ExitID()));
}

void DungeonRoom::DisconnectRoom() {
    for (const Ref<DungeonRoomExit>& exit : _Exits) exit->TargetExit = nullptr;
}

RoomCache DungeonRoom::ReleaseRoom() {
    SetWaveDone();
    isReleased = true;
    // The next room is set up on the same spot, often within this frame: its casts must not meet these floors.
    object().setActive(false);
    object().destroy();
    return {RoomID, true};
}

Ref<DungeonRoomExit> DungeonRoom::GetExit(std::string_view exitID) const {
    const Ref<SceneObject>* exit =
        object().children().findIf([exitID](const Ref<SceneObject>& child) { return child->name == exitID; });
    return exit ? (*exit)->get<DungeonRoomExit>() : nullptr;
}

int DungeonRoom::iRoomCount() const {
    const int id = parseInt(object().name).value_or(0);
    return _dungeon->LevelID > 0 ? id % _dungeon->LevelID : id;
}

int DungeonRoom::RoomLeft() const { return _dungeon->iEndRoomCount() - iRoomCount(); }
