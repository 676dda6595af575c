#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The banner that announces a round, in the modes that count them aloud.
class HUDGuildCopies : public Component {
public:
    /// Counted from 0. It hides itself after two seconds.
    void ShowRound(int round);

    Ref<Label> roundLabel;
    /// A dark copy below the label, which rushes in from the right as its shadow.
    Ref<Label> echo;

private:
    static const Type description;

    Routine Announce();
};
