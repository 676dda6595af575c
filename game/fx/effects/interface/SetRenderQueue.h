#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Renderer;
}

/// Draws the renderer on its object in a fixed render queue. Others that wear the same material are left alone.
class SetRenderQueue : public Component {
public:
    /// A change takes effect in the next frame.
    int renderQueue = 3000;

protected:
    virtual List<Ref<Renderer>> Renderers() const;

private:
    static const Type description;

    void update() override;

    int oldrenderQueue = 0;
};

/// The same for all active emitters on and below its object.
class SetAllRenderQueue : public SetRenderQueue {
    static const Type description;

    List<Ref<Renderer>> Renderers() const override;
};

/// Another name under which templates know it.
class SetChildRenderQueue : public SetAllRenderQueue {
    static const Type description;
};
