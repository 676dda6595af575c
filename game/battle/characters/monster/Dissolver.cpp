#include "game/battle/characters/monster/Dissolver.h"

#include "engine/render/Material.h"
#include "engine/render/SkinRenderer.h"
#include "game/fx/rendering/Renderable.h"
#include "game/fx/rendering/ShaderSettings.h"

namespace {

constexpr Color unlit{0, 0, 0, 1};

Ref<Material> DissolvingCopyOf(const Material& worn, const Material& dead) {
    const Ref<Material> copy = worn.copy();
    const Color rimColor = worn.has("_RimColor") ? worn.color("_RimColor") : unlit;
    const float rimWidth = worn.has("_RimWidth") ? worn.number("_RimWidth") : 0;

    // A ghost's own shader can dissolve.
    if (worn.shader() != ShaderSettings::ghostShader()) Renderable::ChangeShaderTo(dead.shader(), copy);
    else if (copy->has("_OutlineColor")) copy->setColor("_OutlineColor", unlit);

    if (copy->has("_RimColor")) copy->setColor("_RimColor", rimColor);
    if (copy->has("_RimWidth")) copy->setNumber("_RimWidth", rimWidth);
    if (copy->has("_DissolveSrc")) copy->setTexture("_DissolveSrc", dead.texture("_DissolveSrc"));
    return copy;
}

} // namespace

void Dissolver::Begin(const Renderable& body, const Ref<Material>& dead) {
    if (dead && (dissolvers.size() != body.renderers.size() || copiedLook != body.liftTimeName)) {
        copiedLook = body.liftTimeName;
        dissolvers.clear();
        for (const Ref<SkinRenderer>& skin : body.renderers) {
            List<Ref<Material>>& copies = dissolvers.add({});
            if (!skin) continue;
            for (const Ref<Material>& worn : skin->materials)
                copies.add(worn ? DissolvingCopyOf(*worn, *dead) : nullptr);
        }
    }
    for (int i = 0; dead && i < dissolvers.size(); ++i)
        if (body.renderers[i]) body.renderers[i]->materials = dissolvers[i];
    Reset();
    isRunning = true;
}

bool Dissolver::Advance(float seconds) {
    if (!isRunning) return false;
    progress += seconds * m_fDestruktionSpeed;
    SetAmount(progress);
    isRunning = progress <= 1;
    return !isRunning;
}

void Dissolver::Reset() {
    progress = 0;
    isRunning = false;
    SetAmount(0);
}

void Dissolver::SetAmount(float amount) {
    for (const List<Ref<Material>>& copies : dissolvers)
        for (const Ref<Material>& material : copies)
            if (material && material->has("_Amount")) material->setNumber("_Amount", amount);
}
