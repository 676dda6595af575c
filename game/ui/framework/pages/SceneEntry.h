#pragma once
#include "game/ui/framework/pages/UIPageManager.h"

/// Gives a scene its stack of pages.
class SceneEntry : public Component {
public:
    /// Loads these pages ahead.
    Ref<UIPageManager> CreatePageManager(const List<std::string>& names);
    Ref<UIPageManager> PageManager() const { return pageManager; }

    Ref<Panel> rootPanel;

private:
    static const Type description;

    Ref<UIPageManager> pageManager;
};
