/*
 * Sets the effect's render queue to that of the followed widget plus Depth, and compares the two
 * each frame to sort again after a change.
 */
#include "game/fx/effects/interface/SetParticleDepth.h"

#include "engine/render/ParticleEmitter.h"
#include "engine/widgets/Widgets.h"
#include "game/model/battle/BattleInfo.h"
#include "game/ui/framework/screen/DesignScreen.h"

DESCRIBE(SetParticleDepth, Depth, m_SortOrder, Init, ("optional"), sprite, texture, panel, ("private"), QueueDepth)

int SetParticleDepth::getNowQueue() {
    if (sprite) return sprite->renderQueue();
    if (texture) return texture->renderQueue();
    if (!panel) panel = Panel::governing(object());
    return panel->renderQueue();
}

void SetParticleDepth::Init() {
    // Noted before the checks below, so an object without a material isn't tried again each frame.
    // A widget at queue 3010 with a Depth of 5 gives 3015.
    QueueDepth = getNowQueue() + Depth;
    const Ref<Renderer> renderer = object().get<Renderer>();
    if (!renderer || !renderer->material()) return;
    renderer->ownMaterial()->setQueue(QueueDepth);
    if (m_SortOrder != 0) renderer->sortingOrder = m_SortOrder;
    else if (BattleInfo::Instance()->inBattle) renderer->sortingOrder = Panel::governing(object())->sortingOrder();
}

void SetParticleDepth::whenStarted() {
    constexpr int narrowScreenHeight = 768;
    constexpr float narrowScreenSize = 0.86f;
    Init();
    const Ref<ParticleEmitter> emitter = object().get<ParticleEmitter>();
    // Done here and not in Init, which runs repeatedly and would shrink the emitter each time.
    if (emitter && DesignScreen::GetScreenHeight() == narrowScreenHeight)
        emitter->size = emitter->size * narrowScreenSize;
}

void SetParticleDepth::update() {
    if (getNowQueue() + Depth != QueueDepth) Init();
}
