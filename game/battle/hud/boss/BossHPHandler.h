#pragma once
#include "game/foundation/Engine.h"

class HUDHPBar;

/// Chooses whose boss bar is shown.
// Unfinished: all but taking a bar out.
class BossHPHandler : public Object {
public:
    void UnRegister(const Ref<HUDHPBar>& bar);
};
