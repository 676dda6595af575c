#include "game/ui/framework/controls/UILoadCommon.h"

#include "game/assets/ReadAssetFile.h"

DESCRIBE(UILoadCommon, sUIPath, ("optional"), go)

Ref<SceneObject> UILoadCommon::goUI() {
    Init();
    return go;
}

void UILoadCommon::Init() {
    if (go || sUIPath.empty()) return;
    go = instantiate(ReadAssetFile::Load<SceneObject>(sUIPath), &object());
    if (go) go->setLocalPose({}, go->localRotation());
    else logErrorOnce("There is no shared template \"", sUIPath, "\".");
}
