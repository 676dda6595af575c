#pragma once
#include "game/foundation/Engine.h"

/// One visual effect that is playing.
class GameSFX : public Component {
    static const Type description;
};
