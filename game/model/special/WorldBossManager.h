#pragma once
#include "game/foundation/Engine.h"

/// The player's fight against the boss that all players of a server share.
class WorldBossManager : public Record {
public:
    int PlayerDamage = 0; ///< dealt in the current battle
    // Unfinished: the record's own class; nothing sets it yet.
    Ref<Record> BossRecord;
};
