#pragma once
#include "engine/core/Core.h"

namespace engine {

/// The clock that moves a tween or a clip.
enum class TimeSource {
    game, ///< follows the time scale, and stands still in a pause
    real,
};

/// The seconds that the current frame adds to that clock.
inline float deltaSecondsOf(TimeSource source) {
    return source == TimeSource::game ? Clocks::scaled.delta() : Clocks::unscaled.delta();
}

/// What a tween or a clip does at its end.
enum class Wrap {
    once,     ///< shows its end and stops
    hold,     ///< goes on playing, and showing its end
    loop,     ///< begins again
    pingPong, ///< goes back and forth
};

/// Where in something of that length a running time lies.
double wrapped(Wrap wrap, double time, double length);

} // namespace engine
