#include "game/ui/framework/lists/ClippedEffects.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/render/SkinRenderer.h"
#include "engine/widgets/Panel.h"
#include "game/fx/effects/interface/SetParticleDepth.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/CUIWindow.h"

namespace {

/// The shader that draws the same within a rectangle; empty when there is none, or it is that one already.
std::string_view cutOffShaderFor(const Ref<Renderer>& renderer, const std::string& shader) {
    constexpr std::string_view toon = "Toon Shader/ScreenCutoff_Toon";
    if (renderer.as<SkinRenderer>()) return shader == toon ? "" : toon;
    if (renderer.as<MeshRenderer>() && shader == "Effects/Distortion/Free/CutOutCullOff")
        return "Effects/Distortion/Free/CutOutCullOff_ScreenCutoff";
    if (!renderer.as<ParticleEmitter>()) return {};
    if (shader == "Mobile/Particles/Additive" || shader == "Particles/Additive")
        return "Mobile/Particles/ScreenCutoff_Particle";
    if (shader == "Mobile/Particles/Alpha Blended" || shader == "Particles/Alpha Blended")
        return "Mobile/Particles/ScreenCutoff_AlphaBlended";
    return shader == "Particles/Alpha Blended Premultiply" ? "Particles/ScreenCutoff_AlphaBlendedPremultiply" : "";
}

void cutOffAt(const Ref<Renderer>& renderer, const Rect& edges) {
    for (int i = 0; i < renderer->materials.size(); ++i) {
        if (!renderer->materials[i]) continue;
        const std::string_view cutOff = cutOffShaderFor(renderer, renderer->materials[i]->shader()->name);
        if (cutOff.empty()) continue;
        const Ref<Material> own = renderer->ownMaterials()[i];
        own->setShader(Shader::named(cutOff));
        own->setVector("_ScreenSize", {edges.x, edges.y, edges.max().x, edges.max().y});
    }
}

/// One conversion, from its request on.
struct EffectClipping final : Object {
    EffectClipping(Ref<Panel> panel, Ref<Panel> edges) : panel(std::move(panel)), edges(std::move(edges)) {}

    void Start() { TheWindows().run(SetSfx()); }

    Routine SetSfx() {
        constexpr float layoutSeconds = 0.05f;
        co_await seconds(layoutSeconds);
        if (!panel) co_return;
        const Ref<Panel> clipping = edges ? edges : panel;
        for (const Ref<Renderer>& renderer : panel->object().allBelow<Renderer>(Search::includeInactive)) {
            if (clipping->clips()) cutOffAt(renderer, clipping->worldRect());
            const Ref<SetParticleDepth> depth = renderer->object().get<SetParticleDepth>();
            if (!depth) continue;
            if (renderer.as<ParticleEmitter>()) depth->panel = panel;
            depth->Init();
        }
    }

    const Ref<Panel> panel, edges;
};

} // namespace

void ClippedEffects::SetSoftClipSfx(const Ref<Panel>& panel, const Ref<CUIWindow>& window, bool isWindow,
                                    const Ref<Panel>& targetPanel) {
    const Ref<EffectClipping> clipping = make<EffectClipping>(panel, targetPanel);
    if (isWindow && window && window->TweenAnimation) window->onOpen += {clipping, &EffectClipping::Start};
    else clipping->Start();
}
