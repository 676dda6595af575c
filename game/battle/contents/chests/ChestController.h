#pragma once
#include "game/battle/characters/actors/IController.h"

/// A chest in a room.
// Unfinished: all but what its room asks.
class ChestController : public IController {
public:
    /// Starts its drops.
    void InitTreasureManager();

    bool isOpening = false;
};
