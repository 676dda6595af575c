#include "engine/audio/Playback.h"

#include "engine/audio/Mixer.h"

namespace engine {

DESCRIBE(Playback, play, pause, stop, isPlaying, gain)

void Playback::play(float delaySeconds) {
    if (!clip || heading == Phase::playing) return;
    if (heading == Phase::ended) {
        source.cutOff();
        playedSeconds = 0;
    }
    const bool wasSounding = isPlaying() && heading == Phase::paused;
    delayLeftSeconds = wasSounding ? 0 : delaySeconds;
    envelope.fadeTo(1, wasSounding ? delaySeconds : 0);
    phase = heading = Phase::playing;
    Mixer::enlist(*this);
    sound();
}

float Playback::gain() const { return clamp01(volume.level() * envelope.level() * Mixer::volumeOf(category)); }

void Playback::fadeOut(Phase next, float fadeSeconds) {
    if (heading == Phase::ended && (fadeSeconds > 0 || next == Phase::paused)) return;
    heading = next;
    envelope.fadeTo(0, isPlaying() && delayLeftSeconds <= 0 ? fadeSeconds : 0);
    settle();
}

void Playback::settle() {
    if (heading == Phase::playing || envelope.level() > 0) return;
    phase = heading;
    source.cutOff();
}

void Playback::advance(float seconds) {
    volume.advance(seconds);
    if (!isPlaying()) return;
    envelope.advance(seconds);
    settle();
    if (!isPlaying()) return;

    if (delayLeftSeconds > 0) {
        delayLeftSeconds -= seconds + FrameClock::slackSeconds;
        return sound();
    }
    const double length = clip->lengthSeconds();
    playedSeconds += seconds;
    if (loops && length > 0) playedSeconds = std::fmod(playedSeconds, length);
    if (playedSeconds < length) return sound();
    phase = heading = Phase::ended;
    source.ringOut();
}

void Playback::sound() {
    if (delayLeftSeconds > 0) return;
    std::optional<Vec3> place;
    if (const Ref<SceneObject>& listener = Mixer::listener; listener && position)
        place = listener->rotation().inverse() * (*position - listener->position());
    source.sound(*clip, playedSeconds, loops, gain(), place);
}

} // namespace engine
