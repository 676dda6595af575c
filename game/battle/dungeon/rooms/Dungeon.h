#pragma once
#include "game/foundation/Engine.h"

class DungeonRoom;

/// The rooms of a battle or of the town.
// Unfinished: all but the current room.
class Dungeon : public Component {
public:
    void Init(const ValueMap& data, bool isBattleScene);
    Ref<DungeonRoom> CurrentRoom() const;
};
