#pragma once
#include "engine/render/RenderTexture.h"

namespace engine {

/// Smooths the edges in a picture that the window holds already. It costs the same whatever the picture shows, and a
/// software driver a fraction of what `SmoothCanvas` does.
class EdgeFilter {
public:
    void apply(const Rect& pixels);

private:
    std::optional<RenderTexture> copy;
};

} // namespace engine
