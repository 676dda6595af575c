#pragma once
#include "game/foundation/Engine.h"

class ThunderEffect;

/// One room of a dungeon.
// Unfinished: all but its thunder.
class DungeonRoom : public Component {
public:
    /// Nothing unless the room is stormy.
    Ref<ThunderEffect> thunderCtrl;
};
