/*
 * Applies a chosen render queue whenever the number changes; subclasses only choose which
 * renderers it reaches.
 */
#include "game/fx/effects/interface/SetRenderQueue.h"

#include "engine/render/ParticleEmitter.h"

DESCRIBE(SetRenderQueue, renderQueue, ("private"), oldrenderQueue)
DESCRIBE(SetAllRenderQueue)
DESCRIBE(SetChildRenderQueue)

void SetRenderQueue::update() {
    // The old value starts at 0, so the default of 3000 is applied in the first frame.
    if (std::exchange(oldrenderQueue, renderQueue) == renderQueue) return;
    for (const Ref<Renderer>& renderer : Renderers())
        if (renderer && renderer->material()) renderer->ownMaterial()->setQueue(renderQueue);
}

List<Ref<Renderer>> SetRenderQueue::Renderers() const { return {object().get<Renderer>()}; }

List<Ref<Renderer>> SetAllRenderQueue::Renderers() const {
    List<Ref<Renderer>> emitters;
    emitters.append(object().allBelow<ParticleEmitter>());
    return emitters;
}
