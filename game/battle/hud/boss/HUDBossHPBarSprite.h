#pragma once
#include "game/foundation/Engine.h"

/// The large bar of a boss, at the top of the screen.
// Unfinished: its base, and all but the refill of the resist gauge.
class HUDBossHPBarSprite : public Component {
public:
    /// From 0 to 1.
    void ResistBarChargingEffect(float timePass);
};
