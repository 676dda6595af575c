#pragma once
#include "game/battle/characters/controller/CharController.h"

namespace engine {
class BoxCollider;
}

/// A trap or a tower.
// Unfinished: all but its entrance.
class TrapController : public CharController {
public:
    enum class EAttackMode { None, Auto, Trigger };

    ~TrapController() override;

    /// The object's first box that is a trigger.
    static Ref<BoxCollider> GetTriggerBox(const SceneObject& object);
    void ToggleAttackRange(bool shown);
    void PlayTowerPop();

    /// Whom a tower's aim line points at.
    Ref<CharController> TowerCurrentTarget;
    /// In the world.
    Bounds triggerBox;
    /// A tower's place in its camp's order of defence.
    int canBeAttackIndex = 0;
};
