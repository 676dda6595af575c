#pragma once
#include "game/foundation/Engine.h"

class DungeonRoom;

/// The rooms of a battle or of the town.
// Unfinished: all but the current room.
class Dungeon : public Component {
public:
    Ref<DungeonRoom> CurrentRoom() const;
};
