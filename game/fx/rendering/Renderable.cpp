/*
 * Dresses a figure's skins in shared sets of materials. `FindRenderers` gathers the skins and
 * gives each a unique name; by that name `SetLiftTimeMaterials` fills or finds a set in the static
 * `liftTimeMaterials`, and the figure then wears the very materials of the set. So
 * `OptionModelCheck` can change shaders in place, and all who wear the set show it.
 * `OriginMaterials` holds the separate record that `ResetMaterials` returns to. `renderers` and
 * `liftTimeNames` are parallel: place i in both means the same skin.
 */
#include "game/fx/rendering/Renderable.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/render/SkinRenderer.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/fx/effects/XMotionTrail.h"
#include "game/fx/rendering/HitFlash.h"
#include "game/fx/rendering/ShaderSettings.h"

DESCRIBE(Renderable, ("private"), initName, liftTimeName, renderers, liftTimeNames, m_Trails, m_meshRenderer, particles,
         enablePersonalEffect, enableEnablePersonalParticles)

namespace {

/// Ends the names of the skins that take the cheap shaders at any quality.
constexpr std::string_view lowQualityMark = "_ToLow";

/// A model's skins as it was built.
struct BuiltModel {
    List<std::string> names;
    List<Renderable::Materials> materials;
};

// By the set's key, then by the skin's name.
Dictionary<std::string, Renderable::MaterialSet> liftTimeMaterials;
Dictionary<std::string, BuiltModel> OriginMaterials;

/// Refills the skin's list, so that a flash allocates nothing.
void Dress(SkinRenderer& skin, const Renderable::Materials& materials) {
    skin.materials.clear();
    skin.materials.append(materials);
}

} // namespace

void Renderable::FindRenderers(const Ref<SceneObject>& model, bool receiveShadows, bool /*useLightProbes*/,
                               bool toLowQuality) {
    initName = liftTimeName = model->name;
    renderers = model->allBelow<SkinRenderer>(Search::includeInactive);
    for (const Ref<SkinRenderer>& skin : renderers) skin->receivesShadows = receiveShadows;
    SetRendererNames(renderers, liftTimeNames, toLowQuality);

    particles = model->allBelow<ParticleEmitter>();
    if (!particles.empty()) ZephMainController::ToggleParticleEffect(model);

    m_Trails = model->allBelow<XMotionTrail>();
    m_meshRenderer = model->allBelow<MeshRenderer>();
    // `EnablePersonalEffect` switches a trail by its whole object, so meshes within one are left
    // out here and keep their own enabled state.
    for (const Ref<XMotionTrail>& trail : m_Trails)
        m_meshRenderer.removeIf(
            [&](const Ref<MeshRenderer>& mesh) { return mesh->object().isWithin(trail->object()); });
}

void Renderable::SetRendererNames(const List<Ref<SkinRenderer>>& skins, List<std::string>& names, bool toLowQuality) {
    for (const Ref<SkinRenderer>& skin : skins) {
        // A reference, so the object itself is renamed. Underscores go in front, which keeps the
        // mark at the end, where `OptionModelCheck` looks for it: two skins called `Body` become
        // `Body_ToLow` and `_Body_ToLow`.
        std::string& name = skin->object().name;
        if (toLowQuality) name += lowQualityMark;
        while (names.contains(name)) name.insert(0, "_");
        names.add(name);
    }
}

bool Renderable::Owns(const Ref<SkinRenderer>& skin) const { return renderers.contains(skin); }

void Renderable::SetLiftTimeMaterials(std::string_view key, const Ref<Renderable>& wing) {
    liftTimeName = key.empty() ? initName : std::string(key);
    MaterialSet& set = getLiftTimeMaterials(liftTimeName);
    for (int i = 0; i < std::min(renderers.size(), liftTimeNames.size()); ++i) {
        if (wing && wing->Owns(renderers[i])) continue;
        // Only the first figure to bring this skin fills the entry. It gives copies, so that later
        // shader changes stay within the set, and keeps empty slots, so that the materials after
        // them don't move up.
        if (!set.contains(liftTimeNames[i]))
            for (const Ref<Material>& worn : renderers[i]->materials)
                set[liftTimeNames[i]].add(worn ? worn->copy() : nullptr);
        Dress(*renderers[i], set[liftTimeNames[i]]);
    }
    // Runs after the dressing without harm, because the skins already wear these same materials.
    OptionModelCheck(set);
}

void Renderable::SetMaterialTo(std::string_view key) {
    const MaterialSet* set = liftTimeMaterials.find(key);
    // Looks the set up without making it, so an unknown key changes nothing. With unequal counts a
    // place would no longer pair a skin with its name. Skins that the set lacks keep what they
    // wear.
    if (!set || liftTimeNames.size() != renderers.size()) return;
    for (int i = 0; i < renderers.size(); ++i)
        if (const Materials* materials = set->find(liftTimeNames[i]); materials && !liftTimeNames[i].empty())
            Dress(*renderers[i], *materials);
}

// Wings were added after the model was recorded. Their names stay, or `SetMaterialTo` would refuse the hero for good.
void Renderable::ResetMaterials() {
    const BuiltModel* built = OriginMaterials.find(initName);
    if (initName.empty() || renderers.empty() || !built) return;
    // With three skins and two recorded ones, the third keeps its materials and its name. A name
    // that has to be added here is empty, and `SetMaterialTo` passes over it.
    liftTimeNames.resize(renderers.size());
    for (int i = 0; i < std::min(renderers.size(), built->names.size()); ++i) {
        liftTimeNames[i] = built->names[i];
        Dress(*renderers[i], built->materials[i]);
    }
    liftTimeName = initName;
}

void Renderable::AddLiftTimeMaterials(std::string_view key, std::string_view rendererName, Materials materials) {
    getLiftTimeMaterials(key).tryAdd(rendererName, std::move(materials));
}

Renderable::MaterialSet& Renderable::getLiftTimeMaterials(std::string_view key) { return liftTimeMaterials[key]; }

void Renderable::AddModelMaterial(std::string_view modelName, const Ref<SceneObject>& model) {
    if (OriginMaterials.contains(modelName)) return;
    BuiltModel& built = OriginMaterials[modelName];
    // The same search as in `FindRenderers`, inactive skins included, since `ResetMaterials`
    // matches the record to a figure by place.
    const List<Ref<SkinRenderer>> skins = model->allBelow<SkinRenderer>(Search::includeInactive);
    for (const Ref<SkinRenderer>& skin : skins) built.materials.add(skin->materials);
    SetRendererNames(skins, built.names, false);
}

void Renderable::OptionModelCheck(const MaterialSet& set) {
    for (const auto& [name, materials] : set) {
        // The skin's name decides, not the set, so one set can mix both kinds.
        const auto suitable = name.ends_with(lowQualityMark) ? ShaderSettings::GetLowQualityShader
                                                             : ShaderSettings::GetCurrentQualityShader;
        for (const Ref<Material>& material : materials)
            if (material) ChangeShaderTo(suitable(material->shader()), material);
    }
}

void Renderable::OnOptionModelChanged() {
    for (const auto& set : liftTimeMaterials) OptionModelCheck(set.value);
}

void Renderable::ClearStaticManagedData() {
    CharController::ClearStaticManagedData();
    HitFlash::ClearStaticManagedData();
    liftTimeMaterials.clear();
    OriginMaterials.clear();
}

void Renderable::ChangeShaderTo(const Ref<Shader>& shader, const Ref<Material>& material) {
    if (!shader || !material || material->shader() == shader) return;
    // Asked once before the shader changes and once after, since the two shaders may use different
    // names. A texture read from `_MainTex` can thus be written to `_MainTexture`.
    const auto mainTextureName = [&] { return material->has("_MainTexture") ? "_MainTexture" : "_MainTex"; };
    std::optional<Color> color;
    // The dye colour wins when both exist, while `ChangeShaderColorTo` prefers `_Color` for
    // writing. All reading has to come before `setShader`.
    if (material->has("_DyeColor")) color = material->color("_DyeColor");
    else if (material->has("_Color")) color = material->color();
    // Matters only when the old shader had neither of the two colours above: a `_Color` that the
    // new one brings then starts as white.
    const bool hadMainColor = material->has("_ColorMain") && material->color("_ColorMain") != Color::clear;
    const Ref<Texture> texture = material->texture(mainTextureName());

    // The dye texture needs no carrying: a material keeps its values by name.
    material->setShader(shader);
    material->setTexture(mainTextureName(), texture);
    if (color) ChangeShaderColorTo(*color, material);
    else if (hadMainColor && material->has("_Color")) material->setColor("_Color", Color::white);
}

void Renderable::ChangeShaderColorTo(Color color, const Ref<Material>& material) {
    if (material->has("_Color")) material->setColor("_Color", color);
    else if (material->has("_DyeColor")) material->setColor("_DyeColor", color);
}

void Renderable::EnablePersonalEffect(bool enable) {
    // Stores the new state and compares the old one, so a repeated call touches nothing.
    if (std::exchange(enablePersonalEffect, enable) == enable) return;
    for (const Ref<XMotionTrail>& trail : m_Trails)
        if (trail) trail->object().setActive(enable);
    for (const Ref<MeshRenderer>& mesh : m_meshRenderer)
        if (mesh) mesh->setEnabled(enable);
}

void Renderable::EnablePersonalParticles(bool enable) {
    if (std::exchange(enableEnablePersonalParticles, enable) == enable) return;
    for (const Ref<ParticleEmitter>& emitter : particles) emitter->emits = enable;
}
