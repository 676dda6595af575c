#pragma once

// The members of a dungeon's files. docs/dungeons.md tells what each holds.

/// Where something stands; the entries below that have a place share these.
struct PlaceKey {
    static constexpr const char *Pos = "Pos", *Forward = "Forward", *Rotation = "Rotation", *Scale = "Scale";
    static constexpr const char* ModelName = "ModelName";
};

struct DungeonDataKey : PlaceKey {
    static constexpr const char *DungeonID = "DungeonID", *LevelID = "LevelID", *Rooms = "Rooms", *Rounds = "Rounds";
    static constexpr const char *StartRoom = "StartRoom", *StartExitID = "StartExitID";
    static constexpr const char *EndRoom = "EndRoom", *EndExitID = "EndExitID";
    static constexpr const char *RenderSetting = "RenderSetting", *DObjectCount = "DObjectCount";
};

struct RoomDataKey : PlaceKey {
    static constexpr const char *RoomID = "RoomID", *EnemyGroupID = "EnemyGroupID", *Exits = "Exits";
    static constexpr const char *Chests = "Chests", *Dobjects = "Dobjects", *Traps = "Traps", *Mines = "Mines";
    static constexpr const char *RoomObjects = "RoomObjects", *Characters = "Characters";
    static constexpr const char *BuffItemCreaters = "BuffItemCreaters", *FinishPositions = "FinishPositions";
    static constexpr const char *UseCutsceneObject = "UseCutsceneObject", *StartDelay = "StartDelay";
    static constexpr const char *RainSetting = "RainSetting", *UseSkybox = "Skybox";
};

struct RoomExitDataKey : PlaceKey {
    static constexpr const char *ExitID = "ExitID", *TargetRoomID = "TargetRoomID", *TargetExitID = "TargetExitID";
    static constexpr const char *DoorName = "DoorName", *PoseID = "PoseID", *ConnectID = "ConnectID";
};

struct LobbyCharacterKeys : PlaceKey {
    static constexpr const char *LobbyCharacterType = "LobbyCharacterType", *ShapeType = "ShapeType";
    static constexpr const char *PoseID = "PoseID", *Move = "Move", *HUDPos = "HUDPos";
    static constexpr const char *AudioRadius = "AudioRadius", *SoundFile = "SoundFile";
};

struct DungeonObjectDataKey : PlaceKey {};

struct DungeonTrapDataKey : PlaceKey {
    static constexpr const char *CanBeAttackaIndex = "CanBeAttackaIndex", *CanBeAttacka = "CanBeAttacka";
    static constexpr const char *RoadNumber = "RoadNumber", *MonsterID = "MonsterID", *Camp = "Camp";
    static constexpr const char *AttackMode = "AttackMode", *DelayTime = "DelayTime", *atkCount = "atkCount";
    static constexpr const char* PerTime = "PerTime";
    static constexpr const char *BoxColliderCenter = "BoxColliderCenter", *BoxColliderSize = "BoxColliderSize";
};

struct DungeonBuffItemCreaterDataKey : PlaceKey {
    static constexpr const char *BuffItemIDs = "BuffItemIDs", *WaitingTime = "WaitingTime";
};

struct DungeonChestDataKey : PlaceKey {
    static constexpr const char *ChestType = "ChestType", *BelongToRoomID = "BelongToRoomID", *Children = "Children";
};

struct DungeonDObjectDataKey : PlaceKey {
    static constexpr const char *DObjectType = "DObjectType", *MaxRandomCount = "MaxRandomCount";
    static constexpr const char *Children = "Children", *MonsterID = "MonsterID";
};
