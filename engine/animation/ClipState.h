#pragma once
#include "engine/animation/AnimationClip.h"
#include "engine/animation/PoseBlender.h"

namespace engine {

/// One clip on one player: where it stands and how it plays. The settings last from one play to the next.
class ClipState final : public Object {
public:
    ClipState(std::string name, Ref<AnimationClip> clip);

    const std::string name;
    const Ref<AnimationClip> clip;

    /// Negative plays backward.
    float speed = 1;
    /// Higher layers cover lower ones, in the values that they move and as far as their weight goes.
    int layer = 0;
    /// Playing sets it to 1, a cross-fade moves it. The weights of a layer that add up to more than 1 are scaled down.
    float weight = 0;
    Wrap wrap;

    bool isPlaying() const noexcept { return playing; }
    float lengthSeconds() const { return clip->lengthSeconds; }

    /// Seconds played: it grows past the length while the clip loops or holds. A clip that has run out stays at its
    /// end until it is played again; one that was stopped is back at 0.
    float time() const noexcept { return static_cast<float>(seconds); }
    /// Jumps there without raising the events between. The next play begins there.
    void setTime(float time);
    /// The time in lengths of the clip: 1 at its first end.
    float progress() const;
    void setProgress(float lengths) { setTime(lengths * lengthSeconds()); }
    /// Moves the time on by hand, as while game time stands still. The events between are raised in this frame.
    void advance(float extraSeconds) noexcept { seconds += extraSeconds; }

private:
    friend class ClipPlayer;
    static const Type description;

    void begin();
    void halt();
    void fadeTo(float target, float fadeSeconds);
    void step(float deltaSeconds);
    bool hasFadedOut() const noexcept { return targetWeight == 0 && weight == 0; }
    bool hasRunOut() const;
    /// The events passed since the last call, in the order of passing.
    void takePassedEvents(List<Ref<ClipEvent>>& passed);

    double seconds = 0;
    double eventSeconds = 0; ///< events are raised up to here
    bool justPlaced = true;  ///< an event at exactly `eventSeconds` is still to come
    bool playing = false;
    bool spent = false; ///< it has run out, so the next play rewinds it
    int run = 0;        ///< changes with every jump and stop, which make pending events void
    float targetWeight = 1, weightPerSecond = 0;
    PoseBlender::Binding binding;
};

} // namespace engine
