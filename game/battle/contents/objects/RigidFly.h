#pragma once
#include "game/foundation/Engine.h"

/// On a fragment that flies off when its object breaks.
// Unfinished: all but its name.
class RigidFly : public Component {};
