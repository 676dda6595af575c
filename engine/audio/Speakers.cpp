#include "engine/audio/Speakers.h"

#include "engine/audio/SoundSource.h"
#include "engine/scene/FrameLoop.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>

namespace engine {

namespace {

constexpr int sourceCount = 64;
/// A placed sound has its full volume up to this distance, and half of it at twice the distance.
constexpr float fullVolumeDistance = 5;
/// A dozen sounds may begin in one frame of a fight. This is what they need to stay below full scale, all volumes up.
constexpr float headroom = 0.6f;

struct PooledSource {
    ALuint id = 0;
    bool isLent = false;
    Ref<SoundBuffer> buffer; ///< the device refuses to delete one that a source still holds

    bool isSounding() const {
        ALint state = AL_STOPPED;
        alGetSourcei(id, AL_SOURCE_STATE, &state);
        return state == AL_PLAYING;
    }
    void silence() {
        alSourceStop(id);
        alSourcei(id, AL_BUFFER, 0);
        buffer = nullptr;
    }
};

struct SoundDevice {
    ALCdevice* handle = nullptr;
    ALCcontext* context = nullptr;
    int number = 0; ///< changes at closing: sources and buffers of an earlier device are void
    PooledSource sources[sourceCount];
} soundDevice;

bool takeOver(ALCdevice* handle, const ALCint* attributes) {
    if (!handle) return false;
    soundDevice.context = alcCreateContext(handle, attributes);
    if (!soundDevice.context) {
        alcCloseDevice(handle);
        return false;
    }
    soundDevice.handle = handle;
    alcMakeContextCurrent(soundDevice.context);
    alListenerf(AL_GAIN, headroom);
    for (PooledSource& source : soundDevice.sources) {
        alGenSources(1, &source.id);
        alSourcei(source.id, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(source.id, AL_REFERENCE_DISTANCE, fullVolumeDistance);
    }
    return true;
}

const FrameHook closeSpeakers(FramePhase::shutdown, Speakers::close);

} // namespace

void Speakers::open() {
    close();
    if (!takeOver(alcOpenDevice(nullptr), nullptr)) logInfo("There is no sound device; the game stays silent.");
}

Result<> Speakers::openLoopback() {
    close();
    const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                             ALC_FLOAT_SOFT,           ALC_FREQUENCY,   loopbackSampleRate,
                             ALC_OUTPUT_LIMITER_SOFT,  ALC_FALSE,       0};
    if (!takeOver(alcLoopbackOpenDeviceSOFT(nullptr), format)) return Failure{"There is no loopback sound device."};
    return {};
}

void Speakers::close() {
    if (!isOpen()) return;
    ++soundDevice.number;
    for (PooledSource& source : soundDevice.sources) {
        alDeleteSources(1, &source.id);
        source = {};
    }
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(soundDevice.context);
    alcCloseDevice(std::exchange(soundDevice.handle, nullptr));
}

bool Speakers::isOpen() noexcept { return soundDevice.handle; }

void Speakers::setSuspended(bool suspended) {
    if (!isOpen()) return;
    if (suspended) alcDevicePauseSOFT(soundDevice.handle);
    else alcDeviceResumeSOFT(soundDevice.handle);
}

List<float> Speakers::listen(float seconds) {
    List<float> samples(2 * roundHalfAway(seconds * loopbackSampleRate));
    alcRenderSamplesSOFT(soundDevice.handle, samples.begin(), samples.size() / 2);
    return samples;
}

Ref<SoundBuffer> SoundBuffer::of(SoundClip& clip) {
    if (clip.buffer) return clip.buffer->deviceNumber == soundDevice.number ? clip.buffer : nullptr;
    const std::optional<SoundClip::Samples> samples = clip.takeSamples();
    if (!samples) return nullptr;

    clip.buffer = make<SoundBuffer>();
    clip.buffer->deviceNumber = soundDevice.number;
    alGenBuffers(1, &clip.buffer->id);
    alBufferData(clip.buffer->id, clip.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples->data(),
                 samples->size() * sizeof(std::int16_t), clip.sampleRate);
    return clip.buffer;
}

SoundBuffer::~SoundBuffer() {
    if (deviceNumber == soundDevice.number) alDeleteBuffers(1, &id);
}

void SoundSource::sound(SoundClip& clip, double atSeconds, bool loops, float gain, std::optional<Vec3> place) {
    if (!Speakers::isOpen()) return;
    const bool begins = !isHeld();
    if (begins) {
        const Ref<SoundBuffer> buffer = SoundBuffer::of(clip);
        const auto isFree = [](const PooledSource& source) { return !source.isLent && !source.isSounding(); };
        PooledSource* source =
            buffer ? std::ranges::find_if(soundDevice.sources, isFree) : std::end(soundDevice.sources);
        if (source == std::end(soundDevice.sources)) return;
        source->silence();
        source->isLent = true;
        source->buffer = buffer;
        alSourcei(source->id, AL_BUFFER, buffer->id);
        alSourcef(source->id, AL_SEC_OFFSET, static_cast<float>(atSeconds));
        slot = source - soundDevice.sources;
        deviceNumber = soundDevice.number;
    }

    const ALuint id = soundDevice.sources[slot].id;
    const Vec3 at = place.value_or(Vec3());
    alSourcei(id, AL_LOOPING, loops);
    alSourcef(id, AL_GAIN, gain);
    alSource3f(id, AL_POSITION, at.x, at.y, -at.z); // the device's space is right-handed
    if (begins) alSourcePlay(id);
}

void SoundSource::cutOff() {
    if (isHeld()) soundDevice.sources[slot].silence();
    ringOut();
}

void SoundSource::ringOut() {
    if (isHeld()) soundDevice.sources[slot].isLent = false;
    slot = -1;
}

bool SoundSource::isHeld() const { return slot >= 0 && deviceNumber == soundDevice.number; }

} // namespace engine
