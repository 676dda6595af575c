#pragma once
#include "engine/assets/Asset.h"

#include <future>
#include <vector>

namespace engine {

class SoundBuffer;

/// A recorded sound in one or two channels, from an ".ogg" file or a ".wav" file of 16 bits.
class SoundClip final : public Asset {
public:
    /// The channels take turns.
    using Samples = std::vector<std::int16_t>;

    SoundClip(Samples samples, int channels, int sampleRate);
    /// The file is unpacked only when the sound is first heard.
    static Result<Ref<SoundClip>> fromOgg(std::string bytes);
    static Result<Ref<SoundClip>> fromWav(std::string_view bytes);

    float lengthSeconds() const noexcept { return static_cast<float>(frameCount) / sampleRate; }

    const int channels;
    const int sampleRate;

private:
    friend class SoundBuffer;
    static const Type description;

    /// Hands the samples over, once. A long file is unpacked on a worker thread: nothing until that is done.
    std::optional<Samples> takeSamples();

    std::int64_t frameCount;
    Samples samples;
    std::string packed;
    std::future<Samples> unpacking;
    Ref<SoundBuffer> buffer; ///< its copy in the sound device
};

} // namespace engine
