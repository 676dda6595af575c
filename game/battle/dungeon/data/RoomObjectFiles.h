#pragma once
#include "game/foundation/Engine.h"

/// The files that list the breakable objects and traps of rooms. All travel in one template, which may lie in a
/// downloaded bundle: whoever can wait awaits `Fetch` before anything is read.
class RoomObjectFiles {
public:
    static constexpr std::string_view ContainerPath = "ScenePageData/DungeonDataContainer";

    /// Done when the container is at hand, or its download has failed or timed out; at once for one in the app.
    static Ref<Pending> Fetch();
    /// Empty, with a line in the log, when the file can't be had or read.
    static ValueMap Read(std::string_view name);
};
