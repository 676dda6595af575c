#pragma once
#include "game/foundation/Engine.h"

/// The radius within which projectiles hit a world boss, whose collider covers only his feet.
class FlyItemArea : public Component {
public:
    float radius = 0;

private:
    static const Type description;
};
