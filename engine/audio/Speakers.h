#pragma once
#include "engine/core/Core.h"

namespace engine {

/// The sound device. Without one everything plays as usual, unheard.
class Speakers {
public:
    static constexpr int loopbackSampleRate = 44100;

    /// Opens the machine's own device. Having none is no error.
    static void open();
    /// Opens a device whose sound is fetched by `listen`.
    static Result<> openLoopback();
    /// The end of the frame loop does it too.
    static void close();
    static bool isOpen() noexcept;

    /// Silences the device and holds every sound where it is, for as long as the app is away.
    static void setSuspended(bool suspended);
    /// What a loopback device plays in the next seconds: left and right in turn, from -1 to 1.
    static List<float> listen(float seconds);
};

} // namespace engine
