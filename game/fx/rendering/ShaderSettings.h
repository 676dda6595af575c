#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class Material;
class Shader;
} // namespace engine

/// The shaders that the game swaps at run time, and which variant of each suits the graphics quality.
///
/// Every answer follows `GraphicsQuality::level` as it is now, so ask again after the option has changed. A shader that
/// the catalogue lacks is answered with nothing.
class ShaderSettings {
public:
    // The same at every quality

    static Ref<Shader> moblieDiffuse();
    static Ref<Shader> diffuse();
    static Ref<Shader> bumpSpecular();
    static Ref<Shader> dyeWithShadow();
    static Ref<Shader> dyeNoShadow();
    static Ref<Shader> toonDetailDye();
    static Ref<Shader> diamond();
    static Ref<Shader> downsample();
    static Ref<Shader> toonFlashingAlpha();
    static Ref<Shader> uvchangingAlphaBlended();
    static Ref<Shader> rim();
    static Ref<Shader> toonRim();
    static Ref<Shader> floatingLight();
    static Ref<Shader> dissolve();

    // Cheaper at the lowest quality

    static Ref<Shader> transparentDiffuse();
    static Ref<Shader> toonCut();
    static Ref<Shader> toonDetail();
    static Ref<Shader> toonDyeFlashingByTex();
    static Ref<Shader> ghostShader();
    /// Of wet floors.
    static Ref<Shader> rainShader();
    /// Of a room's scenery: cheaper at the two lowest qualities, except in the town.
    static Ref<Shader> sceneShader();
    static Ref<Shader> getToonCut(int level);
    static Ref<Shader> getToonDetail(int level);
    static Ref<Shader> getToonDyeFlashingByTex(int level);

    // From the shader that a material has to the one it should have. One without variants is answered with itself.

    static Ref<Shader> GetCurrentQualityShader(const Ref<Shader>& shader);
    /// For figures that are drawn without outlines at any quality.
    static Ref<Shader> GetLowQualityShader(const Ref<Shader>& shader);
    static Ref<Shader> GetCurrentSceneShader(const Ref<Shader>& shader);

    /// Whether `sceneShader` is meant to replace it.
    static bool SceneShader(const Ref<Shader>& shader);
    static bool ContainsUVChangingAlphaBlended(const Ref<Material>& material);
    /// Appends all the shaders that a material with a shader of this name can end up with.
    static void AddToList(List<Ref<Shader>>& list, std::string_view shaderName);
};
