/*
 * Finds out where an element lies, how opaque it is and what it inherits from, by walking up the
 * scene tree from its object. finalAlpha(), depth() and panel() climb through outer(), whose
 * answer a running element keeps until Layering's version moves on. The life cycle hooks raise
 * that version and markReshaped() a second counter; layoutVersion() adds up the two.
 * widgetBounds() goes the other way, down the tree, and unites rectangles.
 */
#include "engine/widgets/InterfaceElement.h"

#include "engine/widgets/InterfaceCamera.h"
#include "engine/widgets/Layering.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

namespace engine {

DESCRIBE_ENUM(Pivot, topLeft, top, topRight, left, center, right, bottomLeft, bottom, bottomRight)

DESCRIBE(InterfaceElement, ("size", &Self::givenSize, &Self::setGivenSize),
         ("width", &Self::givenWidth, &Self::setGivenWidth), ("height", &Self::givenHeight, &Self::setGivenHeight),
         ("pivot", &Self::pivot_), ("alpha", &Self::alpha, &Self::setAlpha),
         ("depth", &Self::givenDepth, &Self::setDepth), screenCenter, screenRect, ("private"), givenSize_, alpha_,
         depth_, outerVersion_, outer_)

namespace {

std::uint32_t reshapeCount = 0;

void includeWidgets(const SceneObject& object, const FlatPose& pose, Search search, std::optional<Rect>& bounds) {
    const auto include = [&](const InterfaceElement& element, const FlatPose& elementPose) {
        const Rect rect = elementPose.bounds(element.localRect());
        // A rectangle with neither width nor height is left out, or a mere point would stretch the
        // union.
        if (rect.width > 0 || rect.height > 0) bounds = bounds ? united(*bounds, rect) : rect;
    };
    if (const Ref<Widget> widget = object.get<Widget>(); widget && widget->isEnabled()) include(*widget, pose);
    for (const Ref<SceneObject>& child : object.children()) {
        if (!child->isSwitchedOn() && search == Search::activeOnly) continue;
        const FlatPose childPose = pose * FlatPose::between(*child, object);
        // A clipping panel ends the descent, since nothing below it can show beyond its clip
        // rectangle. The object that the search starts from isn't asked for a panel, so its own
        // clipping doesn't count.
        if (const Ref<Panel> panel = child->get<Panel>(); panel && panel->clips()) include(*panel, childPose);
        else includeWidgets(*child, childPose, search, bounds);
    }
}

} // namespace

Vec2 InterfaceElement::size() const { return {std::max(givenSize_.x, 0.f), std::max(givenSize_.y, 0.f)}; }

Rect InterfaceElement::screenRect() const {
    const Ref<InterfaceCamera> camera = InterfaceCamera::showing(object());
    return camera ? camera->toScreen(worldRect()) : worldRect();
}

void InterfaceElement::cover(const Rect& rect) {
    setSize(rect.size());
    // The pivot's point in the rectangle becomes the new origin. It is given in the object's own
    // space but a local position in the parent's, so it is scaled, then rotated. At scale 2
    // without rotation, a pivot point at (10, 0) moves the object by 20.
    const Vec3 shift = object().localRotation() * (object().localScale() * withZ(pointOf(rect, pivot_)));
    object().setLocalPosition(object().localPosition() + shift);
}

float InterfaceElement::finalAlpha() const {
    float product = 1;
    for (const InterfaceElement* element = this; element; element = element->outer()) product *= element->alpha_;
    return product;
}

int InterfaceElement::depth() const {
    if (depth_ != inherited) return depth_;
    // Widgets inherit from widgets and panels from panels, because their depths are compared in
    // separate lists. A widget right below a panel of depth 5 has depth 0, not 5.
    const InterfaceElement* above = isPanel() ? panel().get() : outer();
    return above && above->isPanel() == isPanel() ? above->depth() : 0;
}

void InterfaceElement::setDepth(int depth) {
    if (std::exchange(depth_, depth) != depth && isRunning()) Layering::markChanged();
}

Ref<Panel> InterfaceElement::panel() const {
    InterfaceElement* above = outer();
    while (above && !above->isPanel()) above = above->outer();
    return static_cast<Panel*>(above);
}

std::uint32_t InterfaceElement::layoutVersion() noexcept { return reshapeCount + Layering::version(); }

void InterfaceElement::markReshaped() { ++reshapeCount; }

Ref<InterfaceElement> InterfaceElement::findOuter() const {
    if (const Ref<Panel> beside = isPanel() ? nullptr : object().get<Panel>()) return beside;
    for (Ref<SceneObject> above = object().parent(); above; above = above->parent()) {
        Ref<InterfaceElement> found;
        // On one object a widget goes before a panel, because that panel is itself above the
        // widget.
        for (const Ref<Component>& component : above->components())
            if (auto* element = dynamic_cast<InterfaceElement*>(component.get());
                element && (!found || found->isPanel()))
                found = element;
        if (found) return found;
    }
    return nullptr;
}

// Only a running component is told when it gets another parent, so only its answer can be kept.
InterfaceElement* InterfaceElement::outer() const {
    if (!isRunning()) return findOuter().get();
    // Layering's version starts at 1 and outerVersion_ at 0, so the first call looks it up. A null
    // answer is kept too.
    if (std::exchange(outerVersion_, Layering::version()) != Layering::version()) outer_ = findOuter();
    return outer_.get();
}

void InterfaceElement::whenCreated() { Layering::markChanged(); }
void InterfaceElement::whenEnabled() { Layering::markChanged(); }
void InterfaceElement::whenDisabled() { Layering::markChanged(); }
void InterfaceElement::whenReparented() { Layering::markChanged(); }
void InterfaceElement::whenDestroyed() { Layering::markChanged(); }

std::optional<Rect> widgetBounds(const SceneObject& content, const SceneObject& space, Search search) {
    std::optional<Rect> bounds;
    includeWidgets(content, FlatPose::between(content, space), search, bounds);
    return bounds;
}

} // namespace engine
