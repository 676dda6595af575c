#pragma once
#include "game/battle/contents/traps/TrapSettings.h"

class DungeonTrap;

/// Marks a template as a trap, and says how it behaves unless its room says otherwise.
class TrapInterface : public Component, public TrapSettings {
public:
    /// Takes over all of the room's settings, and destroys them.
    void SetData(const Ref<DungeonTrap>& placement);

private:
    static const Type description;
};
