#include "game/fx/rendering/HideWall.h"

#include "engine/render/Renderer.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/fx/rendering/ShaderSettings.h"

DESCRIBE(HideWall, ("private"), Initialized, hiding, alpha, m_fade, m_renderer, sharedMaterials, materials, shaders)

void HideWall::Initialize() {
    if (Initialized) return;
    m_renderer = object().get<Renderer>();
    if (!m_renderer || m_renderer->materials.empty()) {
        DebugFight::Log(m_renderer ? "renderer.sharedMaterials.Length == 0" : "renderer == null");
        return destroy();
    }
    AdoptMaterials();
    Initialized = true;
    hiding = false;
}

// A room that turns wet gives its walls other materials behind our back, so every fade looks again. True when it found
// new ones.
bool HideWall::AdoptMaterials() {
    if (m_renderer->materials == materials) return false;
    sharedMaterials = m_renderer->materials;
    materials = m_renderer->ownMaterials();
    shaders.clear();
    for (const Ref<Material>& material : materials) shaders.add(material ? material->shader() : nullptr);
    return true;
}

void HideWall::StartHide() {
    Initialize();
    if (!Initialized) return;
    setEnabled(true);
    SetShaders();
    m_fade = Fade::out;
}

void HideWall::StartShow() {
    if (!Initialized) return;
    if (const float reached = alpha; AdoptMaterials()) {
        SetShaders();
        SetAlpha(reached);
    }
    m_renderer->setEnabled(true);
    setEnabled(true);
    m_fade = Fade::in;
}

void HideWall::SetShaders() {
    if (!Initialized) return;
    AdoptMaterials();
    for (const Ref<Material>& material : materials)
        if (material) material->setShader(ShaderSettings::transparentDiffuse());
    SetAlpha(1);
}

void HideWall::ResetShaders() {
    if (!Initialized) return;
    AdoptMaterials();
    for (int i = 0; i < materials.size(); ++i)
        if (materials[i]) materials[i]->setShader(ShaderSettings::GetCurrentSceneShader(shaders[i]));
    SetAlpha(1);
}

void HideWall::SetAlpha(float value) {
    alpha = clamp01(value);
    for (const Ref<Material>& material : materials) {
        if (!material) continue;
        for (const char* property : {"_Color", "_DyeColor", "Color"}) {
            if (!material->has(property)) continue;
            material->setColor(property, material->color(property).withAlpha(alpha));
            break;
        }
    }
}

void HideWall::update() {
    if (m_fade == Fade::none) return;
    const float next = alpha + deltaTime() / (m_fade == Fade::in ? fadeInSeconds : -fadeOutSeconds);
    SetAlpha(next);
    if (m_fade == Fade::out) hiding = true;
    if (next < 0) {
        m_fade = Fade::none;
        m_renderer->setEnabled(false);
    } else if (next > 1) {
        m_fade = Fade::none;
        hiding = false;
        ResetShaders();
        setEnabled(false);
    }
}

void HideWall::whenDestroyed() {
    if (Initialized && m_renderer) m_renderer->materials = sharedMaterials;
}
