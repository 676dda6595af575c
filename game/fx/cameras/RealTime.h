#pragma once
#include "game/foundation/Engine.h"

/// Base of the components that go on while the game is slowed or paused.
class RealTime : public Component {
public:
    /// Seconds, as of the beginning of the frame.
    static double time() { return Clocks::unscaled.now(); }
    static float deltaTime() { return Clocks::unscaled.delta(); }
};
