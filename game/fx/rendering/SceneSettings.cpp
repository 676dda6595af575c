/*
 * Installs a room's baked light and records the atmosphere around it. `whenCreated` registers the
 * component or, if another is registered, asks for its own removal; either way it goes on to
 * `LoadLighting`, which hands over the maps and then tells each listed renderer its place in them.
 * `SyncRenderSettings` copies the other way, from the atmosphere into the fields, and applies
 * nothing.
 */
#include "game/fx/rendering/SceneSettings.h"

#include "engine/render/Renderer.h"

DESCRIBE(LightmapInfo, renderer, lightmapIndex, lightmapScaleOffset)
DESCRIBE(SceneSettings, lightmap, loadLightmapInGame, skybox, fog, fogColor, fogMode, fogDensity, linearFogStart,
         linearFogEnd, ambientLight, ("optional"), lightmapInfoList, ("private"), isDirty)

LightmapInfo::LightmapInfo(const Ref<Renderer>& of)
    : renderer(of), lightmapIndex(of->lightMapIndex), lightmapScaleOffset(of->lightMapArea) {}

void SceneSettings::whenCreated() {
    if (instance) {
        logError(formatText("There has been a SceneSettings attached on \"{0}\". The duplicate one attached on \"{1}\" "
                            "will be removed.",
                            instance->object().name, object().name));
        destroy();
    } else {
        instance = this;
    }
    LoadLighting();
}

void SceneSettings::whenDestroyed() { instance = nullptr; }

void SceneSettings::LoadLighting() {
    if (!loadLightmapInGame) return;
    logInfo("LoadLightmap");
    logInfo("Lightmap count = ", lightmap.size());
    // Replaces the whole list, and the indices handed out below refer to this new one.
    Atmosphere::current().lightMaps = lightmap;
    for (const Ref<LightmapInfo>& info : lightmapInfoList) {
        // Entries without a renderer are passed over, and the rest still get their light.
        if (!info || !info->renderer) continue;
        info->renderer->lightMapIndex = info->lightmapIndex;
        info->renderer->lightMapArea = info->lightmapScaleOffset;
    }
}

void SceneSettings::SyncRenderSettings() {
    const Atmosphere& air = Atmosphere::currentOrDefault();
    skybox = air.sky;
    fog = air.fog;
    fogColor = air.fogColor;
    fogMode = air.fogMode;
    fogDensity = air.fogDensity;
    linearFogStart = air.fogStart;
    linearFogEnd = air.fogEnd;
    ambientLight = air.ambient;
    // Set without comparing, so a sync that finds equal values marks the record too.
    isDirty = true;
}
