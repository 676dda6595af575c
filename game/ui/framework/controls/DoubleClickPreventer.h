#pragma once
#include "engine/widgets/input/Pointer.h"
#include "game/foundation/Engine.h"

/// Lets the button on its object answer one click, and then no touch or key again.
class DoubleClickPreventer : public Component, public PointerListener {
    static const Type description;

    void whenClicked(const Pointer&) override;
    Routine SwitchOff();
};
