#include "engine/audio/Mixer.h"

namespace engine {

namespace {

List<Ref<Playback>> livePlaybacks;
Dictionary<std::string, float> categoryVolumes;

const FrameHook clearMixer(FramePhase::shutdown, [] {
    for (const Ref<Playback>& playback : livePlaybacks) playback->stop();
    livePlaybacks.clear();
    categoryVolumes.clear();
    Mixer::listener = nullptr;
});

} // namespace

const FrameHook Mixer::advanceHook(FramePhase::layout, advance);

float Mixer::volumeOf(std::string_view category) { return categoryVolumes.valueOr(category, 1); }

void Mixer::setVolume(std::string_view category, float volume) { categoryVolumes[category] = clamp01(volume); }

const List<Ref<Playback>>& Mixer::playbacks() noexcept { return livePlaybacks; }

void Mixer::enlist(Playback& playback) {
    if (!livePlaybacks.contains(&playback)) livePlaybacks.add(&playback);
}

void Mixer::advance() {
    // A sound that began in a long frame, such as one that loaded a scene, must not count as over before it is heard.
    constexpr float longestStepSeconds = 0.34f;
    const float seconds = std::min(Clocks::unscaled.delta(), longestStepSeconds);
    for (const Ref<Playback>& playback : livePlaybacks) playback->advance(seconds);
    livePlaybacks.removeIf([](const Ref<Playback>& playback) {
        return !playback->isPlaying() && (!playback->isPaused() || playback->useCount() == 1);
    });
}

} // namespace engine
