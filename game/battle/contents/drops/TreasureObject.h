#pragma once
#include "game/battle/characters/actors/IController.h"

class TreasureManager;

/// A drop on the floor: an item, a pile of gold or a heal ball.
// Unfinished: only what the navigation grid reads; no flight, pick-up or description.
class TreasureObject : public IController {
public:
    enum class TreasureState { None, Droping, Grounding, Flying, InteractEnd };

    bool IsHealBall() const;
    bool IsGold() const;
    bool CanAutoPick() const;

    std::string itemID;
    /// 1 to 6 for items.
    int itemQuality = -1;
    int gold = 0, healBallPercent = 0;
    std::string DropSound, QualitySound, PickSound;
    float DropSoundTime = 0;
    TreasureState state = TreasureState::None;
    int HealBallType = -1;
    Ref<TreasureManager> treasureManager;
};
