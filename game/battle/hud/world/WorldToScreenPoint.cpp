#include "game/battle/hud/world/WorldToScreenPoint.h"

#include "game/battle/hud/HUDAccess.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/session/PauseController.h"

DESCRIBE(WorldToScreenPoint, worldPoint, offset1, offset2, ("private"), translateMethod)
DESCRIBE(WorldToScreenTrans, ("optional"), trans)
DESCRIBE(WorldToScreenPointLerp, to, childActive, ("private"), t, onFinished)

Vec3 WorldToScreenPoint::ProjectedPoint() const {
    if (translateMethod) return translateMethod(worldPoint + offset1);
    const Ref<HUDGameUI> hub = HUDAccess::Hub();
    return hub ? hub->CountWorld2ScreenLocal(worldPoint + offset1) : HUDGameUI::OutScreenPos;
}

void WorldToScreenPoint::lateUpdate() { object().setLocalPosition(ProjectedPoint() + offset2); }

void WorldToScreenTrans::lateUpdate() {
    if (trans) worldPoint = trans->position();
    WorldToScreenPoint::lateUpdate();
}

void WorldToScreenPointLerp::Play() {
    t = 0;
    setEnabled(true);
}

void WorldToScreenPointLerp::SetChildActive(bool value) {
    if (std::exchange(childActive, value) == value) return;
    for (const Ref<SceneObject>& child : object().children()) child->setActive(value);
}

void WorldToScreenPointLerp::lateUpdate() {
    if (t > 1) {
        // First, since the handler may begin the next flight.
        setEnabled(false);
        if (const Action report = onFinished) report();
        return;
    }
    t += Clocks::scaled.delta() * PauseController::Instance()->TimeFlowSpeed();
    const Vec2 start = ProjectedPoint().xy();
    SetChildActive(start != HUDGameUI::OutScreenPos.xy());
    if (childActive) object().setLocalPosition(withZ(start + (to - start) * clamp01(t)) + offset2);
}
