#include "game/fx/effects/scripts/MaterialScripts.h"

#include "engine/render/FloatRange.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinRenderer.h"

DESCRIBE(sfx_UV_Scroller, targetMaterialSlot, speedX, speedY, ("private"), renderer, timeWent)
DESCRIBE(sfx_material_Gradient, Gradient, timeMultiplier, ("private"), renderer, time)
DESCRIBE(AttachShader)

void sfx_UV_Scroller::whenStarted() { renderer = object().get<Renderer>(); }

// The material is asked for in every frame, since a clipped panel may have exchanged it.
void sfx_UV_Scroller::update() {
    timeWent += Vec2{speedX, speedY} * Clocks::scaled.delta();
    if (!renderer || !renderer->materials.hasIndex(targetMaterialSlot)) return;
    if (const Ref<Material>& material = renderer->ownMaterials()[targetMaterialSlot]) material->uvOffset = timeWent;
}

void sfx_material_Gradient::whenStarted() {
    renderer = object().get<Renderer>();
    Tint(Color::clear);
}

void sfx_material_Gradient::update() {
    time += Clocks::scaled.delta() * timeMultiplier;
    Tint(mixAlong(Gradient, time, Color::white));
}

void sfx_material_Gradient::Tint(Color color) const {
    if (renderer && renderer->material()) renderer->ownMaterial()->setColor("_TintColor", color);
}

void AttachShader::whenStarted() {
    for (const Ref<Renderer>& renderer : object().allBelow<Renderer>()) {
        if (!renderer.as<MeshRenderer>() && !renderer.as<SkinRenderer>()) continue;
        for (const Ref<Material>& material : renderer->materials)
            if (const Ref<Shader> own = material ? Shader::find(material->shader()->name) : nullptr)
                material->setShader(own);
    }
    destroy();
}
