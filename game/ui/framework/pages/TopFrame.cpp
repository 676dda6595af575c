#include "game/ui/framework/pages/TopFrame.h"

#include "engine/widgets/Panel.h"

DESCRIBE(TopFrame, panelPrefab, pageName, ("private"), panel, manager)

Ref<Panel> TopFrame::PagePanel() const { return panel ? panel->get<Panel>() : nullptr; }

void TopFrame::Show(SceneObject& topPage) {
    if (!panel) panel = instantiate(panelPrefab, &topPage);
}

void TopFrame::Hide() {
    if (panel) panel->destroy();
    CleanUp();
}
