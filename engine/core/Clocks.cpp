#include "engine/core/Clocks.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <optional>

namespace engine {

namespace {

/// Runs on while the device sleeps, as the standard library's steady clock doesn't.
double secondsSinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double secondsOnCalendar() {
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

struct ClockState {
    double startedAt = secondsSinceBoot();
    double skipped = 0;
    bool byHand = false;
    std::optional<double> serverAhead; ///< of the real clock
    double deviceAhead = 0;            ///< of the system's calendar, or of the real clock when driven by hand
    std::int64_t frame = 0;
};

ClockState& clockState() {
    static ClockState state;
    return state;
}

} // namespace

double Clocks::real() noexcept {
    const ClockState& state = clockState();
    return state.skipped + (state.byHand ? 0 : secondsSinceBoot() - state.startedAt);
}

double Clocks::server() noexcept { return clockState().serverAhead ? *clockState().serverAhead + real() : device(); }

void Clocks::setServer(double unixSeconds) noexcept { clockState().serverAhead = unixSeconds - real(); }

double Clocks::device() noexcept {
    const ClockState& state = clockState();
    return state.deviceAhead + state.skipped + (state.byHand ? 0 : secondsOnCalendar());
}

void Clocks::setDevice(double unixSeconds) noexcept { clockState().deviceAhead += unixSeconds - device(); }

std::int64_t Clocks::frame() noexcept { return clockState().frame; }

void Clocks::beginFrame(float seconds) noexcept {
    ++clockState().frame;
    if (clockState().byHand) skip(seconds);
    // Whoever waits in a time that runs back, or that no longer counts the length of a frame, waits for ever.
    constexpr float fastest = 100;
    scaled.speed = std::clamp(scaled.speed, 0.f, fastest);
    unscaled.advance(seconds);
    scaled.advance(std::min(seconds, longestGameFrameSeconds));
    battle.advance(scaled.delta());
}

void Clocks::driveByHand() noexcept {
    const double deviceNow = device();
    clockState().skipped = real();
    clockState().byHand = true;
    setDevice(deviceNow);
}

bool Clocks::isDrivenByHand() noexcept { return clockState().byHand; }

void Clocks::skip(double seconds) noexcept { clockState().skipped += seconds; }

} // namespace engine
