#include "engine/animation/Tween.h"

namespace engine {

DESCRIBE(Tween, durationSeconds, delaySeconds, ease, wrap, clock, finished, stepped, playForward, playBackward, restart,
         stop, rewind, finishNow, ("private"), laps, waitedSeconds, direction)

void Tween::restart() {
    rewind();
    playForward();
}

void Tween::rewind() {
    direction = 1;
    waitedSeconds = 0;
    setProgress(0);
}

void Tween::finishNow() {
    const Ref<Tween> self = this;
    setProgress(isForward() ? 1 : 0);
    stop();
    finished();
}

float Tween::progress() const { return static_cast<float>(wrapped(wrap, laps, 1)); }

void Tween::setProgress(float share) {
    laps = clamp01(share);
    show(eased(ease, share));
}

// A tween that comes to life after the frame's updates would otherwise be drawn once with the template's value.
void Tween::whenStarted() { advance(0); }

void Tween::whenDisabled() { waitedSeconds = 0; }

void Tween::update() { advance(deltaSecondsOf(clock)); }

void Tween::play(int newDirection) {
    direction = newDirection;
    setEnabled(true);
    advance(0);
}

void Tween::advance(float seconds) {
    const double waiting = std::clamp<double>(delaySeconds - waitedSeconds, 0, seconds);
    waitedSeconds += waiting;
    if (waitedSeconds + FrameClock::slackSeconds < delaySeconds) return;

    if (durationSeconds > 0) laps += direction * (seconds - waiting) / durationSeconds;
    else laps = isForward() ? 1 : 0;
    if (wrap == Wrap::once || wrap == Wrap::hold) laps = progress();

    const double secondsLeft = (isForward() ? 1 - laps : laps) * durationSeconds;
    const bool ends = wrap == Wrap::once && secondsLeft <= FrameClock::slackSeconds;
    if (ends) laps = isForward() ? 1 : 0;
    show(eased(ease, progress()));
    stepped();
    if (ends && isPlaying()) finishNow();
}

} // namespace engine
