#include "game/ui/framework/controls/UIButtonMessageEx.h"

#include "engine/widgets/input/Pointers.h"

DESCRIBE(TouchMessage, functionName, includeChildren, ("optional"), target)
DESCRIBE_ENUM(UIButtonMessageEx::Trigger, OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, OnDoubleClick,
              OnLongPress)
DESCRIBE(UIButtonMessageEx, trigger, longPressDuration, ("private"), longPress, mHighlighted)
DESCRIBE_ENUM(UIDragDropMessage::Trigger, OnDrag, OnDrop)
DESCRIBE(UIDragDropMessage, trigger, ("private"), m_DragDelta)

void TouchMessage::Send(const Value& argument) {
    if (functionName.empty()) return;
    if (!target) target = &object();
    List<Ref<SceneObject>> receivers;
    if (includeChildren) target->visitTree([&](SceneObject& each) { receivers.add(&each); }, Search::activeOnly);
    else receivers.add(target);
    for (const Ref<SceneObject>& receiver : receivers) receiver->send(functionName, {argument});
}

// The mouse may have left while it was off.
void UIButtonMessageEx::whenEnabled() {
    if (mHighlighted) whenHovered(Pointers::hovered() && &Pointers::hovered()->object() == &object());
}

void UIButtonMessageEx::whenHovered(bool isOver) {
    mHighlighted = isOver;
    SendFor(isOver ? Trigger::OnMouseOver : Trigger::OnMouseOut);
}

void UIButtonMessageEx::whenPressed(bool isDown, const Pointer&) {
    longPress.stop();
    if (isDown && trigger == Trigger::OnLongPress) longPress = run(TimeLongPress());
    SendFor(isDown ? Trigger::OnPress : Trigger::OnRelease);
}

void UIButtonMessageEx::SendFor(Trigger happened) {
    if (trigger == happened) Send(AnyRef(&object()));
}

Routine UIButtonMessageEx::TimeLongPress() {
    co_await seconds(longPressDuration);
    SendFor(Trigger::OnLongPress);
}

void UIDragDropMessage::whenDragged(const Pointer& pointer) {
    if (trigger != Trigger::OnDrag || pointer.delta == Vec2()) return;
    m_DragDelta = pointer.delta;
    Send(toValue(m_DragDelta));
}

void UIDragDropMessage::whenDropped(const Pointer&) {
    if (trigger == Trigger::OnDrop) Send(AnyRef(&object()));
}
