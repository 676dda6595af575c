/*
 * Turns presses, drags and nudges into a value from 0 to 1 and draws it. Pointer positions are
 * projected onto the line that the thumb's centre travels, and what the player does goes through
 * setValue, which rounds to a step and raises onChange, while showValue just stores and draws. A
 * dormant slider keeps its value undrawn until it is enabled.
 */
#include "engine/widgets/controls/Slider.h"

#include "engine/widgets/pictures/ImageWidget.h"

namespace engine {

DESCRIBE_ENUM(SliderDirection, right, left, up, down)
DESCRIBE(Slider, direction, steps, interactive, ("value", &Self::value, &Self::setValue), onChange, onDragFinished,
         ("optional"), fill, thumb, ("private"), value_, grip_, shownTrack_, isHeld_)

namespace {

constexpr float nudgeShare = 0.1f;

} // namespace

void Slider::setValue(float value) {
    const float before = value_;
    // With 5 steps, 0.6 becomes round(2.4) / 4 = 0.5. The comparison below sees the rounded value,
    // so a drag within one step raises nothing.
    showValue(steps > 1 ? std::round(clamp01(value) * (steps - 1)) / (steps - 1) : value);
    if (value_ != before && !object().isDormant()) onChange();
}

void Slider::showValue(float value) {
    value_ = clamp01(value);
    if (!object().isDormant()) show();
}

void Slider::show() {
    shownTrack_ = track();
    if (fill) fill->setFill(value_);
    if (!thumb) return;
    const auto [start, end] = travel();
    const Vec2 place = FlatPose::between(object(), *thumb->parent()).point(mix(start, end, value_));
    thumb->setLocalPosition(withZ(place, thumb->localPosition().z));
}

Rect Slider::track() const {
    if (const Ref<Widget> own = object().get<Widget>()) return own->localRect();
    return fill ? fill->rectIn(object()) : Rect();
}

std::pair<Vec2, Vec2> Slider::travel() const {
    constexpr Pivot starts[] = {Pivot::left, Pivot::right, Pivot::bottom, Pivot::top};
    const Rect rect = track();
    // On a track from 0 to 100, a thumb share of 0.2 moves the start to 10, and the mirrored end
    // is 90. The array must keep the order of SliderDirection.
    const Vec2 start = mix(pointOf(rect, starts[static_cast<int>(direction)]), rect.center(), thumbShare());
    return {start, rect.center() * 2 - start};
}

float Slider::valueAt(Vec2 point) const {
    const auto [start, end] = travel();
    // Movement across the track has no effect; a track without length keeps the value, as it would
    // divide by zero.
    return start == end ? value_ : dot(point - start, end - start) / (end - start).lengthSquared();
}

bool Slider::nudge(Vec2 way) {
    const auto [start, end] = travel();
    const float along = dot(way, (end - start).normalized());
    if (!interactive || along == 0) return false;
    setValue(value_ + along * (steps > 1 ? 1.f / (steps - 1) : nudgeShare));
    onDragFinished();
    return true;
}

void Slider::whenCreated() {
    if (interactive) touchArea();
}

void Slider::whenEnabled() {
    isHeld_ = false;
    show();
}

void Slider::lateUpdate() {
    if (thumb && track() != shownTrack_) show();
}

// A press beside the thumb makes it jump there; on the thumb it holds it where it was taken.
void Slider::whenPressed(bool isDown, const Pointer& pointer) {
    if (!interactive || pointer.id == Pointer::keyId) return;
    if (!isDown) return endDrag();
    isHeld_ = true;
    const Vec2 point = pointer.positionIn(object());
    const std::optional<Rect> thumbRect = thumb ? widgetBounds(*thumb, object()) : std::nullopt;
    if (!thumbRect || !thumbRect->contains(point)) setValue(valueAt(point));
}

bool Slider::beginDrag(const Pointer& pointer) {
    // Measured from where the pointer was before this frame's move: a value of 0.5 held at 0.47
    // gives a grip of 0.03, so the pointer at 0.67 sets 0.7.
    grip_ = value_ - valueAt(pointer.positionIn(object()) - pointer.deltaIn(object()));
    isHeld_ = interactive;
    return interactive;
}

void Slider::continueDrag(const Pointer& pointer) { setValue(valueAt(pointer.positionIn(object())) + grip_); }

void Slider::endDrag() {
    // A release and the end of a drag can both come here; clearing the flag lets one hold raise
    // the event once.
    if (std::exchange(isHeld_, false)) onDragFinished();
}

} // namespace engine
