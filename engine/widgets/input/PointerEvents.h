#pragma once
#include "engine/widgets/input/Pointer.h"

namespace engine {

/// Offers everything that happens to the touch area on its object as handler lists.
class PointerEvents : public Component, public PointerListener {
public:
    Event<void()> onHoverOver, onHoverOut;
    Event<void()> onSelect, onDeselect;
    Event<void()> onPress, onRelease;
    Event<void()> onClick, onDoubleClick;
    Event<void()> onDragOver, onDragOut;
    Event<void(const Pointer&)> onDragStart, onDrag, onDragEnd, onDrop;

private:
    static const Type description;

    void whenHovered(bool isOver) override { (isOver ? onHoverOver : onHoverOut)(); }
    void whenSelected(bool isSelected) override { (isSelected ? onSelect : onDeselect)(); }
    void whenPressed(bool isDown, const Pointer&) override { (isDown ? onPress : onRelease)(); }
    void whenClicked(const Pointer&) override { onClick(); }
    void whenDoubleClicked(const Pointer&) override { onDoubleClick(); }
    void whenDragStarted(const Pointer& pointer) override { onDragStart(pointer); }
    void whenDragged(const Pointer& pointer) override { onDrag(pointer); }
    void whenDragEnded(const Pointer& pointer) override { onDragEnd(pointer); }
    void whenDraggedOver(bool isOver, const Pointer&) override { (isOver ? onDragOver : onDragOut)(); }
    void whenDropped(const Pointer& pointer) override { onDrop(pointer); }
};

} // namespace engine
