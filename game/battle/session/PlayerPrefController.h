#pragma once
#include "game/foundation/Engine.h"

/// The checkpoint from which an interrupted battle goes on.
// Unfinished: all but deleting it.
class PlayerPrefController : public Component {
public:
    static void ClearAllData();
};
