/*
 * Chooses shaders by name to suit the graphics quality. Figures go through `ReplacementOf`, which
 * tries the toon families, then `replacementRules`, and otherwise returns the shader it was given.
 * Scenery goes through `GetCurrentSceneShader`, which has its own tests. `AddToList` runs the
 * other way, from a name to the shaders that may stand for it. Most tests look for a piece of the
 * name and the first hit wins, so the order of tables and tests matters.
 */
#include "game/fx/rendering/ShaderSettings.h"

#include "engine/render/GraphicsQuality.h"
#include "engine/render/Material.h"
#include "game/lobby/town/LobbyMain.h"

namespace {

bool Mentions(std::string_view name, std::string_view piece) { return name.find(piece) != std::string_view::npos; }

/// A look that has a cheaper shader for the lowest quality.
struct ShaderPair {
    std::string_view cheap, full;

    Ref<Shader> At(int level) const { return Shader::find(level == GraphicsQuality::lowest ? cheap : full); }
    // Reads the level at the moment of the call, so a shader fetched earlier doesn't follow a
    // later change of quality.
    Ref<Shader> Current() const { return At(GraphicsQuality::level); }
};

/// A toon look with and without an outline, and the pieces of a name by which each is known.
struct ToonFamily {
    ShaderPair shaders;
    // Either mark is enough, so a figure can move from cheap to full and back again.
    std::string_view cheapMark, fullMark;
};

constexpr ShaderPair translucentPair{"Custom/Mobile/Transparent/Diffuse", "Transparent/Diffuse"};
constexpr ShaderPair ghostPair{"Ghost/RimGhost", "Ghost/RimGhost Fake Self-Illumination"};
constexpr ShaderPair rainPair{"Mobile/Diffuse", "Skyrook/RealtimeReflectionInWaterFlow"};
constexpr ShaderPair cutPair{"Toon Shader/Toon Detail Alpha", "Toon Shader/Cut Outlined"};
constexpr ShaderPair detailPair{"Toon Shader/Toon Detail", "Toon Shader/Outlined"};
constexpr ShaderPair flashingPair{"Toon Shader/Toon Dye Flashing By Tex",
                                  "Toon Shader/Toon Dye Outlined Flashing By Tex"};

// The cut family comes first, because its cheap name begins with that of the next.
constexpr ToonFamily toonFamilies[] = {
    {cutPair, "Toon Detail Alpha", "Cut Outlined"},
    {detailPair, detailPair.cheap, detailPair.full},
    {flashingPair, "Toon Dye Flashing By Tex", "Toon Dye Outlined Flashing By Tex"},
};

// The detail family is known by its whole names. `Toon Shader/light probe/Toon Detail Dye`
// therefore fits no family and gets as far as `replacementRules`; the bare words `Toon Detail`
// would have caught it.
const ShaderPair* ToonPairOf(std::string_view name) {
    for (const ToonFamily& family : toonFamilies)
        if (Mentions(name, family.cheapMark) || Mentions(name, family.fullMark)) return &family.shaders;
    return nullptr;
}

/// Leads from a name to a shader that is the same at every quality.
struct ShaderRule {
    enum Match { contains, equals } match;
    std::string_view text;
    // A function and not a shader, so that the tables can be constants and the lookup waits until
    // a rule fits. `ghostShader` therefore still follows the present quality.
    Ref<Shader> (*shader)();

    bool Fits(std::string_view name) const { return match == equals ? name == text : Mentions(name, text); }
};

// Most rules lead variants of a name to one common shader, but `Dissolve/Dissolve_TexturCoords`
// comes back as `Custom/Dye`.
constexpr ShaderRule replacementRules[] = {
    {ShaderRule::contains, "Toon Shader/light probe/Toon Detail Dye", ShaderSettings::toonDetailDye},
    {ShaderRule::equals, "Dissolve/Dissolve_TexturCoords", ShaderSettings::dyeNoShadow},
    {ShaderRule::contains, "Bumped Specular", ShaderSettings::bumpSpecular},
    {ShaderRule::contains, "Transparent/Downsample", ShaderSettings::downsample},
    {ShaderRule::contains, "Toon Shader/Toon Flashing Alpha", ShaderSettings::toonFlashingAlpha},
    {ShaderRule::contains, "UVChanging_Alpha_Blended", ShaderSettings::uvchangingAlphaBlended},
    {ShaderRule::contains, "Toon Shader/Rim", ShaderSettings::toonRim},
    {ShaderRule::contains, "Diamond", ShaderSettings::diamond},
    {ShaderRule::contains, "Custom/Floating Light", ShaderSettings::floatingLight},
    {ShaderRule::contains, "Ghost/", ShaderSettings::ghostShader},
};

// The first rule takes every name with `Diffuse` in it that gets this far: `Mobile/Diffuse` and
// `Transparent/Diffuse` both list the plain `Diffuse`.
constexpr ShaderRule listingRules[] = {
    {ShaderRule::contains, "Diffuse", ShaderSettings::diffuse},
    {ShaderRule::contains, "Transparent/Downsample", ShaderSettings::downsample},
    {ShaderRule::contains, "Toon Shader/Toon Flashing Alpha", ShaderSettings::toonFlashingAlpha},
    {ShaderRule::contains, "Custom/UVChanging_Alpha_Blended", ShaderSettings::uvchangingAlphaBlended},
    {ShaderRule::equals, "Custom/Rim", ShaderSettings::rim},
    {ShaderRule::contains, "Toon Shader/Rim", ShaderSettings::toonRim},
    {ShaderRule::contains, "Diamond", ShaderSettings::diamond},
    {ShaderRule::contains, "Custom/Floating Light", ShaderSettings::floatingLight},
};

// `toonLevel` reaches the toon families alone. `Toon Shader/Outlined` becomes `Toon Shader/Toon
// Detail` at the lowest level and stays as it is at the others. A name that nothing fits returns
// its own shader, which `Renderable::ChangeShaderTo` takes as nothing to do.
Ref<Shader> ReplacementOf(const Ref<Shader>& shader, int toonLevel) {
    if (!shader) return nullptr;
    if (const ShaderPair* pair = ToonPairOf(shader->name)) return pair->At(toonLevel);
    for (const ShaderRule& rule : replacementRules)
        if (rule.Fits(shader->name)) return rule.shader();
    return shader;
}

} // namespace

Ref<Shader> ShaderSettings::moblieDiffuse() { return Shader::find("Mobile/Diffuse"); }
Ref<Shader> ShaderSettings::diffuse() { return Shader::find("Diffuse"); }
Ref<Shader> ShaderSettings::bumpSpecular() { return Shader::find("Bumped Specular"); }
Ref<Shader> ShaderSettings::dyeWithShadow() { return Shader::find("Custom/DyeWithShadow"); }
Ref<Shader> ShaderSettings::dyeNoShadow() { return Shader::find("Custom/Dye"); }
Ref<Shader> ShaderSettings::toonDetailDye() { return Shader::find("Toon Shader/light probe/Toon Detail Dye"); }
Ref<Shader> ShaderSettings::diamond() { return Shader::find("FX/Diamond"); }
Ref<Shader> ShaderSettings::downsample() { return Shader::find("Transparent/Downsample"); }
Ref<Shader> ShaderSettings::toonFlashingAlpha() { return Shader::find("Toon Shader/Toon Flashing Alpha"); }
Ref<Shader> ShaderSettings::uvchangingAlphaBlended() { return Shader::find("Custom/UVChanging_Alpha_Blended"); }
Ref<Shader> ShaderSettings::rim() { return Shader::find("Custom/Rim"); }
Ref<Shader> ShaderSettings::toonRim() { return Shader::find("Toon Shader/Rim"); }
Ref<Shader> ShaderSettings::floatingLight() { return Shader::find("Custom/Floating Light"); }
Ref<Shader> ShaderSettings::dissolve() { return Shader::find("Dissolve/Dissolve_TexturCoords"); }

Ref<Shader> ShaderSettings::transparentDiffuse() { return translucentPair.Current(); }
Ref<Shader> ShaderSettings::toonCut() { return cutPair.Current(); }
Ref<Shader> ShaderSettings::toonDetail() { return detailPair.Current(); }
Ref<Shader> ShaderSettings::toonDyeFlashingByTex() { return flashingPair.Current(); }
Ref<Shader> ShaderSettings::ghostShader() { return ghostPair.Current(); }
Ref<Shader> ShaderSettings::rainShader() { return rainPair.Current(); }
// These three take the level from the caller and ignore the present one.
Ref<Shader> ShaderSettings::getToonCut(int level) { return cutPair.At(level); }
Ref<Shader> ShaderSettings::getToonDetail(int level) { return detailPair.At(level); }
Ref<Shader> ShaderSettings::getToonDyeFlashingByTex(int level) { return flashingPair.At(level); }

Ref<Shader> ShaderSettings::sceneShader() {
    // The limit differs from that of the pairs, which compare with `GraphicsQuality::lowest`. At
    // level 1 a scene gets `Mobile/Diffuse`, but `Diffuse` while a `LobbyMain` exists.
    return GraphicsQuality::level > 1 || LobbyMain::Instance() ? diffuse() : moblieDiffuse();
}

Ref<Shader> ShaderSettings::GetCurrentQualityShader(const Ref<Shader>& shader) {
    return ReplacementOf(shader, GraphicsQuality::level);
}

Ref<Shader> ShaderSettings::GetLowQualityShader(const Ref<Shader>& shader) {
    // Holds only the toon families at their cheap shader; other names get the same answer as from
    // `GetCurrentQualityShader`.
    return ReplacementOf(shader, GraphicsQuality::lowest);
}

Ref<Shader> ShaderSettings::GetCurrentSceneShader(const Ref<Shader>& shader) {
    if (!shader) return nullptr;
    const std::string& name = shader->name;
    // `Diffuse` must match exactly, or `Transparent/Diffuse` would become opaque here. The cheap
    // translucent name gets past as well, since in it `Transparent/` stands between `Mobile/` and
    // `Diffuse`. Bumped scenery gives up its own shader at every level.
    if (Mentions(name, "Bumped Specular") || name == "Diffuse" || Mentions(name, "Mobile/Diffuse"))
        return sceneShader();
    if (name == translucentPair.full || Mentions(name, translucentPair.cheap)) return transparentDiffuse();
    return shader;
}

bool ShaderSettings::SceneShader(const Ref<Shader>& shader) {
    // True for any of the three, whatever the quality. The first test also keeps a missing shader
    // from equalling a lookup that found nothing.
    return shader && (shader == diffuse() || shader == bumpSpecular() || shader == moblieDiffuse());
}

bool ShaderSettings::ContainsUVChangingAlphaBlended(const Ref<Material>& material) {
    return material && material->shader() == uvchangingAlphaBlended();
}

void ShaderSettings::AddToList(List<Ref<Shader>>& list, std::string_view shaderName) {
    // Both shaders of the pair go in, whatever the present quality. Nothing checks for duplicates,
    // so the same name given twice is listed twice.
    if (const ShaderPair* pair = ToonPairOf(shaderName))
        return list.append(std::array{Shader::find(pair->cheap), Shader::find(pair->full)});
    // Has to follow the toon families, because the names of the flashing pair contain `Dye` too.
    if (Mentions(shaderName, "Dye")) return list.append(std::array{dyeNoShadow(), dyeWithShadow()});
    for (const ShaderRule& rule : listingRules)
        if (rule.Fits(shaderName)) return list.append(std::array{rule.shader()});
    // Stands apart from `listingRules` because a rule yields one shader and this look has two. A
    // name that fits nothing up to here adds nothing.
    if (Mentions(shaderName, "Ghost/"))
        list.append(std::array{Shader::find(ghostPair.full), Shader::find(ghostPair.cheap)});
}
