#include "game/fx/cameras/AxisShake.h"

namespace {

constexpr Vec3 jolts[] = {{1, 0, 0.5f},
                          {-0.35f, 0.105f, 0.7f},
                          {0.378f, 0.908f, -0.7f},
                          {0.951f, -0.309f, 0.4f},
                          {0.114f, -0.4f, 0.3f},
                          {-0.76f, 0.5f, 0},
                          {0.49f, -0.588f, -0.3f},
                          {-0.73f, -0.89f, -0.4f},
                          {0.669f, 0.743f, 0},
                          {0.08f, -0.809f, 0.1f},
                          {0.5f, 0.866f, -0.9f},
                          {-0.47f, -0.114f, 0.4f},
                          {0.309f, 0.51f, 0.7f},
                          {-0.208f, 0.28f, -0.3f},
                          {-0.75f, 0.095f, 0.8f},
                          {0, 0.4f, -0.2f},
                          {-0.104f, -0.55f, -0.7f},
                          {0.308f, 0.278f, 0.2f},
                          {-0.309f, 0.41f, -0.7f},
                          {0.407f, 0.214f, -0.3f},
                          {0.5f, -0.466f, 0},
                          {0.88f, -0.59f, 0.6f},
                          {0.369f, 0.243f, -0.3f},
                          {-0.743f, 0.269f, 0.57f},
                          {-0.29f, -0.18f, 0.32f},
                          {0.86f, -0.5f, -0.42f},
                          {0.24f, 0.207f, 0.7f},
                          {-0.81f, -0.79f, -0.32f},
                          {-0.21f, 0.208f, -0.89f},
                          {-0.9f, -0.55f, 0.4f}};

constexpr Vec3 axesByMode[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {1, 1, 0}, {1, 0, 1}, {0, 1, 1}, {1, 1, 1}};

/// A shake without a fade-out goes on this much longer at its full size.
constexpr float abruptEndSeconds = 0.03f;

} // namespace

void AxisShake::Start(Mode mode, float fadeInSeconds, float holdSeconds, float fadeOutSeconds, float amplitude,
                      float secondsPerJolt) {
    const auto index = static_cast<std::size_t>(mode);
    m_on = true;
    m_axes = index < std::size(axesByMode) ? axesByMode[index] : Vec3();
    m_secondsPerJolt = secondsPerJolt;
    if (fadeInSeconds <= 0) m_amplitude = amplitude;
    m_gainPerSecond = fadeInSeconds > 0 ? amplitude / fadeInSeconds : 0;
    m_lossPerSecond = fadeOutSeconds > 0 ? std::fabs(amplitude) / fadeOutSeconds : 0;
    m_fadeInLeft = fadeInSeconds;
    m_holdLeft = holdSeconds;
    m_fadeOutLeft = fadeOutSeconds == 0 ? abruptEndSeconds : fadeOutSeconds;
}

void AxisShake::Stop() {
    m_on = false;
    m_amplitude = 0;
}

Vec3 AxisShake::Advance(float seconds) {
    m_secondsOnJolt += seconds;
    if (m_secondsOnJolt >= m_secondsPerJolt) {
        m_secondsOnJolt = 0;
        m_jolt = (m_jolt + 1) % std::ssize(jolts);
    }
    AdvanceAmplitude(seconds);
    return jolts[m_jolt] * m_axes * m_amplitude;
}

void AxisShake::AdvanceAmplitude(float seconds) {
    if (m_fadeInLeft > 0) {
        m_fadeInLeft -= seconds;
        m_amplitude += seconds * m_gainPerSecond;
    } else if (m_holdLeft > 0) {
        m_holdLeft -= seconds;
    } else {
        m_fadeOutLeft -= seconds;
        m_amplitude = moveToward(m_amplitude, 0, seconds * m_lossPerSecond);
    }
}
