#include "game/battle/hud/world/CoveredArea.h"

#include "engine/widgets/FlatPose.h"
#include "engine/widgets/Widgets.h"

DESCRIBE(CoveredArea)

std::optional<Rect> CoveredArea::Place(const SceneObject& hud) const {
    const Ref<Widget> face = object().getBelow<Widget>();
    if (!face || !face->panel()->isShown() || face->finalAlpha() == 0) return std::nullopt;
    if (const Ref<TouchArea> touch = object().get<TouchArea>())
        return FlatPose::between(object(), hud).bounds(touch->localRect());
    return widgetBounds(object(), hud);
}
