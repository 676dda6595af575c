/*
 * Writes the panel's present rectangle into the material of each emitter below, switched-off ones
 * included; after the panel moves, Clip has to be called again.
 */
#include "game/fx/effects/interface/ParticleSystemClipper.h"

#include "engine/render/ParticleEmitter.h"
#include "engine/widgets/Panel.h"

DESCRIBE(ParticleSystemClipper, m_targetPanel, m_shader, Clip)

Vec4 ParticleSystemClipper::CalcClipArea() const {
    const Rect edges = m_targetPanel->worldRect();
    // A panel from (1, 2) to (5, 6) gives 1, 2, 5, 6.
    return {edges.x, edges.y, edges.max().x, edges.max().y};
}

void ParticleSystemClipper::Clip() {
    const Vec4 area = CalcClipArea();
    for (const Ref<ParticleEmitter>& emitter : object().allBelow<ParticleEmitter>(Search::includeInactive)) {
        const Ref<Material> material = emitter->ownMaterial();
        if (!material) continue;
        if (material->shader()->name != ShaderName)
            material->setShader(m_shader ? m_shader : Shader::named(ShaderName));
        material->setVector("_Area", area);
    }
}
