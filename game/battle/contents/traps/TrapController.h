#pragma once
#include "game/battle/characters/controller/CharController.h"

/// A trap or a tower.
// Unfinished: all but its entrance.
class TrapController : public CharController {
public:
    ~TrapController() override;

    void PlayTowerPop();

    /// In the world.
    Bounds triggerBox;
};
