#pragma once
#include "game/model/quests/NewGuide.h"

/// Locks the buttons that the tutorial knows for as long as it lives. As a local of the routine that plays an
/// animation it lets go however that ends: run out, stopped, or gone with its window.
class TargetsLocked {
public:
    TargetsLocked() { guide->LockAll(); }
    TargetsLocked(const TargetsLocked&) = delete;
    ~TargetsLocked() {
        if (guide) guide->UnlockAll();
    }

private:
    const Ref<NewGuide> guide = NewGuide::Instance();
};
