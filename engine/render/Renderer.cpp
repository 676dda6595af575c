/*
 * Keeps the list of running renderers and the materials that each one wears. A renderer enters the
 * list when enabled and remembers its place there, so that it can leave without a search.
 * Materials stay shared until ownMaterials swaps them for copies marked with this renderer's id.
 */
#include "engine/render/Renderer.h"

#include "engine/assets/Resources.h"
#include "engine/render/Camera.h"

namespace engine {

DESCRIBE(Renderer, materials, ("material", &Self::writtenMaterial, &Self::setWrittenMaterial), sortingOrder,
         castsShadows, receivesShadows, lightMapIndex, lightMapArea)

namespace {
List<Renderer*> runningRenderers;
}

const List<Renderer*>& Renderer::running() noexcept { return runningRenderers; }

void Renderer::whenEnabled() {
    placeInRunning = runningRenderers.size();
    runningRenderers.add(this);
}

void Renderer::whenDisabled() {
    // The last entry fills the gap: when B leaves A, B, C, then C takes place 1 and the list is A,
    // C. The place is reset last, since the lines before still need it.
    runningRenderers[placeInRunning] = runningRenderers.back();
    runningRenderers.back()->placeInRunning = placeInRunning;
    runningRenderers.removeLast();
    placeInRunning = -1;
}

void Renderer::setMaterial(Ref<Material> material) {
    if (materials.empty()) materials.resize(1);
    materials.front() = std::move(material);
}

const List<Ref<Material>>& Renderer::ownMaterials() {
    for (Ref<Material>& material : materials) {
        // A copy already carries this id, so later calls keep it, along with the changes made to
        // it.
        if (!material || material->ownerId == instanceId()) continue;
        material = material->copy();
        material->ownerId = instanceId();
    }
    return materials;
}

Ref<Material> Renderer::ownMaterial() {
    ownMaterials();
    return material();
}

const Material& Renderer::materialOfPart(int part) const {
    static const Material placeholder;
    return materials.hasIndex(part) && materials[part] ? *materials[part] : placeholder;
}

bool Renderer::isInView() const {
    if (!isRunning()) return false;
    const std::optional<Bounds> bounds = worldBounds();
    return std::ranges::any_of(Camera::running(), [&](const Camera* camera) {
        // Without bounds, a camera that has the layer is enough.
        return camera->layers.has(object().layer()) && (!bounds || camera->sees(*bounds));
    });
}

void Renderer::setWrittenMaterial(const Value& written) {
    // A written none leaves the materials as they are.
    if (written.isMap()) setMaterial(Material::fromSettings(written.map()));
    else if (written.isText()) setMaterial(Resources::load<Material>(written.text()));
    else if (!written.isNone()) setMaterial(valueAs<Ref<Material>>(written));
}

} // namespace engine
