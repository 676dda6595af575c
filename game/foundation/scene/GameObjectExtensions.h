#pragma once
#include "game/foundation/Engine.h"

/// Shorthands for scene objects.
class GameObjectExtensions {
public:
    /// Sets the object's own switch; its components hear of it only when that changes something. The object must exist.
    static void SetActiveSafe(const Ref<SceneObject>& obj, bool value) { SetActiveSafe(*obj, value); }
    static void SetActiveSafe(SceneObject& obj, bool value) {
        if (obj.isSwitchedOn() != value) obj.setActive(value);
    }
};
