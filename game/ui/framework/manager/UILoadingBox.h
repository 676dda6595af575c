#pragma once
#include "game/foundation/Engine.h"

/// Marks the top of a "connecting" overlay.
class UILoadingBox : public Component {
    static const Type description;
};
