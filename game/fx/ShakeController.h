#pragma once
#include "game/foundation/Engine.h"

/// Shakes a window about the place where it stood. Times are seconds, and the amplitude is in world units.
class ShakeController : public Component {
public:
    enum class EShakeMode { SHAKE_X, SHAKE_Y, SHAKE_Z, SHAKE_XY, SHAKE_XZ, SHAKE_YZ, SHAKE_XYZ };

    /// These do nothing while it shakes. `fFreq` is the time between two jolts.
    void DoShake(int iMode, float fFadeIn, float fDuration, float fFadeOut, float fAmp, float fFreq);
    void DoShakeLoop(int iMode, float fFadeIn, float fFadeOut, float fAmp, float fFreq);
    void StopShake();

private:
    static const Type description;

    Routine Shake(Vec3 reach, float fadeInSeconds, float holdSeconds, float fadeOutSeconds, float joltSeconds);

    Routine m_shaking;
    Vec3 m_vOriginalPos;
};
