#include "game/ui/framework/routing/ScreenLink.h"

#include "game/assets/ReadAssetFile.h"
#include "game/ui/framework/CUIManager.h"

List<const ScreenLink*>& ScreenLink::Registry() {
    static List<const ScreenLink*> links;
    return links;
}

List<std::string> ScreenLink::Unplugged() {
    List<std::string> paths;
    for (const ScreenLink* link : Registry())
        if (link->awaitsPlug && ReadAssetFile::Load<SceneObject>(link->path)) paths.add(std::string(link->path));
    return paths;
}

bool ScreenLink::IsBuilt() const { return !awaitsPlug && ReadAssetFile::Load<SceneObject>(path); }

bool ScreenLink::IsBuiltOrLog() const {
    if (IsBuilt()) return true;
    logWarning("The window ", path, " is not available: ", awaitsPlug ? "no screen plugs in." : "it has no template.");
    return false;
}

bool ScreenLink::Require() const {
    if (IsBuiltOrLog()) return true;
    TheWindows().ShowAlertKey("UINotAvailable");
    return false;
}

Ref<SceneObject> ScreenLink::Open(ShowWindowParam flags) const {
    const Ref<SceneObject> window = Require() ? TheWindows().ShowWindow(path, flags) : nullptr;
    if (!window) TheWindows().ShowLastWindow();
    return window;
}

Ref<SceneObject> ScreenLink::OpenOnce(ShowWindowParam flags) const {
    if (!TheWindows().GetWindow(path)) return Open(flags);
    TheWindows().ShowLastWindow();
    return nullptr;
}

Ref<SceneObject> ScreenLink::LeadTo(ShowWindowParam flags) const {
    CUIManager& windows = TheWindows();
    const Ref<CUIWindow> open = windows.GetWindow(path);
    if (!open) return Open(flags);
    for (int left = windows.getWindowCount(); left > 0 && windows.LastWindow() != open; --left)
        windows.LastWindow()->OnClose();
    windows.ShowLastWindow();
    return &open->object();
}

Ref<SceneObject> ScreenLink::Float() const {
    const Ref<SceneObject> camera = TheWindows().GetUICamera();
    return camera && IsBuiltOrLog() ? instantiate(ReadAssetFile::Load<SceneObject>(path), camera) : nullptr;
}
