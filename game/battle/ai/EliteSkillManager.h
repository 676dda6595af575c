#pragma once
#include "game/foundation/Engine.h"

/// Deals out the random skills of a round's elite monsters.
class EliteSkillManager {
public:
    enum class EType {
        Same,      ///< one set for all elites
        Different, ///< a draw for each
    };
};
