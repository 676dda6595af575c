#include "game/ui/framework/pages/SceneEntry.h"

DESCRIBE(SceneEntry, rootPanel, ("private"), pageManager)

Ref<UIPageManager> SceneEntry::CreatePageManager(const List<std::string>& names) {
    pageManager = SceneObject::create("UIPageManager")->add<UIPageManager>();
    pageManager->Initialize(names, rootPanel);
    return pageManager;
}
