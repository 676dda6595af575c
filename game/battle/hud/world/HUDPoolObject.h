#pragma once
#include "game/foundation/pools/PoolUnit.h"

class HUDHPBar;
class HUDScreen;
class HUDTargetRadar2;

/// The bar and the radar mark of one actor.
// Unfinished: all but what a character asks.
class HUDPoolObject : public PoolUnit {
public:
    void UpdateHPBarPosition();
    void UpdateHPBarPositionMainPC();
    void AddSubName(std::string_view text, const Ref<HUDScreen>& screen);

    Ref<HUDHPBar> HUDHPBarPosControl;
    Ref<HUDTargetRadar2> HUDRadarPosControl;
};
