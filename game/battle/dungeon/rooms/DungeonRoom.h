#pragma once
#include "game/foundation/Engine.h"

class CharController;
class GridSystem;
class ThunderEffect;
class TrapController;
class TreasureManager;

/// One room of a dungeon.
// Unfinished: all but its thunder.
class DungeonRoom : public Component {
public:
    /// From the room's pool; nothing without one.
    Ref<TreasureManager> GetTreasureManager();

    std::string RoomID;
    Ref<GridSystem> gridSystem;
    List<Ref<CharController>> monsters, pcmonsters;
    List<Ref<TrapController>> PlayerTowers, EnemyTowers;
    /// Nothing unless the room is stormy.
    Ref<ThunderEffect> thunderCtrl;
    Ref<SceneObject> chestFolders, DobjectFolders;
};
