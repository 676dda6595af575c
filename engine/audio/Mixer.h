#pragma once
#include "engine/audio/Playback.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// Knows every sound that plays or is paused, and the volumes of their categories. It moves them on once a frame.
///
/// A `SoundClip` holds samples, and a `Playback` is one playing of a clip, in a category. A playback keeps time by
/// itself and borrows one of the device's sources while it is heard, so the game behaves the same without speakers, as
/// in a test. The game doesn't come here directly: it asks `GameSoundManager` for sounds by name.
class Mixer {
public:
    /// The ears for sounds that have a position.
    static inline Ref<SceneObject> listener;

    /// 1 until it is set.
    static float volumeOf(std::string_view category);
    static void setVolume(std::string_view category, float volume);

    /// In the order of starting; those that ended in this frame are still among them.
    static const List<Ref<Playback>>& playbacks() noexcept;

private:
    friend class Playback;
    static const FrameHook advanceHook;

    static void enlist(Playback& playback);
    static void advance();
};

} // namespace engine
