#pragma once
#include "engine/widgets/input/Pointer.h"
#include "game/foundation/Engine.h"

/// Base of the components that answer a touch on their object by calling a described operation by name.
class TouchMessage : public Component, public PointerListener {
public:
    /// Without it, its own object.
    Ref<SceneObject> target;
    std::string functionName;
    /// It also goes to every active object below the target.
    bool includeChildren = false;

protected:
    void Send(const Value& argument);

private:
    static const Type description;
};

/// Sends its own object for one kind of touch, a long press among them.
class UIButtonMessageEx : public TouchMessage {
public:
    enum class Trigger { OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, OnDoubleClick, OnLongPress };

    Trigger trigger = Trigger::OnClick;
    /// In seconds of game time.
    float longPressDuration = 1;

private:
    static const Type description;

    void whenEnabled() override;
    void whenDisabled() override { longPress.stop(); }
    void whenHovered(bool isOver) override;
    void whenPressed(bool isDown, const Pointer&) override;
    void whenClicked(const Pointer&) override { SendFor(Trigger::OnClick); }
    void whenDoubleClicked(const Pointer&) override { SendFor(Trigger::OnDoubleClick); }

    void SendFor(Trigger happened);
    Routine TimeLongPress();

    Routine longPress;
    bool mHighlighted = false;
};

/// Sends each step of a drag on its object, in pixels, or its own object when something is dropped on it.
class UIDragDropMessage : public TouchMessage {
public:
    enum class Trigger { OnDrag, OnDrop };

    Trigger trigger = Trigger::OnDrag;
    Vec2 m_DragDelta;

private:
    static const Type description;

    void whenDragged(const Pointer& pointer) override;
    void whenDropped(const Pointer&) override;
};
