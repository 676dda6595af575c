#pragma once
#include "game/foundation/Engine.h"

class DungeonRoom;

/// The rooms of a battle or of the town.
// Unfinished: all but the current room.
class Dungeon : public Component {
public:
    enum class RoomState { ChangingRoom, Normal };

    void Init(const ValueMap& data, bool isBattleScene);
    Ref<DungeonRoom> CurrentRoom() const;

    RoomState State = RoomState::Normal;
    /// The open door that the player's hero touches.
    Ref<SceneObject> CollisionWithDoor;
    /// A treasure goblin is about.
    bool intoGoblinNow = false;
};
