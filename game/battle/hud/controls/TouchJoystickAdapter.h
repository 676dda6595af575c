#pragma once
#include "game/foundation/Engine.h"

/// The stick as the battle reads it.
// Unfinished: all but its reading.
class TouchJoystickAdapter : public Component {
public:
    bool getMoving() const;
    Vec2 GetMove() const;
};
