#pragma once
#include "game/foundation/Engine.h"

/// A watchdog: it elapses unless it is reset in time. It is a deadline on the real clock, so no thread is involved and
/// an expiry can't overtake a reset.
class GameTimer {
public:
    /// As if disposed.
    GameTimer() = default;
    explicit GameTimer(float seconds) { Initialize(seconds); }

    void Initialize(float seconds) {
        periodSeconds = seconds;
        Reset();
    }
    bool Elapsed() const { return deadline ? Clocks::real() >= *deadline : elapsedWhenStopped; }

    /// Lets the whole period run anew, also after it has elapsed or was stopped.
    void Reset() {
        if (periodSeconds) deadline = Clocks::real() + *periodSeconds;
    }
    /// `Elapsed` keeps its answer.
    void Stop() {
        elapsedWhenStopped = Elapsed();
        deadline.reset();
    }
    /// Stops it for good: `Reset` does nothing any more.
    void Dispose() {
        Stop();
        periodSeconds.reset();
    }

private:
    std::optional<float> periodSeconds;
    std::optional<double> deadline;
    bool elapsedWhenStopped = false;
};
