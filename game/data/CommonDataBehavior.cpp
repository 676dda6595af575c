#include "game/data/CommonDataBehavior.h"

DESCRIBE(CommonDataBehavior)

Ref<CommonDataBehavior> CommonDataBehavior::Instance() {
    if (!_instance) {
        const Ref<SceneObject> host = SceneObject::create("CommonDataBehavior");
        host->keepAcrossScenes();
        _instance = host->add<CommonDataBehavior>();
    }
    return _instance;
}
