#include "engine/widgets/controls/ScrollView.h"

#include "engine/widgets/Panel.h"
#include "engine/widgets/controls/ScrollBar.h"
#include "engine/widgets/controls/SpringMover.h"

namespace engine {

DESCRIBE_ENUM(ScrollMovement, vertical, horizontal, free)
DESCRIBE(ScrollView, movement, staysInBounds, contentPivot, onDragStarted, onDragFinished, onStopped, scrollToStart,
         ("optional"), verticalBar, horizontalBar, ("private"), velocity_, draggedShift_, barsOffset_, barsVersion_,
         isDragged_, isGliding_, isMoving_)

namespace {

// Rates of exponential decay, for each second.
constexpr float friction = 3.5f, frictionBeyondBounds = 30, springBackRate = 14, velocityAveraging = 30;
// In units a second.
constexpr float fastestGlide = 5000, slowestGlide = 10, wheelNotchSpeed = 320;
/// The share of a drag that moves the content further beyond its bounds.
constexpr float overdragShare = 0.4f;
constexpr float restingDistance = 0.25f;

float decayed(float rate, float seconds) { return std::exp(-rate * seconds); }

/// Longer content has to cover the view, shorter content to lie within it.
float shiftIntoBounds(float contentMin, float contentMax, float viewMin, float viewMax) {
    const float alignsMin = viewMin - contentMin, alignsMax = viewMax - contentMax;
    return std::clamp(0.f, std::min(alignsMin, alignsMax), std::max(alignsMin, alignsMax));
}

Vec2 shiftIntoBounds(const Rect& content, const Rect& view) {
    return {shiftIntoBounds(content.x, content.max().x, view.x, view.max().x),
            shiftIntoBounds(content.y, content.max().y, view.y, view.max().y)};
}

/// `passed` is how far the view's start lies beyond the content's.
void showOn(ScrollBar& bar, float passed, float viewLength, float contentLength) {
    const float range = contentLength - viewLength;
    bar.setAlpha(range > restingDistance ? 1 : 0);
    if (range <= restingDistance) return bar.showPosition(0, 1);
    const float overshoot = std::max({-passed, passed - range, 0.f});
    bar.showPosition(passed / range, (viewLength - overshoot) / contentLength);
}

} // namespace

Ref<Panel> ScrollView::panel() const { return object().getOrAdd<Panel>(); }

Rect ScrollView::view() const { return widened(panel()->localRect(), -panel()->softness); }

Rect ScrollView::contentBounds() const { return widgetBounds(object(), object()).value_or(view()); }

Vec2 ScrollView::alongMovement(Vec2 shift) const {
    return {movesHorizontally() ? shift.x : 0, movesVertically() ? shift.y : 0};
}

bool ScrollView::overflows() const {
    const Vec2 excess = alongMovement(contentBounds().size() - view().size());
    return excess.x > restingDistance || excess.y > restingDistance;
}

Vec2 ScrollView::wayBack() const {
    return staysInBounds ? alongMovement(shiftIntoBounds(contentBounds(), view())) : Vec2();
}

bool ScrollView::hasRoomToMove() const {
    return !staysInBounds || overflows() || wayBack().length() > std::max(panel()->softness.length(), restingDistance);
}

bool ScrollView::isSprung() const {
    const Ref<SpringMover> spring = object().get<SpringMover>();
    return spring && spring->isRunning();
}

void ScrollView::scrollToStart() {
    stop();
    moveBy(alongMovement(pointOf(view(), contentPivot) - pointOf(contentBounds(), contentPivot)));
}

void ScrollView::setScrollAmount(Vec2 amount) {
    stop();
    const Rect content = contentBounds(), shown = view();
    const Vec2 share{content.width > shown.width ? amount.x : 0, content.height > shown.height ? 1 - amount.y : 1};
    moveBy(alongMovement(pointOf(shown, share) - pointOf(content, share)));
}

void ScrollView::reveal(const SceneObject& item) {
    stop();
    if (const std::optional<Rect> bounds = widgetBounds(item, object()))
        moveBy(alongMovement(shiftIntoBounds(*bounds, view())));
}

void ScrollView::moveTo(Vec3 localPosition) {
    isMoving_ = true;
    panel()->scrollTo(localPosition);
}

void ScrollView::moveBy(Vec2 shift) { moveTo(object().localPosition() + withZ(shift) * object().localScale()); }

void ScrollView::settle() { isGliding_ = isMoving_ = true; }

void ScrollView::stop() {
    velocity_ = {};
    isGliding_ = false;
    if (const Ref<SpringMover> spring = object().get<SpringMover>()) spring->setEnabled(false);
}

void ScrollView::whenCreated() {
    object().getOrAdd<TouchArea>();
    for (const Ref<ScrollBar>& bar : {verticalBar, horizontalBar})
        if (bar) bar->onChange += {this, &ScrollView::followBars};
}

void ScrollView::whenStarted() {
    if (!panel()->clips()) logErrorOnce(object().path(), " can't scroll: its panel has no size.");
}

// A list that is hidden while it springs back must not come back displaced.
void ScrollView::whenDisabled() {
    velocity_ = {};
    isGliding_ |= std::exchange(isDragged_, false);
}

bool ScrollView::beginDrag(const Pointer& pointer) {
    const Vec2 way = pointer.deltaIn(object());
    const bool goesAcross = alongMovement(way).lengthSquared() < way.lengthSquared() / 2;
    const Ref<ScrollView> outer = object().parent() ? object().parent()->getAbove<ScrollView>() : nullptr;
    if (isDragged_ || (goesAcross && outer && outer->isRunning()) || !hasRoomToMove()) return false;
    stop();
    isDragged_ = isMoving_ = true;
    onDragStarted();
    return true;
}

void ScrollView::continueDrag(const Pointer& pointer) {
    if (!isDragged_) return;
    const Vec2 shift = alongMovement(pointer.deltaIn(object())), before = wayBack();
    draggedShift_ += shift;
    moveBy(shift);
    if (isDestroyed()) return; // by a handler of the move
    const Vec2 after = wayBack();
    const auto heldBack = [](float from, float to) { return std::abs(to) > std::abs(from) ? to - from : 0; };
    moveBy(Vec2{heldBack(before.x, after.x), heldBack(before.y, after.y)} * (1 - overdragShare));
}

void ScrollView::endDrag() {
    if (!std::exchange(isDragged_, false)) return;
    if (velocity_.length() > fastestGlide) velocity_ = velocity_.normalized() * fastestGlide;
    settle();
    onDragFinished();
}

bool ScrollView::turnWheel(float notches) {
    if (isDragged_ || !hasRoomToMove()) return false;
    const Vec2 push = (movesVertically() ? Vec2{0, -notches} : Vec2{notches, 0}) * wheelNotchSpeed;
    const Vec2 kept = dot(velocity_, push) > 0 ? velocity_ : Vec2();
    stop();
    velocity_ = kept + push;
    settle();
    return true;
}

void ScrollView::lateUpdate() {
    const float seconds = Clocks::unscaled.delta();
    const Vec2 dragged = std::exchange(draggedShift_, {});
    if (isDragged_ && seconds > 0) velocity_ = mix(dragged / seconds, velocity_, decayed(velocityAveraging, seconds));
    if (isGliding_ && isSprung()) isGliding_ = false;
    if (isGliding_) glide(seconds);

    const bool hasBars = verticalBar || horizontalBar;
    if (hasBars && (barsVersion_ != InterfaceElement::layoutVersion() || barsOffset_ != panel()->clipOffset()))
        updateScrollBars();
    if (isMoving_ && !isDragged_ && !isGliding_ && !isSprung()) {
        isMoving_ = false;
        onStopped();
    }
}

void ScrollView::glide(float seconds) {
    moveBy(velocity_ * seconds);
    if (isDestroyed()) return;
    const Vec2 back = wayBack();
    const auto slowing = [seconds](float beyond) {
        return decayed(beyond == 0 ? friction : frictionBeyondBounds, seconds);
    };
    velocity_ = velocity_ * Vec2{slowing(back.x), slowing(back.y)};
    const bool rests = velocity_.length() < slowestGlide && back.length() < restingDistance;
    if (back != Vec2()) moveBy(rests ? back : back * (1 - decayed(springBackRate, seconds)));
    if (rests) stop();
}

void ScrollView::updateScrollBars() {
    if (!verticalBar && !horizontalBar) return;
    const Rect content = contentBounds(), shown = view();
    if (verticalBar) showOn(*verticalBar, content.max().y - shown.max().y, shown.height, content.height);
    if (horizontalBar) showOn(*horizontalBar, shown.x - content.x, shown.width, content.width);
    barsVersion_ = InterfaceElement::layoutVersion();
    barsOffset_ = panel()->clipOffset();
}

void ScrollView::followBars() {
    if (isDestroyed()) return; // a bar may outlive its view
    setScrollAmount({horizontalBar ? horizontalBar->value() : 0, verticalBar ? verticalBar->value() : 0});
}

} // namespace engine
