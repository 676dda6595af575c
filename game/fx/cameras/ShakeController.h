#pragma once
#include "game/fx/cameras/AxisShake.h"

/// Shakes a window about the place where it stood. Times are seconds, and the amplitude is in world units.
class ShakeController : public Component {
public:
    using EShakeMode = AxisShake::Mode;

    /// `fFreq` is the time between two jolts. A shake that runs is not started anew, but becomes timed or endless.
    void DoShake(int iMode, float fFadeIn, float fDuration, float fFadeOut, float fAmp, float fFreq);
    /// Goes on until `StopShake`; with a fade-out it dies down after a second.
    void DoShakeLoop(int iMode, float fFadeIn, float fFadeOut, float fAmp, float fFreq);
    void Shake(EShakeMode eShakeMode, float fTimeInSecFadeIn, float fTimeInSec, float fTimeInSecFadeOut,
               float fAmplitude, float fTimePerShake);
    void StopShake();

private:
    static const Type description;

    void lateUpdate() override;
    void whenDisabled() override { StopShake(); }

    AxisShake m_shake;
    bool m_bAlwaysShake = false;
    Vec3 m_vOriginalPos;
};
