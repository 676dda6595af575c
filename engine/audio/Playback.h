#pragma once
#include "engine/audio/Fader.h"
#include "engine/audio/SoundSource.h"

namespace engine {

/// One playing of a sound. It follows the real clock and belongs to no scene; the `Mixer` keeps it while it plays, so
/// nobody has to hold the reference. A paused one lasts for as long as somebody does.
///
///     make<Playback>(Resources::load<SoundClip>("Sound/UI/UI_open"), "UI")->play();
class Playback : public Object {
public:
    /// One without a clip never plays.
    Playback(Ref<SoundClip> clip, std::string category) : clip(std::move(clip)), category(std::move(category)) {}

    const Ref<SoundClip> clip;
    const std::string category;
    /// From 0 to 1; the category's volume multiplies it.
    Fader volume;
    bool loops = false;
    /// In the world. Without it, or without a listener, the sound is heard everywhere alike.
    std::optional<Vec3> position;

    /// After the delay: goes on when it was paused, else starts from its beginning. One that plays is left alone.
    void play(float delaySeconds = 0);
    /// Once it is stopping, only a stop without a fade changes anything.
    void pause(float fadeSeconds = 0) { fadeOut(Phase::paused, fadeSeconds); }
    void stop(float fadeSeconds = 0) { fadeOut(Phase::ended, fadeSeconds); }

    /// Also during its delay, and until a fade-out is over.
    bool isPlaying() const noexcept { return phase == Phase::playing; }
    bool isPaused() const noexcept { return phase == Phase::paused; }
    /// It is fading out toward its end.
    bool isStopping() const noexcept { return isPlaying() && heading == Phase::ended; }
    /// Seconds into the clip.
    float time() const noexcept { return static_cast<float>(playedSeconds); }
    /// What reaches the device: its volume, its fade-out and its category's volume together.
    float gain() const;

private:
    friend class Mixer;
    static const Type description;

    enum class Phase { ended, playing, paused };

    void fadeOut(Phase next, float fadeSeconds);
    void settle();
    void advance(float seconds);
    void sound();

    Phase phase = Phase::ended;
    Phase heading = Phase::ended; ///< where it is when `envelope` has faded
    Fader envelope;
    float delayLeftSeconds = 0;
    double playedSeconds = 0;
    SoundSource source;
};

} // namespace engine
