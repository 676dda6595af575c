#pragma once
#include "game/foundation/Engine.h"

class DungeonBuffItemCreater;

/// Lets buff items appear at one place.
// Unfinished: all but its set-up.
class BuffItemCreater : public Component {
public:
    void Init(const DungeonBuffItemCreater& settings);
};
