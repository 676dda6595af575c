#pragma once
#include "game/foundation/Engine.h"

/// The checkpoint from which an interrupted battle goes on.
// Unfinished: all but deleting it.
class PlayerPrefController : public Component {
public:
    static void ClearAllData();
    /// For battle data that can't be used: logs the message, deletes the checkpoint and leaves a running battle.
    static void LoadingDataError(std::string_view message);

    /// As the checkpoint had it; the dungeon takes it once.
    bool IntoGoblinShowed = false;
};
