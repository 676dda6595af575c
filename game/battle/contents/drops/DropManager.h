#pragma once
#include "game/battle/session/rules/Manager.h"

class Dungeon;

/// What the monsters, objects and chests of one battle drop.
// Unfinished: all but what the register of actors and a monster ask.
class DropManager : public Object {
public:
    static bool ContainsVesselName(std::string_view objectType);
    /// These append to `drops`.
    void GetDropsInfoByObject(const Ref<NPCController>& monster, FightingBehavior::DropList& drops);
    void GetDropsInfoForIntoGoblin(const Ref<NPCController>& goblin, int type, FightingBehavior::DropList& drops);

    // What the dungeon asks for, in this order
    void InitEliteEnemyData();
    void InitChestData();
    void InitClientData(const Ref<Dungeon>& dungeon);
    void InitDropDataForEachRoom();

    /// The treasure goblin has something to drop.
    bool intoGoblin = false;
    int CurrentRoomTotalDropCount = 0;
    Dictionary<std::string, int> DropModelList;
    List<std::string> clientItemIDs;
};
