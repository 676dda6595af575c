#pragma once
#include "game/foundation/Engine.h"

/// Holds a camera's rectangle, in shares of the screen, for whoever wants to apply it.
class CustomCameraSize : public Component {
public:
    float X = 0, Y = 0, W = 1, H = 1;

private:
    static const Type description;
};
