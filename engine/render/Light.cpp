#include "engine/render/Light.h"

namespace engine {

DESCRIBE_ENUM(LightKind, directional, point)
DESCRIBE(Light, kind, color, intensity, range, layers, shadowLayers, shadowStrength)

namespace {
List<Light*> runningLights;
}

const List<Light*>& Light::running() noexcept { return runningLights; }

void Light::whenEnabled() { runningLights.add(this); }

void Light::whenDisabled() { runningLights.remove(this); }

} // namespace engine
