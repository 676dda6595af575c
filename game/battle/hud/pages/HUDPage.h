#pragma once
#include "game/ui/framework/pages/UIPageManager.h"

/// Base of the five pages of the battle's HUD. A page's widgets lie in `contents`, below the object that carries its
/// panel. The HUD's template brings both; `Show` builds whatever a page has come without.
class HUDPage : public UIPage {
public:
    using UIPage::Show;

    Ref<Panel> PagePanel() const override;
    void Initialize(UIPageManager& pages) override { manager = &pages; }
    void Show(SceneObject& topPage) override;
    void Hide() override { object().setActive(false); }
    void FakeHiding() override;

    Ref<SceneObject> panel, contents;

protected:
    /// These two are called when their field is empty. By default: a child with a panel, and an empty child of that.
    virtual void BuildPanel(SceneObject& topPage);
    virtual void BuildContents();

    /// The battle runs without one.
    Ref<UIPageManager> manager;

private:
    static const Type description;
};
