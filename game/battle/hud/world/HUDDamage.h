#pragma once
#include "game/foundation/Engine.h"

/// Shows the numbers that pop up over actors.
// Unfinished: all but their kinds.
class HUDDamage : public Component {
public:
    enum class Type { DAMAGE, CRITICAL, HEALHP, HEALMP, HEALUC, SCORE, DEBUFF, ARMORRESIST, MAGICRESIST, COUNT };
};
