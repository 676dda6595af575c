#include "engine/animation/Timing.h"

namespace engine {

DESCRIBE_ENUM(TimeSource, game, real)
DESCRIBE_ENUM(Wrap, once, hold, loop, pingPong)

double wrapped(Wrap wrap, double time, double length) {
    if (length <= 0) return 0;
    if (wrap == Wrap::loop) return time - std::floor(time / length) * length;
    if (wrap == Wrap::pingPong) return std::abs(std::remainder(time, 2 * length));
    return std::clamp(time, 0.0, length);
}

} // namespace engine
