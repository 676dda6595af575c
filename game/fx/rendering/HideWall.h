#pragma once
#include "game/fx/cameras/RealTime.h"

namespace engine {
class Material;
class Renderer;
class Shader;
} // namespace engine

/// Fades the renderer on its object out and in again, on real time. `HideWallEffect` decides when.
class HideWall : public RealTime {
public:
    static constexpr float fadeOutSeconds = 0.25f, fadeInSeconds = 0.5f;

    /// Gives the renderer materials of its own. On an object without a renderer or materials it removes itself.
    void Initialize();
    /// Always begins fully opaque, and switches the renderer off at the end.
    void StartHide();
    /// Begins where a fade-out has got to.
    void StartShow();
    bool IsReturning() const { return m_fade == Fade::in; }
    /// These make it opaque: with the shader that can fade, and with the one that scenery has at this quality.
    void SetShaders();
    void ResetShaders();

    bool Initialized = false;
    /// From the first step of a fade-out to the end of a fade-in.
    bool hiding = false;
    float alpha = 1;

private:
    enum class Fade { none, out, in };
    static const Type description;

    void update() override;
    void whenDestroyed() override;

    bool AdoptMaterials();
    void SetAlpha(float value);

    Fade m_fade = Fade::none;
    Ref<Renderer> m_renderer;
    /// What the renderer wore, the copies that fade, and the shader that each copy came with.
    List<Ref<Material>> sharedMaterials, materials;
    List<Ref<Shader>> shaders;
};
