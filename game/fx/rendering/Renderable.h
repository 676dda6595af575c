#pragma once
#include "game/foundation/Engine.h"

class XMotionTrail;
namespace engine {
class Material;
class MeshRenderer;
class ParticleEmitter;
class Shader;
class SkinRenderer;
} // namespace engine

/// The renderers of one figure or of one pair of wings, and the sets of materials that they can wear.
///
/// A set has a key, and holds the materials for each of a model's skins by the skin's name. The model's own name is the
/// key of its usual look; the rim of an elite monster and the two colours of `HitFlash` are further sets. All copies of
/// a model share the sets, so a horde costs the materials of one monster, and a change of the graphics option is one
/// pass over the sets.
///
///     Renderable::AddModelMaterial(model->name, model);      // the factory, so that `ResetMaterials` can go back
///     renderable->FindRenderers(model, false, false, false);
///     renderable->SetLiftTimeMaterials("", wing);            // the first copy's materials become the usual set
///
/// A set's materials belong to the set and to no figure. So what should show on one figure alone, or on those of one
/// side, needs a set of its own: whatever is written to a skin's `ownMaterials()` is gone after the next flash.
///
/// The sets last until `ClearStaticManagedData`, which is called whenever another scene is loaded.
class Renderable : public Object {
public:
    using Materials = List<Ref<Material>>;
    /// By the names of the skins.
    using MaterialSet = Dictionary<std::string, Materials>;

    /// With `toLowQuality` the figure has no outlines at any quality. The engine lights all figures by the scene's
    /// ambient light, so `useLightProbes` makes no difference.
    void FindRenderers(const Ref<SceneObject>& model, bool receiveShadows, bool useLightProbes, bool toLowQuality);
    /// Renames the skins' objects until each has a name of its own, and appends those names.
    static void SetRendererNames(const List<Ref<SkinRenderer>>& skins, List<std::string>& names, bool toLowQuality);
    /// Whether the skin is one of `renderers`.
    bool Owns(const Ref<SkinRenderer>& skin) const;

    // Wearing a set

    /// Makes the set the figure's look; an empty key is the model's own. Skins that the set lacks give it the materials
    /// that they wear. The wing's skins are left alone.
    void SetLiftTimeMaterials(std::string_view key, const Ref<Renderable>& wing = nullptr);
    /// Puts an existing set on for a moment: `liftTimeName` stays.
    void SetMaterialTo(std::string_view key);
    /// Back to the materials that `AddModelMaterial` recorded.
    void ResetMaterials();

    // The sets

    /// The first entry for a skin stays.
    static void AddLiftTimeMaterials(std::string_view key, std::string_view rendererName, Materials materials);
    /// Made when it is missing. Valid until another set is made.
    static MaterialSet& getLiftTimeMaterials(std::string_view key);
    /// Only the first call for a name counts.
    static void AddModelMaterial(std::string_view modelName, const Ref<SceneObject>& model);
    /// These give one set, or all, the shaders of the present graphics quality.
    static void OptionModelCheck(const MaterialSet& set);
    static void OnOptionModelChanged();
    static void ClearStaticManagedData();

    // Single materials

    /// Carries the colour and the textures over, whatever the two shaders call them.
    static void ChangeShaderTo(const Ref<Shader>& shader, const Ref<Material>& material);
    static void ChangeShaderColorTo(Color color, const Ref<Material>& material);

    // What the figure carries

    /// Its trails and its rigid meshes.
    void EnablePersonalEffect(bool enable);
    void EnablePersonalParticles(bool enable);

    /// The model's name, and the key of the figure's look.
    std::string initName, liftTimeName;
    /// The skins, a hero's wings last, and the name of each.
    List<Ref<SkinRenderer>> renderers;
    List<std::string> liftTimeNames;
    List<Ref<XMotionTrail>> m_Trails;
    List<Ref<MeshRenderer>> m_meshRenderer;
    List<Ref<ParticleEmitter>> particles;
    bool enablePersonalEffect = true, enableEnablePersonalParticles = true;

private:
    static const Type description;
};
