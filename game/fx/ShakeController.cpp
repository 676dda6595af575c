#include "game/fx/ShakeController.h"

DESCRIBE(ShakeController, ("private"), m_shaking, m_vOriginalPos)

void ShakeController::DoShake(int iMode, float fFadeIn, float fDuration, float fFadeOut, float fAmp, float fFreq) {
    if (!m_shaking.isDone()) return;
    const List<Vec3> axesByMode{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {1, 1, 0}, {1, 0, 1}, {0, 1, 1}, {1, 1, 1}};
    m_vOriginalPos = object().position();
    m_shaking = run(Shake(axesByMode[iMode] * fAmp, fFadeIn, fDuration, fFadeOut, fFreq));
}

void ShakeController::DoShakeLoop(int iMode, float fFadeIn, float fFadeOut, float fAmp, float fFreq) {
    DoShake(iMode, fFadeIn, std::numeric_limits<float>::infinity(), fFadeOut, fAmp, fFreq);
}

void ShakeController::StopShake() {
    if (m_shaking.isDone()) return;
    m_shaking.stop();
    object().setPosition(m_vOriginalPos);
}

Routine ShakeController::Shake(Vec3 reach, float fadeInSeconds, float holdSeconds, float fadeOutSeconds,
                               float joltSeconds) {
    const auto jolt = [] { return Random::shared().range(-1.f, 1.f); };
    const double start = Clocks::scaled.now();
    const float end = fadeInSeconds + holdSeconds + fadeOutSeconds;
    for (float time = 0; time < end; time = Clocks::scaled.now() - start) {
        const float rising = time < fadeInSeconds ? time / fadeInSeconds : 1;
        const float falling = end - time < fadeOutSeconds ? (end - time) / fadeOutSeconds : 1;
        object().setPosition(m_vOriginalPos + reach * Vec3{jolt(), jolt(), jolt()} * (rising * falling));
        co_await seconds(joltSeconds);
    }
    object().setPosition(m_vOriginalPos);
}
