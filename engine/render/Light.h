#pragma once
#include "engine/scene/Enlisted.h"
#include "engine/scene/World.h"

namespace engine {

enum class LightKind {
    directional, ///< from far away, along its object's z axis
    point,
};

/// Lights the renderers of its layers. Each gets the first directional light and the few nearest point lights.
/// Where no directional light shines, a fixed soft light from above keeps shapes readable.
class Light final : public Enlisted<Light> {
public:
    LightKind kind = LightKind::directional;
    Color color;
    float intensity = 1;
    /// Of a point light: where it has faded to nothing.
    float range = 10;
    LayerMask layers;
    /// The layers that a directional light strikes in its own colour, though the atmosphere tints it for all others.
    LayerMask untintedLayers{0};
    /// The layers that cast a directional light's shadows; none unless they are given.
    LayerMask shadowLayers{0};
    /// The share of its light that a shadow takes away.
    float shadowStrength = 0.8f;

private:
    static const Type description;
};

} // namespace engine
