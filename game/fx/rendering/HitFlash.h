#pragma once
#include "game/foundation/Engine.h"

class IController;
class Renderable;
namespace engine {
class Material;
}

/// Makes a figure blink when it is hit: red at once, then pale, then its own look again.
///
/// The two colours are sets of `Renderable`, built once for each look, so a flash makes no material.
class HitFlash : public Component {
public:
    /// Game seconds from the hit.
    static constexpr float whiteAfterSeconds = 0.14f, overAfterSeconds = 0.28f;

    /// Builds the two sets for the look that the figure wears. Until then a new look doesn't flash; wings never do.
    void Init(const Ref<Renderable>& figure, const Ref<IController>& controller = nullptr,
              const Ref<Renderable>& wing = nullptr);
    /// The steps of an earlier flash stay pending.
    void Flash();
    /// Ends the flash at once; false when the figure wears its own look anyway.
    bool ResetHitFlash();

    void SetShaderToRed();
    void SetShaderToWhite();
    void SetShaderToOrig();

    static void ChangeMaterialColor(const Ref<Material>& material, Color color);
    /// A copy of the template with the original's texture.
    static Ref<Material> CreateClonedHitFlashMaterial(const Material& flashTemplate, const Material& original);
    static void ClearStaticManagedData();

    Ref<Renderable> renderable;
    /// One of the two colours is worn.
    bool IsShaderChanged = false;

private:
    static const Type description;

    void BuildSets(const Ref<Renderable>& wing);
    Ref<Material> FlashCopyOf(const Ref<Material>& original, Color tint) const;
    /// The key of the figure's look with that ending.
    const std::string& KeyWith(std::string_view ending);

    Ref<Material> FlashMaterial;
    std::string m_keyScratch;
    /// The keys of the looks that have their two sets.
    static inline List<std::string> AllNames;
};
