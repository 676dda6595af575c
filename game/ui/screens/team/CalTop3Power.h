#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Writes the power of the player's three strongest heroes into a label, when it starts and when it is asked to.
class CalTop3Power : public Component {
public:
    /// What the account adds to the strongest counts for each of them.
    static int Total();
    void CalTop3();

    Ref<Label> teamPowerLabel;

private:
    static const Type description;

    void whenStarted() override { CalTop3(); }
};
