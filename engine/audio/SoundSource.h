#pragma once
#include "engine/audio/SoundClip.h"

// The device's side of clips and playbacks. Internal to the audio layer.
namespace engine {

/// A clip's samples in the sound device.
class SoundBuffer final : public Object {
public:
    /// Made on first use; nothing while the clip is still being unpacked.
    static Ref<SoundBuffer> of(SoundClip& clip);
    ~SoundBuffer() override;

    unsigned id = 0;

private:
    int deviceNumber = 0;
};

/// One of the device's pooled sources, lent to a playback.
class SoundSource {
public:
    SoundSource() = default;
    SoundSource(const SoundSource&) = delete;
    ~SoundSource() { cutOff(); }

    /// Starts the clip at that time, unless it is sounding already. Does nothing without a device, while the clip
    /// isn't ready, or when every source is taken. `place` is relative to the listener.
    void sound(SoundClip& clip, double atSeconds, bool loops, float gain, std::optional<Vec3> place);
    /// Both give the source back. The device runs a little behind the frames, so a sound that is over rings out.
    void cutOff();
    void ringOut();

private:
    bool isHeld() const;

    int slot = -1;
    int deviceNumber = 0;
};

} // namespace engine
