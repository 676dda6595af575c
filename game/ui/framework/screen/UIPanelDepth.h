#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Puts the panel on its object that many steps in front of the panel above, when it starts.
class UIPanelDepth : public Component {
public:
    int Depth = 1;

private:
    static const Type description;

    void whenStarted() override;
};
