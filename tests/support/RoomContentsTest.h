/*
 * Enters a battle room, brings it to rest, and gives tests short ways to strike, drop items and
 * query the ground. The constructor finds `middle`, the roomiest spot it can, and gathers the
 * party there. The helpers look up the running battle on each call, so they work only while it
 * exists.
 */
#pragma once
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/contents/drops/TreasureManager.h"
#include "game/battle/contents/drops/TreasureObject.h"
#include "game/battle/dungeon/data/DungeonRoomObjectData.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "tests/support/BattleTest.h"

/// A first room without monsters, whose party stands still in the open, for a test to furnish.
class RoomContentsTest : public BattleTest {
protected:
    RoomContentsTest() {
        enter();
        // The fighting state is switched off before the wait, so it doesn't run on while the hero
        // makes his entrance.
        battle().FightState->setEnabled(false);
        await("The hero's entrance", [] { return hero()->CanInterAct() && hero()->CharAnimation()->IsPlayingWait(); });
        // The AI is stopped before the party is placed, so that it doesn't walk the members away
        // from `middle`.
        battle().DisableAllAI();
        middle = openGround();
        for (const Ref<IController>& member : actors().PCTeam) member.as<CharController>()->PlaceAt(middle);
    }

    static ICtrlManager& actors() { return *battle().iCtrlManager; }
    static Ref<PCController> hero() { return battle().MainPCCtrl(); }
    /// A blow of the hero's; false when it wasn't taken.
    static bool hit(Ref<IController> victim, int damage = 100'000'000) {
        // The hero is the one who strikes, so he has to be there still. The default damage of 100
        // million is meant to outweigh any ordinary health.
        InterActiveInfo blow{.m_Type = InterActType::HIT, .m_Activer = hero(), .m_iDamage = damage};
        return victim->InterAct(blow);
    }

    static GridSystem& ground() { return *battle().GridSystem(); }
    // Only the answer matters here; the contacts are thrown away. `radius` is half the width of
    // the space that is tested.
    static bool isBlocked(Vec3 point, float radius = 0.3f) {
        List<CollisionNormal> contacts;
        return ground().GetCollisionNormals(point, radius, contacts);
    }
    static int collected(const std::string& itemID) {
        return battle().DropDataManager->GetCurrentCollection().valueOr(itemID);
    }

    // Makes only the data, tied to the current room by its id and marked as in play. Placing an
    // object for it is left to the test.
    static Ref<DungeonRoomObjectData> record(const std::string& type, int id) {
        const auto made =
            make<DungeonRoomObjectData>(battle().CurrentRoom()->RoomID, type, concat(id), CampType::PcCamp);
        made->isInGame = made->isCanInterAct = true;
        return made;
    }

    // Position, interval and drops are set before `Init`, so that they are in place when the
    // spawner begins.
    static Ref<TreasureManager> drop(DropList drops, Vec3 source, float intervalSeconds = 0) {
        const Ref<TreasureManager> spawner = CharMaker::InitTreasure(SceneObject::create("Spawner"));
        spawner->object().setPosition(source);
        spawner->m_Interval = intervalSeconds;
        spawner->dropInfos = std::move(drops);
        spawner->Init(false, false, CampType::PcCamp, TreasureManager::TreasureManagerType::NORMAL);
        return spawner;
    }

    static List<Ref<TreasureObject>> lying() {
        List<Ref<TreasureObject>> drops;
        for (const Ref<IController>& actor : actors().Treasure()) drops.add(actor.as<TreasureObject>());
        return drops;
    }

    /// Nothing blocks the way for some units around it.
    Vec3 middle;

private:
    // Looks for the cell with the widest free space around its center. `side` isn't reset between
    // cells, so a later cell wins only by being free at a size where the best one so far failed.
    // If the first is free at 1, 2 and 3 but blocked at 4, the next is tested at 4 right away,
    // with radius 2. On a tie the earlier cell stays. Past 14 nothing more is tested, and if no
    // cell is free even at 1, the answer is a default `Vec3`.
    static Vec3 openGround() {
        constexpr float widestSide = 14;
        Vec3 best;
        float side = 1;
        for (const Grid* cell : ground().GetGrids_CurrentZone())
            for (; side <= widestSide && !isBlocked(cell->Center(), side / 2); side += 1) best = cell->Center();
        return best;
    }
};
