/*
 * Lists the light's two kinds and its settings by name.
 */
#include "engine/render/Light.h"

namespace engine {

DESCRIBE_ENUM(LightKind, directional, point)
DESCRIBE(Light, kind, color, intensity, range, layers, untintedLayers, shadowLayers, shadowStrength)

} // namespace engine
