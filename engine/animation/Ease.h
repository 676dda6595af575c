#pragma once

namespace engine {

/// How a movement gathers and loses speed. "In" begins slowly, "out" ends slowly.
enum class Ease {
    linear,
    in,
    out,
    inOut,
    steepIn,
    steepOut,
    steepInOut,
    overshoot, ///< swings a tenth past the end and comes back
    bounce,    ///< hits the end and rebounds three times
};

/// The share of the way that is done after a share of the time. Exactly 0 at 0 and before, exactly 1 at 1 and after.
float eased(Ease ease, float timeShare);

} // namespace engine
