#pragma once
#include "engine/widgets/input/TouchArea.h"

namespace engine {

/// Base of what the player operates. It brings its own touch area when the template gives it none, and key
/// navigation can reach it.
class Control : public Component, public PointerListener {
public:
    /// The one on its object; added when missing.
    Ref<TouchArea> touchArea() const { return object().getOrAdd<TouchArea>(); }

    /// Whether key navigation stops at it.
    virtual bool isNavigable() const { return true; }
    /// An arrow key or the controller's pad while it is selected. False moves the selection on instead.
    virtual bool nudge(Vec2 /*direction*/) { return false; }

protected:
    void whenCreated() override { touchArea(); }

private:
    static const Type description;
};

} // namespace engine
