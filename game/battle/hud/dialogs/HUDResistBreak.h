#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The banner of the slow motion in which a monster's guard breaks.
class HUDResistBreak : public Component {
public:
    void Init(std::string_view text);

    /// The words, and their echo.
    Ref<Label> label1, label2;

private:
    static const Type description;
};

/// Marks the template of the developers' dialog.
class HUDGMDialog : public Component {
    static const Type description;
};
