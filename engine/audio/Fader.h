#pragma once
#include "engine/core/maths/Numbers.h"

namespace engine {

/// A volume that moves evenly to its target.
class Fader {
public:
    explicit Fader(float level = 1) : now(level), goal(level) {}

    float level() const noexcept { return now; }
    float target() const noexcept { return goal; }

    /// At once for 0 seconds or less.
    void fadeTo(float target, float seconds) {
        goal = target;
        secondsLeft = seconds;
        advance(0);
    }
    void advance(float seconds) {
        now = seconds + 1e-5f >= secondsLeft ? goal : mix(now, goal, seconds / secondsLeft);
        secondsLeft = now == goal ? 0 : secondsLeft - seconds;
    }

private:
    float now, goal;
    float secondsLeft = 0;
};

} // namespace engine
