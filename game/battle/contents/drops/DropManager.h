#pragma once
#include "game/foundation/Engine.h"

/// What the monsters, objects and chests of one battle drop.
// Unfinished: all but what the register of actors asks.
class DropManager : public Object {
public:
    static bool ContainsVesselName(std::string_view objectType);
};
