#pragma once
#include "engine/animation/Ease.h"
#include "engine/animation/Timing.h"
#include "engine/scene/Scene.h"

namespace engine {

/// Moves one value of its object between two ends. A tween plays while it is enabled, so one in a template starts
/// with its object, and one that was just added starts with the next update. At its end it disables itself and raises
/// `finished`; it stays there until it is rewound or played in the other direction.
///
/// A new kind derives from this, adds `from`, `to` and `current()`, and overrides `show`.
class Tween : public Component {
public:
    float durationSeconds = 1;
    /// Waited whenever the tween starts to play. The value is left alone meanwhile.
    float delaySeconds = 0;
    Ease ease = Ease::linear;
    Wrap wrap = Wrap::once;
    TimeSource clock = TimeSource::real;

    /// Raised at every end of a tween that plays once. Handlers stay until they are removed, and may play it again.
    Event<void()> finished;
    /// Raised in every frame in which it has moved.
    Event<void()> stepped;

    /// Goes on from where it stands, toward `to`. Without a duration and a delay it ends inside the call.
    void playForward() { play(1); }
    /// The same, toward `from`.
    void playBackward() { play(-1); }
    /// Rewinds it and plays it forward.
    void restart();
    void stop() { setEnabled(false); }
    /// Shows `from` and faces forward, with the whole delay ahead. It neither starts nor stops the tween.
    void rewind();
    /// Jumps to the end that it is heading for, stops and raises `finished`.
    void finishNow();

    bool isPlaying() const noexcept { return isEnabled(); }
    bool isForward() const noexcept { return direction > 0; }
    /// The share of the duration: 0 at `from`, 1 at `to`.
    float progress() const;
    /// Shows that moment.
    void setProgress(float share);

protected:
    /// Shows the value that lies this share of the way from `from` to `to`. An ease may overshoot 1.
    virtual void show(float share) = 0;

    void whenStarted() override;
    void whenDisabled() override;

private:
    static const Type description;

    void update() override;
    void play(int newDirection);
    void advance(float seconds);

    double laps = 0; ///< durations played; `wrap` turns it into the progress
    double waitedSeconds = 0;
    int direction = 1;
};

/// Moves an object's value from what it is now to `to`, with the object's T, which is added when missing. The tween
/// is plain again (no delay, no handlers, linear, once): adjust the one that is returned. 0 seconds set the value at
/// once and leave the tween stopped.
///
///     tweenTo<PositionTween>(*page, {0, 40, 0}, 0.3f)->finished += {this, &Book::showPage};
template<std::derived_from<Tween> T> Ref<T> tweenTo(SceneObject& object, decltype(T::to) to, float seconds) {
    const Ref<T> tween = object.getOrAdd<T>();
    tween->from = tween->current();
    tween->to = to;
    tween->durationSeconds = seconds;
    tween->delaySeconds = 0;
    tween->ease = Ease::linear;
    tween->wrap = Wrap::once;
    tween->finished.clear();
    tween->stepped.clear();
    tween->restart();
    return tween;
}

} // namespace engine
