#pragma once
#include "engine/scene/Enlisted.h"
#include "game/foundation/Engine.h"

/// Marks a control of the HUD, so that arrows and signs keep off it: off the touch area on its object, or else off what
/// is drawn there and below. It covers nothing while that is hidden.
class CoveredArea : public Enlisted<CoveredArea> {
public:
    /// In the HUD's space, whose origin is the screen's middle.
    std::optional<Rect> Place(const SceneObject& hud) const;

private:
    static const Type description;
};
