#include "engine/animation/PoseTweens.h"

namespace engine {

DESCRIBE(PoseTween, from, to)
DESCRIBE(PositionTween)
DESCRIBE(RotationTween)
DESCRIBE(ScaleTween)
DESCRIBE(TravelTween, ("optional"), from, to, ("private"), ownPosition, ownScale)

Vec3 RotationTween::current() const {
    const Vec3 angles = object().localEuler();
    return {turnDegrees(0, angles.x), turnDegrees(0, angles.y), turnDegrees(0, angles.z)};
}

void TravelTween::show(float share) {
    if (!to) return;
    if (!ownPosition) {
        ownPosition = object().position();
        ownScale = object().localScale();
    }
    const auto between = [share](Vec3 start, Vec3 end) { return start * (1 - share) + end * share; };
    object().setPosition(between(from ? from->position() : *ownPosition, to->position()));
    object().setLocalScale(between(from ? from->localScale() : ownScale, to->localScale()));
}

} // namespace engine
