#include "game/ui/framework/screen/CUIRoot.h"

#include "engine/widgets/InterfaceRoot.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(CUIRoot)

void CUIRoot::whenCreated() {
    update();
    CUIManager::Instance(); // it hears the back key, also before the first window
}

void CUIRoot::update() {
    const Ref<InterfaceRoot> root = object().getOrAdd<InterfaceRoot>();
    if (const int height = DesignScreen::GetScreenHeight(); root->designHeight() != height)
        root->setDesignHeight(height);
}
