#pragma once
#include "engine/scene/SceneObject.h"

#include <cfloat>

namespace engine {

/// Glides its object to a local position, by the unscaled clock; on a clipping panel it scrolls the content there.
/// It starts disabled, moves while it is enabled, and disables itself when it has arrived.
class SpringMover : public Component {
public:
    /// The strength that arrives in the next update.
    static constexpr float atOnce = FLT_MAX;

    SpringMover() { setEnabled(false); }

    /// Sets off the object's mover, which is added when missing; `onFinished` stays as it is.
    static Ref<SpringMover> send(SceneObject& object, Vec3 target, float strength = 10);

    Vec3 target;
    /// Each second, the way that is left shrinks by e to this power.
    float strength = 10;
    /// Raised on arrival, not when a drag or code has stopped it before.
    Event<void()> onFinished;

private:
    static const Type description;

    void update() override;
};

} // namespace engine
