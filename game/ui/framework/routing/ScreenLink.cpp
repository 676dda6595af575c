#include "game/ui/framework/routing/ScreenLink.h"

#include "game/assets/ReadAssetFile.h"
#include "game/ui/framework/CUIManager.h"

bool ScreenLink::IsBuilt() const { return !awaitsPlug && ReadAssetFile::Load<SceneObject>(path); }

bool ScreenLink::IsBuiltOrLog() const {
    if (IsBuilt()) return true;
    logWarning("The window ", path, " is not available: ", awaitsPlug ? "no screen plugs in." : "it has no template.");
    return false;
}

bool ScreenLink::Require() const {
    if (IsBuiltOrLog()) return true;
    CUIManager::Instance()->ShowAlertKey("UINotAvailable");
    return false;
}

Ref<SceneObject> ScreenLink::Open(ShowWindowParam flags) const {
    const Ref<SceneObject> window = Require() ? CUIManager::Instance()->ShowWindow(path, flags) : nullptr;
    if (!window) CUIManager::Instance()->ShowLastWindow();
    return window;
}

Ref<SceneObject> ScreenLink::OpenOnce(ShowWindowParam flags) const {
    if (!CUIManager::Instance()->GetWindow(path)) return Open(flags);
    CUIManager::Instance()->ShowLastWindow();
    return nullptr;
}

Ref<SceneObject> ScreenLink::Float() const {
    const Ref<SceneObject> camera = CUIManager::Instance()->GetUICamera();
    return camera && IsBuiltOrLog() ? instantiate(ReadAssetFile::Load<SceneObject>(path), camera) : nullptr;
}
