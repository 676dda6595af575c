#include "engine/widgets/layout/Anchor.h"

#include "engine/widgets/InterfaceCamera.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

namespace engine {

DESCRIBE(AnchorBase, follows, apply, ("optional"), target, ("private"), takenPlace_)
DESCRIBE(Anchor, side, offset, relativeOffset)
DESCRIBE(EdgeAnchors, left, bottom, right, top, low, high)

namespace {

/// Less than this is the noise of going through the world's space and back.
constexpr float noticeableShift = 0.01f;

Ref<InterfaceElement> widgetOrPanelOn(const SceneObject& object) {
    if (const Ref<Widget> widget = object.get<Widget>()) return widget;
    return object.get<Panel>();
}

} // namespace

void AnchorBase::apply() {
    takenPlace_.reset();
    follow();
}

void AnchorBase::lateUpdate() {
    if (follows || !takenPlace_) follow();
}

void AnchorBase::follow() {
    const std::optional<Rect> rect = targetRect();
    if (!rect) return;
    const Rect place = wantedPlace(*rect);
    if (takenPlace_ &&
        distance(place.min(), takenPlace_->min()) + distance(place.max(), takenPlace_->max()) < noticeableShift)
        return;
    takenPlace_ = place;
    takePlace(place);
}

std::optional<Rect> AnchorBase::targetRect() const {
    const Ref<SceneObject> parent = object().parent();
    if (!parent || (target.bound() && !target)) return std::nullopt;
    if (target) {
        const Ref<InterfaceElement> element = widgetOrPanelOn(*target);
        const Ref<Panel> panel = element.as<Panel>();
        if (!panel || panel->clips())
            return FlatPose::between(*target, *parent).bounds(element ? element->localRect() : Rect());
    }
    const Ref<InterfaceCamera> camera = InterfaceCamera::showing(object());
    const FlatPose pose = FlatPose::inWorld(*parent);
    if (!camera || !pose.isInvertible()) return std::nullopt;
    return pose.inverse().bounds(camera->worldRect());
}

Rect Anchor::wantedPlace(const Rect& targetRect) const {
    return shifted({}, pointOf(targetRect, shareOf(side) + relativeOffset) + offset);
}

void Anchor::takePlace(const Rect& place) { object().setLocalPosition(withZ(place.min(), object().localPosition().z)); }

Rect EdgeAnchors::wantedPlace(const Rect& targetRect) const {
    return Rect::between(pointOf(targetRect, low) + Vec2{left, bottom}, pointOf(targetRect, high) + Vec2{right, top});
}

void EdgeAnchors::takePlace(const Rect& place) {
    const Ref<InterfaceElement> element = widgetOrPanelOn(object());
    if (!element) return logErrorOnce(object().path(), " has edge anchors but neither a widget nor a panel.");
    const FlatPose intoOwnSpace = FlatPose::between(*object().parent(), object());
    if (!intoOwnSpace.isInvertible()) return tryAgain();
    // Moving toward a target below would move the target too, for ever.
    if (target && target->isWithin(object())) element->setSize(intoOwnSpace.bounds(place).size());
    else element->cover(intoOwnSpace.bounds(place));
}

} // namespace engine
