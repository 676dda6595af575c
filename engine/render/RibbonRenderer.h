#pragma once
#include "engine/render/Renderer.h"

namespace engine {

/// Draws a line through points in the world, as a band that faces the camera. Width, colour and the texture's u run
/// from the first point to the last.
class RibbonRenderer final : public Renderer {
public:
    RibbonRenderer() { castsShadows = false; }

    std::optional<Bounds> worldBounds() const override;
    void submit(DrawList& list) override;

    List<Vec3> points;
    float startWidth = 0.1f, endWidth = 0.1f;
    Color startColor, endColor;

private:
    static const Type description;

    Ref<Mesh> band = make<Mesh>();
};

} // namespace engine
