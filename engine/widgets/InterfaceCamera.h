#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace engine {

/// Makes the orthographic camera on its object draw panels and take touches: those below it, those beside it under
/// the same top object, and when it is `current` all that have no other. Layers play no part in that; the camera's
/// layers say which effects and models it draws between the panels.
class InterfaceCamera final : public Renderer {
public:
    /// The frontmost one that runs, or nothing.
    static Ref<InterfaceCamera> current();
    /// Those that run, as their cameras do. Every call refills the same list.
    static const List<Ref<InterfaceCamera>>& frontToBack();
    /// The one that draws the object, or nothing.
    static Ref<InterfaceCamera> showing(const SceneObject& object);

    /// The one on its object; one that suits an `InterfaceRoot` is added when missing.
    Ref<Camera> camera() const;
    /// Screen points are pixels from the bottom left.
    Vec2 toWorld(Vec2 screenPoint) const;
    Vec2 toScreen(Vec2 worldPoint) const;
    Rect toScreen(const Rect& inWorld) const { return Rect::between(toScreen(inWorld.min()), toScreen(inWorld.max())); }
    /// All that it sees.
    Rect worldRect() const;

    void submit(DrawList& list) override;

    /// Off, what it shows ignores new presses of that kind.
    bool acceptsMouse = true, acceptsTouch = true;

protected:
    void whenCreated() override;
    void whenEnabled() override;
    void whenDisabled() override;

private:
    static const Type description;

    mutable Ref<Camera> camera_;
};

} // namespace engine
