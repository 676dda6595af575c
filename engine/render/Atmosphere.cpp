/*
 * Serves the settings in force from the end of the running list. With an empty list, one accessor
 * creates a component and the other returns shared constants.
 */
#include "engine/render/Atmosphere.h"

#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE_ENUM(FogMode, linear, exponential, exponentialSquared)
DESCRIBE(Atmosphere, ambient, sunlight, fog, fogColor, fogMode, fogDensity, fogStart, fogEnd, sky, lightMaps)

Atmosphere& Atmosphere::current() {
    if (running().empty()) SceneObject::create("Atmosphere")->add<Atmosphere>();
    return *running().back();
}

const Atmosphere& Atmosphere::currentOrDefault() {
    static const Atmosphere defaults;
    return running().empty() ? defaults : *running().back();
}

} // namespace engine
