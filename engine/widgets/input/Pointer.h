#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

class TouchArea;

/// A finger or the mouse, as its listeners see it. A key that presses a button is a pointer at the button's centre.
struct Pointer {
    static constexpr int keyId = -100;

    /// Where it is, and how far it has come since the last event, in an object's space.
    Vec2 positionIn(const SceneObject& space) const;
    Vec2 deltaIn(const SceneObject& space) const;

    int id = keyId;
    Vec2 position, delta, pressPosition; ///< in pixels, from the bottom left
    Vec2 worldPosition, worldDelta;
    Ref<TouchArea> pressed; ///< what it went down on
    Ref<TouchArea> over;    ///< what lies under it now; while it drags, `pressed` doesn't count
    bool isDragging = false;
};

/// A component that also derives from this hears what happens to the `TouchArea` on its object, while it runs.
///
/// A tap is: selected, pressed, released, clicked, and double-clicked when it follows another quickly.
/// A drag is: selected, pressed, drag started, dragged …, drag ended, dropped (on what lies there), released.
class PointerListener {
public:
    /// The mouse has come over it, or has left.
    virtual void whenHovered(bool /*isOver*/) {}
    /// It has become what was pressed or navigated to last, or something else has.
    virtual void whenSelected(bool /*isSelected*/) {}
    /// The first pointer has gone down on it, or the last has let go.
    virtual void whenPressed(bool /*isDown*/, const Pointer&) {}
    virtual void whenClicked(const Pointer&) {}
    virtual void whenDoubleClicked(const Pointer&) {}

    virtual void whenDragStarted(const Pointer&) {}
    virtual void whenDragged(const Pointer&) {}
    virtual void whenDragEnded(const Pointer&) {}
    /// These two reach what something else is dragged over or dropped on; that is the pointer's `pressed`.
    virtual void whenDraggedOver(bool /*isOver*/, const Pointer&) {}
    virtual void whenDropped(const Pointer&) {}

protected:
    ~PointerListener() = default;
};

/// A component that also derives from this can take over the drags and wheel turns on any touch area on or below its
/// object. The nearest one that wants a drag gets it, and keeps it even when that area goes away.
class DragReceiver {
public:
    /// A pointer has gone down somewhere below; it may yet become a tap.
    virtual void whenTouchedWithin() {}
    /// False leaves the drag to those above.
    virtual bool beginDrag(const Pointer& pointer) = 0;
    virtual void continueDrag(const Pointer& pointer) = 0;
    virtual void endDrag() = 0;
    /// Positive is away from the player. False leaves it to those above.
    virtual bool turnWheel(float /*notches*/) { return false; }

protected:
    ~DragReceiver() = default;
};

} // namespace engine
