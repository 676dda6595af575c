#pragma once
#include "game/ui/framework/pages/UIPageManager.h"

/// A page that is only a bar, made whenever it is shown.
class TopFrame : public UIPage {
public:
    using UIPage::Show;

    std::string Name() const override { return pageName; }
    Ref<Panel> PagePanel() const override;
    void Initialize(UIPageManager& pages) override { manager = &pages; }
    void Show(SceneObject& topPage) override;
    void Hide() override;
    /// Forgets the bar, and leaves it where it is.
    void CleanUp() { panel = nullptr; }

    /// The path of the bar's template.
    std::string panelPrefab;
    std::string pageName;

private:
    static const Type description;

    Ref<SceneObject> panel;
    Ref<UIPageManager> manager;
};
