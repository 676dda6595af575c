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
    return Require() ? CUIManager::Instance()->ShowWindow(path, flags) : nullptr;
}

Ref<SceneObject> ScreenLink::OpenOnce(ShowWindowParam flags) const {
    return CUIManager::Instance()->GetWindow(path) ? nullptr : Open(flags);
}

Ref<SceneObject> ScreenLink::Float() const {
    const Ref<SceneObject> camera = CUIManager::Instance()->GetUICamera();
    return camera && IsBuiltOrLog() ? instantiate(ReadAssetFile::Load<SceneObject>(path), camera) : nullptr;
}
