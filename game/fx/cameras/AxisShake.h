#pragma once
#include "game/foundation/Engine.h"

/// A shake along the world's axes, for the camera and for windows. It steps through a fixed table of jolts, whose size
/// fades in, holds and fades out.
class AxisShake {
public:
    enum class Mode { SHAKE_X, SHAKE_Y, SHAKE_Z, SHAKE_XY, SHAKE_XZ, SHAKE_YZ, SHAKE_XYZ };

    /// Goes on from the jolt at which the last shake ended; a fade-in adds to the size of one that still runs. A
    /// jolt lasts one frame at least.
    void Start(Mode mode, float fadeInSeconds, float holdSeconds, float fadeOutSeconds, float amplitude,
               float secondsPerJolt);
    void Stop();
    /// From `Start` to `Stop`, also once the time is up.
    bool IsOn() const { return m_on; }
    bool IsTimeUp() const { return m_fadeInLeft <= 0 && m_holdLeft <= 0 && m_fadeOutLeft <= 0; }
    /// Answers with the frame's offset from the place of rest.
    Vec3 Advance(float seconds);

private:
    void AdvanceAmplitude(float seconds);

    bool m_on = false;
    Vec3 m_axes;
    float m_amplitude = 0, m_gainPerSecond = 0, m_lossPerSecond = 0;
    float m_fadeInLeft = 0, m_holdLeft = 0, m_fadeOutLeft = 0;
    float m_secondsPerJolt = 0, m_secondsOnJolt = 0;
    int m_jolt = 0;
};
