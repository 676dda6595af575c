#pragma once
#include "game/foundation/Engine.h"

/// Lies on the point of a hero or projectile from which caught monsters hang. It lets go of them when it is switched
/// off or destroyed, which would otherwise take them out of the battle alive.
class CatchHolder : public Component {
    static const Type description;

    void whenDisabled() override;
};
