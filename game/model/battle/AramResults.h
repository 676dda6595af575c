#pragma once
#include "game/foundation/Engine.h"

class Hero;

/// A hero's tally of a battle in the lanes.
struct ARAMRecord {
    Ref<Hero> m_Hero;
    /// The other side's heroes that it has slain, and its own deaths.
    int m_iKill = 0, m_iDead = 0;
};

/// What one side has done there.
struct ARAMPlayerRecord {
    /// The leader first.
    List<ARAMRecord> heroes;
    int m_iScore = 0;
};
