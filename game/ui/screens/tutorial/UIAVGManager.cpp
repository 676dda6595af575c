#include "game/ui/screens/tutorial/UIAVGManager.h"

#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/tutorial/UIAVG.h"

DESCRIBE(UIAVGManager, ("private"), _avg)

void UIAVGManager::Init() {
    if (!_avg) _avg = UIAVG::GetStoryBox(TheWindows().GetUICamera());
}

Ref<UIAVG> UIAVGManager::GetAVG() {
    Init();
    return _avg;
}

void UIAVGManager::whenDestroyed() {
    if (_avg) _avg->UseDestroy();
}
