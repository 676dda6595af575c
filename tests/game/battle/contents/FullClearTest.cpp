#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "tests/support/BattleTest.h"

#include <map>

namespace {

using Goods = std::map<std::string, int>;

/// A party that kills, breaks and opens everything at once, and leaves each room the moment that it may.
class FullClearTest : public BattleTest, public testing::WithParamInterface<int> {
protected:
    static Goods offered() {
        DropManager& drops = *battle().DropDataManager;
        List<DropItems> tables{drops.stageDrop, drops.levelDrop, drops.objectDrop,
                               drops.eliteDrop, drops.bossDrop,  drops.specChestDrop};
        tables.append(drops.ChestDrop);
        tables.append(drops.guildDrop);
        Goods goods;
        for (const DropItems& table : tables)
            for (const Ref<DropItem>& entry : table) goods[entry->ItemID()] += entry->Amount();
        return goods;
    }

    static void takeAll(EICtrlType kind) {
        for (const Ref<IController>& actor : List(battle().iCtrlManager->OfKind(kind))) {
            InterActiveInfo opening{.m_Type = InterActType::OPEN_CHEST};
            if (!actor || !actor->CanInterAct()) continue;
            if (kind == EICtrlType::Chest) actor->InterAct(opening);
            else strike(*actor, 100'000'000);
        }
    }

    void leaveRoomEarly() {
        await("The doors' opening", [] {
            takeAll(EICtrlType::Monster);
            takeAll(EICtrlType::Chest);
            return battle().CurrentRoom()->IsWaveDone() && battle().CurrentRoom()->doorOpenEnd;
        });
        // What these drop is still in the air when the party leaves.
        takeAll(EICtrlType::DObjects);
        frames(2);
        goThrough(*battle().Dungeon->NextExit());
    }

    void goThrough(const DungeonRoomExit& exit) {
        const std::string next = exit.TargetRoomID();
        battle().ChangeRoom(next, exit.TargetExitID());
        await("The next room", [&] {
            return battle().State() == ZephMainController::GameState::FIGHTING &&
                   battle().CurrentRoom()->RoomID == next;
        });
    }
};

TEST_P(FullClearTest, CollectsExactlyWhatTheServerHasOffered) {
    enter(GetParam());
    battle().Dungeon->SetIntoGoblineAlreadyShows(true);
    const Goods plan = offered();
    ASSERT_FALSE(plan.empty());

    while (!battle().IsFinalRoom()) leaveRoomEarly();
    Goods collected;
    const auto isOver = [&collected] {
        if (!ZephMainController::Instance()) return true;
        for (const EICtrlType kind : {EICtrlType::DObjects, EICtrlType::Chest, EICtrlType::Monster}) takeAll(kind);
        for (const auto& [itemID, amount] : battle().DropDataManager->GetCurrentCollection())
            collected[itemID] = amount;
        return false;
    };
    await("The battle's end", isOver, 120);
    EXPECT_EQ(collected, plan);
}

TEST_F(FullClearTest, ARoomEnteredAgainHasItsHealBallsAndNothingToTakeTwice) {
    enter();
    battle().Dungeon->SetIntoGoblineAlreadyShows(true);
    takeAll(EICtrlType::DObjects);
    runFor(4);
    const int balls = battle().iCtrlManager->Treasure().size();
    ASSERT_GT(balls, 0);
    leaveRoomEarly();
    const int gold = battle().DropDataManager->moneyCount, items = battle().DropDataManager->itemCount;

    goThrough(*battle().FromExit());
    runFor(3);
    EXPECT_EQ(battle().iCtrlManager->Treasure().size(), balls);
    EXPECT_TRUE(battle().iCtrlManager->DObjects().empty());
    EXPECT_TRUE(battle().iCtrlManager->Chest().empty());
    EXPECT_EQ(battle().DropDataManager->moneyCount, gold);
    EXPECT_EQ(battle().DropDataManager->itemCount, items);
}

TEST_F(FullClearTest, TheGoblinComesInItsTurnAndScattersItsGoldWhenHitAndKilled) {
    enter(100105);
    DropManager& drops = *battle().DropDataManager;
    ASSERT_TRUE(drops.intoGoblin && drops.specChestIn());
    battle().invincible = true;
    // It is sure to come in the room before the last.
    if (!battle().Dungeon->intoGoblinChance) leaveRoomEarly();
    runFor(1);
    const int goldBefore = drops.moneyCount;
    Ref<IController> goblin;
    await("The goblin", [&goblin] {
        battle().StopAllAI();
        for (const Ref<IController>& monster : battle().iCtrlManager->Monster())
            if (monster->CharAttr()->Boss() == BossKind::Goblin && monster->CanInterAct()) goblin = monster;
        return static_cast<bool>(goblin);
    });
    const auto isSpent = [&drops](int list) { return DropManager::GetCount(drops.intoGoblinDrop[list], true) == 0; };
    await("What it loses when hit", [&] { return strike(*goblin, 1), isSpent(DropManager::goblinIsHit); }, 4);
    EXPECT_FALSE(isSpent(DropManager::goblinDies));
    strike(*goblin, 100'000'000);
    await("Its hoard", [&] { return isSpent(DropManager::goblinDies); });
    runFor(6);

    int scattered = 0;
    for (const DropItems& list : drops.intoGoblinDrop)
        for (const Ref<DropItem>& entry : list)
            if (entry->ItemID() == "100") scattered += entry->Amount() - entry->AmountLeft();
    EXPECT_GE(drops.moneyCount - goldBefore, scattered);
}

TEST_F(FullClearTest, APlanWithSenselessEntriesAndWithoutChestsIsPlayed) {
    server.order(R"(answer fighting/enterinstance {"instance":{"dungeonID":100102,"levelID":100102,)"
                 R"("levelDrop":[{"itemID":"100","Amount":7},{"itemID":"99999901","Amount":1},{"Amount":3}],)"
                 R"("objectDrop":[{"itemID":"100"},{"itemID":"51100101","Amount":-2}],"intoMonsterDrop":[[]]}})");
    enter();
    while (!battle().IsFinalRoom()) leaveRoomEarly();
    await("The gold", [] { return takeAll(EICtrlType::Monster), battle().DropDataManager->moneyCount == 7; });
    EXPECT_EQ(battle().DropDataManager->itemCount, 0);
}

INSTANTIATE_TEST_SUITE_P(Levels, FullClearTest,
                         testing::Values(100101, 100102, 100107, 100108, 100204, 110203, 200301, 300101, 500101));

} // namespace
