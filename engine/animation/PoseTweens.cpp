#include "engine/animation/PoseTweens.h"

namespace engine {

DESCRIBE(PoseTween, from, to)
DESCRIBE(PositionTween)
DESCRIBE(RotationTween)
DESCRIBE(ScaleTween)

Vec3 RotationTween::current() const {
    const Vec3 angles = object().localEuler();
    return {turnDegrees(0, angles.x), turnDegrees(0, angles.y), turnDegrees(0, angles.z)};
}

} // namespace engine
