#include "game/battle/flow/ZephMainController.h"

#include "game/foundation/logging/DebugFight.h"

DESCRIBE(ZephMainController, ("private"), PoolCollecter, ResWidth, ResHeight)

Ref<ZephMainController> ZephMainController::Instance() { return instance; }

void ZephMainController::whenCreated() {
    instance = this;
    DebugFight::init();
    PoolCollecter = SceneObject::create("PoolCollecter");
}

void ZephMainController::whenDestroyed() {
    if (instance == this) instance = nullptr;
}
