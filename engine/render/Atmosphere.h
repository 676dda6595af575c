#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Enlisted.h"

namespace engine {

enum class FogMode { linear = 1, exponential, exponentialSquared };

/// A scene's ambient light, fog, sky and light maps. The one that began to run last is in force, so these settings
/// come and go with their scene.
class Atmosphere final : public Enlisted<Atmosphere> {
public:
    /// The one in force, to change it. A scene that has none gets one.
    static Atmosphere& current();
    /// The one in force, or the defaults.
    static const Atmosphere& currentOrDefault();

    Color ambient{0.5f, 0.5f, 0.55f};
    /// What gets through of directional light.
    Color sunlight = Color::white;

    bool fog = false;
    Color fogColor = Color::gray;
    FogMode fogMode = FogMode::exponentialSquared;
    /// Of the exponential modes.
    float fogDensity = 0.01f;
    /// Of the linear mode.
    float fogStart = 0, fogEnd = 300;

    Ref<Material> sky;
    /// Baked light, in place of ambient and directional light. Mid grey leaves a surface's colour as it is.
    List<Ref<Texture>> lightMaps;

private:
    static const Type description;
};

} // namespace engine
