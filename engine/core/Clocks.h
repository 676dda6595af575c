#pragma once
#include <cstdint>

namespace engine {

/// A clock that moves once a frame.
class FrameClock {
public:
    /// Seconds since the start.
    double now() const noexcept { return total; }
    /// Seconds that the current frame added.
    float delta() const noexcept { return last; }
    /// Frame times are sums of floats: without a little slack, 30 frames of 1/60 s might fall short of half a second.
    bool hasReached(double time) const noexcept { return total + slackSeconds >= time; }
    static constexpr double slackSeconds = 1e-5;

    void advance(float seconds) noexcept {
        last = seconds * speed;
        total += last;
    }

    /// Seconds of this clock for each second of the clock that drives it; 0 stands still.
    float speed = 1;

private:
    double total = 0;
    float last = 0;
};

/// The five clocks of the game, and the device's calendar time.
///
/// Which one to take depends on what should hold the time up. `scaled` stands still in a pause: animation, routines,
/// cameras. `battle` also slows down with the fight's slow motion: cool-downs. `real` never stops: time-outs, and the
/// windows that open over a paused game. What the player waits for beyond the session, such as stamina, goes by
/// `server`, since the device's calendar can be changed.
class Clocks {
public:
    /// Frame time as it passed.
    static inline FrameClock unscaled;
    /// Game time: animation, routines, delayed calls. Its `speed` is the time scale. A long frame counts as a short
    /// one.
    static inline FrameClock scaled;
    /// Driven by game time; the battle stops it while it is paused.
    static inline FrameClock battle;
    /// Seconds since the start, also within a frame, while the app is paused and while the device sleeps. Never goes
    /// back.
    static double real() noexcept;
    /// Unix seconds on the server, carried on by the real clock; the device's until `setServer` is called.
    static double server() noexcept;
    static void setServer(double unixSeconds) noexcept;

    /// Unix seconds by the device's own calendar, which the player can change.
    static double device() noexcept;
    static void setDevice(double unixSeconds) noexcept;

    /// The number of the current frame; 0 before the first.
    static std::int64_t frame() noexcept;
    /// After a hitch, game time goes on by this much at most, so that nothing tunnels or skips.
    static constexpr float usualLongestGameFrameSeconds = 1.f / 3;
    static inline float longestGameFrameSeconds = usualLongestGameFrameSeconds;
    /// Game seconds between two physics steps.
    static inline float physicsStepSeconds = 0.02f;

    /// Begins a frame that comes `seconds` after the last. The frame loop calls it.
    static void beginFrame(float seconds) noexcept;
    /// From now on real, server and device time move only with the frames and by `skip`.
    static void driveByHand() noexcept;
    static bool isDrivenByHand() noexcept;
    /// Lets real, server and device time pass without a frame, as in a pause.
    static void skip(double seconds) noexcept;
};

} // namespace engine
