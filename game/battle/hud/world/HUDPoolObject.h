#pragma once
#include "game/foundation/pools/PoolUnit.h"

/// The bar and the radar mark of one actor.
// Unfinished: all but whether it has them.
class HUDPoolObject : public PoolUnit {
public:
    Ref<Component> HUDHPBarPosControl, HUDRadarPosControl;
};
