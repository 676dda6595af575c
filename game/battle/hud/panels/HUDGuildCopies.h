#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The banner that announces a round.
// Unfinished: everything.
class HUDGuildCopies : public Component {
public:
    /// Counted from 0.
    void ShowRound(int round);
};
