#pragma once
#include <string>

/// What is remembered of a room that the party has left.
struct RoomCache {
    std::string RoomID;
    /// All its rounds have been fought.
    bool Wave_Done = false;
};
