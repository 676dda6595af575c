#pragma once
#include "game/foundation/Engine.h"

/// The arrow at the screen's edge that points to an actor out of sight.
// Unfinished: all but its switch.
class HUDTargetRadar2 : public Component {
public:
    void ToggleRadar(bool on);

    bool isTurnOn = false;
};
