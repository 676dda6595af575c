#pragma once
#include "game/battle/session/rules/Manager.h"

/// What the monsters, objects and chests of one battle drop.
// Unfinished: all but what the register of actors and a monster ask.
class DropManager : public Object {
public:
    static bool ContainsVesselName(std::string_view objectType);
    /// These append to `drops`.
    void GetDropsInfoByObject(const Ref<NPCController>& monster, FightingBehavior::DropList& drops);
    void GetDropsInfoForIntoGoblin(const Ref<NPCController>& goblin, int type, FightingBehavior::DropList& drops);
};
