/*
 * Maps a share of the time to a share of the way, by polynomials or, for the bounce, by joined
 * parabolas.
 */
#include "engine/animation/Ease.h"

#include "engine/core/Core.h"

namespace engine {

DESCRIBE_ENUM(Ease, linear, in, out, inOut, steepIn, steepOut, steepInOut, overshoot, bounce)

namespace {

float squared(float number) { return number * number; }
float cubed(float number) { return number * number * number; }

/// A fall and three rebounds under one gravity, each half as long as the one before.
float bounced(float time) {
    // In these units the arcs are 1, 1, 0.5 and 0.25 wide, 2.75 in all, so the last rebound ends
    // at 1.
    constexpr float fall = 1 / 2.75f;
    float peak = 0, reach = fall;
    for (int rebound = 0; rebound < 3 && time > peak + reach; ++rebound) {
        // From centre to centre: half the old arc plus half the new one. The first rebound is
        // centred at 1.5 / 2.75, where the result dips to 0.75.
        peak += reach * 1.5f;
        reach /= 2;
    }
    return 1 - (squared(reach) - squared(time - peak)) / squared(fall);
}

} // namespace

float eased(Ease ease, float timeShare) {
    const float t = clamp01(timeShare);
    if (t == 0 || t == 1) return t;
    switch (ease) {
    case Ease::linear: return t;
    case Ease::in: return squared(t);
    case Ease::out: return 1 - squared(1 - t);
    case Ease::inOut: return squared(t) * (3 - 2 * t);
    case Ease::steepIn: return squared(squared(t));
    case Ease::steepOut: return 1 - squared(squared(1 - t));
    case Ease::steepInOut: return t < 0.5f ? 4 * cubed(t) : 1 - 4 * cubed(1 - t);
    // The peak is near t = 0.58, at about 1.1.
    case Ease::overshoot: return 1 + 2.7f * cubed(t - 1) + 1.7f * squared(t - 1);
    case Ease::bounce: return bounced(t);
    }
    return t;
}

} // namespace engine
