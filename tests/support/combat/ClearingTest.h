#pragma once
#include "tests/support/BattleTest.h"

#include <map>

class ChestController;
class DropItem;
class DungeonRoomExit;

/// A party that kills, breaks and opens everything at once, and leaves each room the moment that it may.
class ClearingTest : public BattleTest {
protected:
    using Goods = std::map<std::string, int>;

    /// With a mission that must be held for its time.
    static constexpr float longestRoomSeconds = 70;

    /// What the server's plan of this battle holds, without the goblin's gold.
    static Goods offered();
    static void takeAll(EICtrlType kind);
    void leaveRoomEarly();
    void goThrough(const DungeonRoomExit& exit);
    void goOnToTheLastRoom();
    /// By its `BossKind`; none before it has come.
    static Ref<IController> findMonster(int kind);
    static Ref<ChestController> findChest();
    static const List<Ref<DropItem>>& contentOf(const ChestController& chest);
    /// Plays on to the battle's end, and answers with what it has collected.
    Goods clearTheRest();
};
