#include "game/battle/session/Scene3D.h"

DESCRIBE(Scene3D, ("private"), isLoadingCompleted, GameUI)

Ref<Scene3D> Scene3D::Scene3DInstance() {
    if (!scene3DInstance)
        if (const Ref<SceneObject> host = World::findWithTag("main_control")) scene3DInstance = host->get<Scene3D>();
    return scene3DInstance;
}

void Scene3D::whenDestroyed() {
    if (scene3DInstance.bound() == this) scene3DInstance = nullptr;
}
