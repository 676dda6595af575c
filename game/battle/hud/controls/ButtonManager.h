#pragma once
#include "game/foundation/Engine.h"

/// Lets lessons switch the HUD's buttons on and off.
// Unfinished: all but what the monsters' AI asks.
class ButtonManager : public Object {
public:
    bool IsEnableAllButton() const;
};
