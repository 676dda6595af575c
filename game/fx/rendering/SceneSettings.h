#pragma once
#include "engine/render/Atmosphere.h"
#include "game/foundation/Engine.h"

namespace engine {
class Renderer;
}

/// Where a renderer lies in its scene's light maps.
class LightmapInfo : public FieldGroup {
public:
    LightmapInfo() = default;
    /// As the renderer has it now.
    explicit LightmapInfo(const Ref<Renderer>& of);

    Ref<Renderer> renderer;
    int lightmapIndex = -1;
    /// Scale x, scale y, offset x, offset y.
    Vec4 lightmapScaleOffset{1, 1, 0, 0};

private:
    static const Type description;
};

/// Carried by a room's model: its baked light, which it installs when it is created. The newest room's is in force.
///
/// It also records the fog, ambient light and sky under which that light was baked. These are for the artist alone; in
/// the game the dungeon's own settings hold.
class SceneSettings : public Component {
public:
    /// A second one removes itself once it has installed its light, and takes the registration with it.
    static Ref<SceneSettings> Instance() { return instance; }

    void LoadLighting();
    /// Records the atmosphere that is in force.
    void SyncRenderSettings();
    /// Leaves the atmosphere alone on purpose; see above.
    void ApplyRenderSettings() {}

    List<Ref<Texture>> lightmap;
    List<Ref<LightmapInfo>> lightmapInfoList;
    bool loadLightmapInGame = true;

    Ref<Material> skybox;
    bool fog = false;
    Color fogColor = Color::gray;
    FogMode fogMode = FogMode::exponentialSquared;
    float fogDensity = 0.01f, linearFogStart = 0, linearFogEnd = 300;
    Color ambientLight{0.2f, 0.2f, 0.2f};
    /// The record has changed since it was loaded.
    bool isDirty = false;

private:
    static const Type description;

    void whenCreated() override;
    void whenDestroyed() override;

    static inline Ref<SceneSettings> instance;
};
