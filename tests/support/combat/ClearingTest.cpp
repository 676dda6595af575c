/*
 * Plays a battle as fast as it allows: monsters and breakable objects get one huge blow, chests
 * are opened, and the party moves from room to room until the last. offered() and clearTheRest()
 * both answer with amounts by item id, so plan and outcome can be compared directly. The plan
 * lives in the battle's drop manager, so it has to be read before the battle is over.
 */
#include "tests/support/combat/ClearingTest.h"

#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/contents/chests/ChestController.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"

ClearingTest::Goods ClearingTest::offered() {
    DropManager& drops = *battle().DropDataManager;
    List<DropItems> tables{drops.stageDrop, drops.levelDrop, drops.objectDrop,
                           drops.eliteDrop, drops.bossDrop,  drops.specChestDrop};
    // The two appended members are lists of tables themselves. Amounts of one item are summed over
    // all tables: entries of 3 and 5 give 8.
    tables.append(drops.ChestDrop);
    tables.append(drops.guildDrop);
    Goods goods;
    for (const DropItems& table : tables)
        for (const Ref<DropItem>& entry : table) goods[entry->ItemID()] += entry->Amount();
    return goods;
}

void ClearingTest::takeAll(EICtrlType kind) {
    // A copy, since a kill or an opening can change the manager's list while the loop runs.
    for (const Ref<IController>& actor : List(battle().iCtrlManager->OfKind(kind))) {
        InterActiveInfo opening{.m_Type = InterActType::OPEN_CHEST};
        if (!actor || !actor->CanInterAct()) continue;
        if (kind == EICtrlType::Chest) actor->InterAct(opening);
        else strike(*actor, 100'000'000);
    }
}

void ClearingTest::leaveRoomEarly() {
    // The condition acts as well as asks: each time it is checked it strikes and opens again, so
    // monsters of a later wave fall as soon as they can be hit.
    const auto isOpen = [] {
        takeAll(EICtrlType::Monster);
        takeAll(EICtrlType::Chest);
        return battle().CurrentRoom()->IsWaveDone() && battle().CurrentRoom()->doorOpenEnd;
    };
    await("The doors' opening", isOpen, longestRoomSeconds);
    // What these drop is still in the air when the party leaves.
    takeAll(EICtrlType::DObjects);
    frames(2);
    goThrough(*battle().Dungeon->NextExit());
}

void ClearingTest::goThrough(const DungeonRoomExit& exit) {
    // Copied before the change, because the exit belongs to the room that is being left.
    const std::string next = exit.TargetRoomID();
    battle().ChangeRoom(next, exit.TargetExitID());
    await("The next room", [&] {
        // The old room may be in the fighting state too, so the room's id has to match as well.
        return battle().State() == ZephMainController::GameState::FIGHTING && battle().CurrentRoom()->RoomID == next;
    });
}

void ClearingTest::goOnToTheLastRoom() {
    while (!battle().IsFinalRoom()) leaveRoomEarly();
}

Ref<IController> ClearingTest::findMonster(int kind) {
    for (const Ref<IController>& monster : battle().iCtrlManager->Monster())
        if (monster->CharAttr()->Boss() == kind && monster->CanInterAct()) return monster;
    return nullptr;
}

Ref<ChestController> ClearingTest::findChest() {
    const ActorList& chests = battle().iCtrlManager->Chest();
    return chests.empty() ? nullptr : chests.front().as<ChestController>();
}

const DropItems& ClearingTest::contentOf(const ChestController& chest) {
    return battle().DropDataManager->eachChestData[chest.ChestID()];
}

ClearingTest::Goods ClearingTest::clearTheRest() {
    goOnToTheLastRoom();
    Goods collected;
    const auto isOver = [&collected] {
        // Must come first: once the battle has ended there is no controller left for the calls
        // below.
        if (!ZephMainController::Instance()) return true;
        for (const EICtrlType kind : {EICtrlType::DObjects, EICtrlType::Chest, EICtrlType::Monster}) takeAll(kind);
        // Assigned, not added, because the same collection is read at every check: 3 and later 5
        // leave 5, not 8.
        for (const auto& [itemID, amount] : battle().DropDataManager->GetCurrentCollection())
            collected[itemID] = amount;
        return false;
    };
    await("The battle's end", isOver, 120);
    return collected;
}
