/*
 * Plays battles and compares what the player ends up with against what the plan holds. A test
 * enters a level first, notes the plan or the counters before it kills or opens things, then plays
 * on and compares. Some of the waits do more than watch: their condition is run again and again,
 * and takes the monsters that have come since the last time.
 */
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/contents/chests/ChestController.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/contents/drops/TreasureManager.h"
#include "game/battle/contents/drops/TreasureObject.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "tests/support/combat/ClearingTest.h"

#include <set>

namespace {

// The parameter is the level to enter. Tests written with TEST_F choose their own level and must
// not call GetParam().
class FullClearTest : public ClearingTest, public testing::WithParamInterface<int> {};

TEST_P(FullClearTest, CollectsExactlyWhatTheServerHasOffered) {
    enter(GetParam());
    battle().Dungeon->SetIntoGoblineAlreadyShows(true);
    const Goods plan = offered();
    // An empty plan would equal an empty haul, and the level would pass without having dropped
    // anything.
    ASSERT_FALSE(plan.empty());
    EXPECT_EQ(clearTheRest(), plan);
}

TEST_F(FullClearTest, WhatIsTakenAfterTheLastBlowStillCounts) {
    enter(100101);
    const Goods plan = offered();
    goOnToTheLastRoom();
    await("The end", [] { return takeAll(EICtrlType::Monster), battle().CurrentRoom()->IsEndGame; });
    // The battle runs on after its end flag is set, so what clearTheRest() takes is really taken
    // late.
    runFor(1.5f);
    EXPECT_EQ(clearTheRest(), plan);
}

TEST_F(FullClearTest, ABattleThatIsInterruptedAfterTheLastBlowStillGetsItsGreatChest) {
    constexpr int levelWithGreatChest = 100108;
    enter(levelWithGreatChest);
    battle().Dungeon->SetIntoGoblineAlreadyShows(true);
    const Goods plan = offered();
    goOnToTheLastRoom();
    await("The last blow", [] { return takeAll(EICtrlType::Monster), battle().FightState->IsFinalMissionComplete; });
    // The pause has to come before the kill, since it is the old battle that is paused. resume()
    // and begin() then take the battle up after the new login.
    const auto interrupt = [this] {
        FrameLoop::setPaused(true);
        FrameLoop::setPaused(false);
        killAndLogIn();
        resume();
        begin();
    };
    interrupt();
    // Looks up the battle, the room and the chest at each call and captures nothing, because an
    // interruption replaces them all.
    const auto hasCome = [] {
        const Ref<ChestController> chest = battle().CurrentRoom()->chestInCtrl;
        return chest && battle().iCtrlManager->Chest().contains(chest);
    };
    await("The great chest", hasCome);
    // The first interruption came at the last blow, this one finds the chest standing. No wait
    // follows, so the chest must be back as soon as begin() returns.
    interrupt();
    EXPECT_TRUE(hasCome());
    EXPECT_EQ(clearTheRest(), plan);
}

TEST_F(FullClearTest, ARoomEnteredAgainHasItsHealBallsAndNothingToTakeTwice) {
    enter();
    battle().Dungeon->SetIntoGoblineAlreadyShows(true);
    takeAll(EICtrlType::DObjects);
    runFor(4);
    // What still lies there after four seconds must be found again later. With zero that
    // comparison would say nothing.
    const int balls = battle().iCtrlManager->Treasure().size();
    ASSERT_GT(balls, 0);
    leaveRoomEarly();
    // Read only after the room is left, so that nothing gained on the way out looks like a second
    // helping.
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
        return static_cast<bool>(goblin = findMonster(BossKind::Goblin));
    });
    const auto isSpent = [&drops](int list) { return DropManager::GetCount(drops.intoGoblinDrop[list], true) == 0; };
    // Each poll strikes for one point only, so the goblin lives on while its first list empties.
    // The list for its death must stay untouched until the great blow.
    await("What it loses when hit", [&] { return strike(*goblin, 1), isSpent(DropManager::goblinIsHit); }, 4);
    EXPECT_FALSE(isSpent(DropManager::goblinDies));
    strike(*goblin, 100'000'000);
    await("Its hoard", [&] { return isSpent(DropManager::goblinDies); });
    runFor(6);

    // Sums up only the gold that has left the lists: an entry of 50 with 20 left adds 30.
    int scattered = 0;
    for (const DropItems& list : drops.intoGoblinDrop)
        for (const Ref<DropItem>& entry : list)
            if (entry->ItemID() == "100") scattered += entry->Amount() - entry->AmountLeft();
    EXPECT_GE(drops.moneyCount - goldBefore, scattered);
}

TEST_F(FullClearTest, TheGoblinOfALeftRoomDoesNotComeInTheLast) {
    constexpr int levelWithVault = 100305;
    enter(levelWithVault);
    ASSERT_TRUE(battle().DropDataManager->intoGoblin);
    // The loop below clears the chance in each room with rounds before leaving it, and stops in
    // the first room without any. A chance that is true there has been set since.
    const auto hasRounds = [] { return battle().Dungeon->GetRoundsCount(battle().CurrentRoom()->RoomID) > 0; };
    // It is sure to come in the vault, where nothing holds the party.
    for (; hasRounds(); leaveRoomEarly()) battle().Dungeon->intoGoblinChance = false;
    ASSERT_TRUE(battle().Dungeon->intoGoblinChance);
    runFor(1);
    while (!battle().IsFinalRoom()) goThrough(*battle().Dungeon->NextExit());

    const auto hasCome = [] { return battle().StopAllAI(), findMonster(BossKind::Goblin) != nullptr; };
    battle().invincible = true;
    EXPECT_FALSE(runUntil(hasCome, 25)) << "It would drop nothing.";
}

TEST_F(FullClearTest, TheLastChestThrowsOutWhatItHoldsBeforeTheBattleEnds) {
    Random::shared() = Random(1); // puts it into the last room
    enter();
    goOnToTheLastRoom();
    const Ref<ChestController> chest = findChest();
    ASSERT_TRUE(chest);
    const int content = DropManager::GetCount(contentOf(*chest), true);
    ASSERT_GT(content, 0);
    await("The victory", [] { return takeAll(EICtrlType::Monster), battle().CurrentRoom()->isHeldForChests; });
    takeAll(EICtrlType::Chest);

    // The same drop is seen at many polls, and the set counts it once. The pointers are only
    // compared, never followed.
    std::set<const IController*> thrown;
    await("The battle's end", [&] {
        if (!ZephMainController::Instance()) return true;
        for (const Ref<IController>& drop : battle().iCtrlManager->Treasure())
            if (const auto spawner = drop.as<TreasureObject>()->treasureManager; spawner && spawner->m_Owner == chest)
                thrown.insert(drop.get());
        return false;
    });
    EXPECT_EQ(std::ssize(thrown), content);
}

TEST_F(FullClearTest, APlanWithSenselessEntriesAndWithoutChestsIsPlayed) {
    // Must be ordered before enter(). Only the seven of item 100 may count: the other entries lack
    // an ID or an amount, have a negative amount, or name an item that must not be counted.
    server.order(R"(answer fighting/enterinstance {"instance":{"dungeonID":100102,"levelID":100102,)"
                 R"("levelDrop":[{"itemID":"100","Amount":7},{"itemID":"99999901","Amount":1},{"Amount":3}],)"
                 R"("objectDrop":[{"itemID":"100"},{"itemID":"51100101","Amount":-2}],"intoMonsterDrop":[[]]}})");
    enter();
    goOnToTheLastRoom();
    await("The gold", [] { return takeAll(EICtrlType::Monster), battle().DropDataManager->moneyCount == 7; });
    EXPECT_EQ(battle().DropDataManager->itemCount, 0);
}

INSTANTIATE_TEST_SUITE_P(Levels, FullClearTest,
                         testing::Values(100101, 100102, 100107, 100108, 100204, 110203, 200301, 300101, 500101));

} // namespace
