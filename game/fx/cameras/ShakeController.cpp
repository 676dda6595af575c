#include "game/fx/cameras/ShakeController.h"

DESCRIBE(ShakeController, ("private"), m_shake, m_bAlwaysShake, m_vOriginalPos)

void ShakeController::DoShake(int iMode, float fFadeIn, float fDuration, float fFadeOut, float fAmp, float fFreq) {
    m_bAlwaysShake = false;
    Shake(static_cast<EShakeMode>(iMode), fFadeIn, fDuration, fFadeOut, fAmp, fFreq);
}

void ShakeController::DoShakeLoop(int iMode, float fFadeIn, float fFadeOut, float fAmp, float fFreq) {
    constexpr float holdSeconds = 1;
    m_bAlwaysShake = true;
    Shake(static_cast<EShakeMode>(iMode), fFadeIn, holdSeconds, fFadeOut, fAmp, fFreq);
}

void ShakeController::Shake(EShakeMode eShakeMode, float fTimeInSecFadeIn, float fTimeInSec, float fTimeInSecFadeOut,
                            float fAmplitude, float fTimePerShake) {
    if (m_shake.IsOn()) return;
    m_vOriginalPos = object().position();
    m_shake.Start(eShakeMode, fTimeInSecFadeIn, fTimeInSec, fTimeInSecFadeOut, fAmplitude, fTimePerShake);
}

void ShakeController::StopShake() {
    if (!m_shake.IsOn()) return;
    m_shake.Stop();
    object().setPosition(m_vOriginalPos);
}

void ShakeController::lateUpdate() {
    if (!m_shake.IsOn()) return;
    object().setPosition(m_vOriginalPos + m_shake.Advance(Clocks::scaled.delta()));
    if (m_shake.IsTimeUp() && !m_bAlwaysShake) StopShake();
}
