#pragma once
#include "game/battle/characters/controller/CharController.h"

/// A trap or a tower.
// Unfinished: all but its entrance.
class TrapController : public CharController {
public:
    ~TrapController() override;

    void PlayTowerPop();

    /// Whom a tower's aim line points at.
    Ref<CharController> TowerCurrentTarget;
    /// In the world.
    Bounds triggerBox;
};
