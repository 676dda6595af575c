#pragma once
#include "game/foundation/Engine.h"

class HUDHPBar;

/// Chooses whose boss bar is shown.
// Unfinished: all but putting a bar in and taking it out.
class BossHPHandler : public Object {
public:
    void Register(const Ref<HUDHPBar>& bar);
    void UnRegister(const Ref<HUDHPBar>& bar);

    Ref<HUDHPBar> current;
};
