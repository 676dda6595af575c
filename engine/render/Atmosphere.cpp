#include "engine/render/Atmosphere.h"

#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE_ENUM(FogMode, linear, exponential, exponentialSquared)
DESCRIBE(Atmosphere, ambient, fog, fogColor, fogMode, fogDensity, fogStart, fogEnd, sky, lightMaps)

namespace {
List<Atmosphere*> runningAtmospheres;
}

Atmosphere& Atmosphere::current() {
    if (runningAtmospheres.empty()) SceneObject::create("Atmosphere")->add<Atmosphere>();
    return *runningAtmospheres.back();
}

const Atmosphere& Atmosphere::currentOrDefault() {
    static const Atmosphere defaults;
    return runningAtmospheres.empty() ? defaults : *runningAtmospheres.back();
}

void Atmosphere::whenEnabled() { runningAtmospheres.add(this); }

void Atmosphere::whenDisabled() { runningAtmospheres.remove(this); }

} // namespace engine
