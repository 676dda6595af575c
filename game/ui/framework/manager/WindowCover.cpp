#include "game/ui/framework/manager/WindowCover.h"

#include "engine/render/ParticleEmitter.h"
#include "engine/widgets/Panel.h"
#include "game/ui/framework/CUIWindow.h"

DESCRIBE(WindowCover, ("private"), m_bCovers, m_listRenderer)

void WindowCover::Update(const List<Ref<CUIWindow>>& stack, const Ref<SceneObject>& background) {
    if (!background) return;

    // Those that go with their scene have lost theirs.
    const auto hasPanel = [](const Ref<CUIWindow>& window) { return window && window->m_Panel; };
    int maskedDepth = INT_MIN;
    for (const Ref<CUIWindow>& window : stack)
        if (hasPanel(window) && window->ShowMask) maskedDepth = std::max(maskedDepth, window->m_Panel->depth());

    for (const Ref<CUIWindow>& window : stack) {
        if (!hasPanel(window)) continue;
        if (window->m_Panel->depth() < maskedDepth) window->object().getOrAdd<WindowCover>()->Cover();
        else if (const Ref<WindowCover> cover = window->object().get<WindowCover>()) cover->Uncover();
    }
}

void WindowCover::Cover() {
    if (std::exchange(m_bCovers, true)) return;
    object().get<Panel>()->setEnabled(false);
    for (const Ref<Renderer>& renderer : object().allBelow<Renderer>()) {
        // An effect that has run out would begin again.
        const Ref<ParticleEmitter> effect = renderer.as<ParticleEmitter>();
        if (!renderer->isEnabled() || (effect && !effect->isAlive())) continue;
        renderer->setEnabled(false);
        m_listRenderer.add(renderer);
    }
}

void WindowCover::Uncover() {
    if (!std::exchange(m_bCovers, false)) return;
    object().get<Panel>()->setEnabled(true);
    for (const Ref<Renderer>& renderer : std::exchange(m_listRenderer, {}))
        if (renderer) renderer->setEnabled(true);
}
