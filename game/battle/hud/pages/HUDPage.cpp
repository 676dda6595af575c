#include "game/battle/hud/pages/HUDPage.h"

#include "engine/widgets/Panel.h"

DESCRIBE(HUDPage, ("optional"), panel, contents, ("private"), manager)

Ref<Panel> HUDPage::PagePanel() const { return panel ? panel->getAbove<Panel>() : nullptr; }

void HUDPage::Show(SceneObject& topPage) {
    object().setActive(true);
    if (!panel) BuildPanel(topPage);
    if (!contents) BuildContents();
}

void HUDPage::FakeHiding() {
    if (const Ref<SceneObject> shown = std::exchange(contents, nullptr)) shown->destroy();
}

void HUDPage::BuildPanel(SceneObject& topPage) {
    panel = SceneObject::create(Name() + "Panel", &topPage);
    panel->add<Panel>();
}

void HUDPage::BuildContents() { contents = SceneObject::create(Name() + "Contents", panel); }
