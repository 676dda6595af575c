/*
 * Gives a panel its clip rectangle and its place among other panels. Clipping, sorting order and
 * visibility are each answered by asking the panel above in turn, while enabling and disabling
 * keep Layering's lists up to date.
 */
#include "engine/widgets/Panel.h"

#include "engine/widgets/Layering.h"
#include "engine/widgets/PanelBatcher.h"

namespace engine {

DESCRIBE(Panel, ("shift", &Self::clipShift_), ("clipOffset", &Self::clipOffset_), softness,
         ("sortingOrder", &Self::sortingOrder_), onClipMoved, ("private"), renderQueue_, widgets_, batcher_)

Ref<Panel> Panel::governing(SceneObject& object) {
    const Ref<Panel> found = object.getAbove<Panel>();
    return found ? found : object.root()->add<Panel>();
}

// Names the base's localRect() on purpose: the panel's own override calls clipRegion() and would
// never end.
Rect Panel::clipRegion() const { return shifted(InterfaceElement::localRect(), clipShift_); }

void Panel::setClipRegion(const Rect& region) {
    setSize(region.size());
    reshape(clipShift_, pointOf(region, pivot()));
}

void Panel::setClipOffset(Vec2 offset) {
    if (std::exchange(clipOffset_, offset) != offset) onClipMoved();
}

void Panel::scrollTo(Vec3 localPosition) {
    const Vec2 shift = (localPosition - object().localPosition()).xy();
    const Vec3 scale = object().localScale();
    object().setLocalPosition(localPosition);
    // The shift is in the parent's space and the offset in the panel's, hence the division: moved
    // up by 40 at scale 2, the offset falls by 20. At scale 0 there is no such offset, and it
    // stays.
    if (scale.x != 0 && scale.y != 0) setClipOffset(clipOffset_ - Vec2{shift.x / scale.x, shift.y / scale.y});
}

bool Panel::letsThrough(Vec2 worldPoint) const {
    if (clips() && !localRect().contains(FlatPose::inWorld(object()).inverse().point(worldPoint))) return false;
    const Ref<Panel> above = panel();
    return !above || above->letsThrough(worldPoint);
}

int Panel::sortingOrder() const {
    if (sortingOrder_ != inherited) return sortingOrder_;
    const Ref<Panel> above = panel();
    return above ? above->sortingOrder() : 0;
}

int Panel::batchCount() const { return batcher_ ? batcher_->batchCount() : 0; }

bool Panel::isShown() const {
    const Ref<Panel> above = isRunning() ? panel() : nullptr;
    return isRunning() && (!above || above->isShown());
}

void Panel::whenEnabled() { Layering::enlist(*this); }

void Panel::whenDisabled() {
    Layering::dismiss(*this);
    // Layering clears the lists of running panels only, so this one would go on holding its
    // widgets.
    widgets_.clear();
}

} // namespace engine
