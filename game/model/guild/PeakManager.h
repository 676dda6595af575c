#pragma once
#include "game/foundation/Engine.h"

/// The contest of the player's guild with another one, on three positions: 0 up, 1 middle, 2 down.
class PeakManager : public Record {
public:
    bool m_bSignUp = false;
    Dictionary<int, int> m_PositionScore;      ///< the own guild's
    Dictionary<int, List<int>> m_HeroPosition; ///< the heroes placed on each
    List<int> m_HeroRecord;                    ///< the heroes who have fought
};
