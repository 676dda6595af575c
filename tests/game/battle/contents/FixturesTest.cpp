#include "engine/physics/Colliders.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/SkinRenderer.h"
#include "game/battle/ai/core/CharAI.h"
#include "game/battle/characters/animation/BuildingState.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/combat/InterActiveInfo.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/contents/chests/ChestAnimation.h"
#include "game/battle/contents/chests/ChestController.h"
#include "game/battle/contents/objects/DObjectController.h"
#include "game/battle/contents/traps/TrapInterface.h"
#include "game/battle/contents/zones/BuffItemCreater.h"
#include "game/battle/contents/zones/RecoveryPoint.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/placements/DungeonChest.h"
#include "game/battle/dungeon/placements/DungeonDObject.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "game/battle/session/PauseController.h"
#include "game/data/CommonData.h"
#include "game/fx/rendering/Renderable.h"
#include "tests/support/RoomContentsTest.h"

#include <set>

// Breakable objects, chests, traps and zones, in a real room.

namespace {

class BreakableTest : public RoomContentsTest {
protected:
    /// The placed half.
    Ref<DObjectController> place(std::string_view model, Vec3 offset, const std::string& type = "Barrel") {
        const Ref<SceneObject> slot = SceneObject::create("Slot");
        const Ref<DungeonDObject> entry = slot->add<DungeonDObject>();
        entry->Init(nullptr, type, std::string(model));
        entry->Model = instantiate(concat("Model/Dobject/", model), slot);
        entry->Model->setPosition(middle + offset);
        entry->InitInGameDobj(lastRecord = record(type, 0));
        return entry->Model->get<DObjectController>();
    }

    Ref<DungeonRoomObjectData> lastRecord;
};

TEST_F(BreakableTest, BlocksTheWayBurstsOnceAndIsClearedAway) {
    const Vec3 spot = middle + Vec3::forward * 3;
    const Ref<DObjectController> barrel = place("Barrel", spot - middle), body = barrel->ModelController;
    EXPECT_EQ(barrel->object().name, "Barrel");
    EXPECT_THAT(body->Position(), IsNear(spot));
    EXPECT_TRUE(actors().DObjects().contains(body));
    EXPECT_TRUE(isBlocked(spot));
    EXPECT_LT(distance(body->FindTargetPosition(*hero()), hero()->Position()), 2.8f) << "its near side";

    ASSERT_TRUE(body->EmptyHit(hero(), 1));
    EXPECT_FALSE(hit(body));
    EXPECT_FALSE(hit(barrel));
    body->Explode_({});
    EXPECT_EQ(battle().FightState->DestroyedDObjectCount, 1);
    EXPECT_TRUE(lastRecord->isOpened);
    EXPECT_FALSE(actors().DObjects().contains(body));
    EXPECT_FALSE(isBlocked(spot));
    EXPECT_FALSE(barrel->object().isActive());
    EXPECT_TRUE(barrel->IsExploding());

    const Ref<SceneObject> fragment = body->object().children()[0];
    const Vec3 whole = fragment->position();
    runFor(0.3f);
    screenshot("BarrelBursts");
    runFor(3);
    EXPECT_FALSE(barrel->IsExploding());
    EXPECT_GT(distance(fragment->position(), whole), 0.1f);
    EXPECT_GT(fragment->position().y, middle.y - 0.2f) << "it lies on the floor";
    runFor(2);
    EXPECT_FALSE(body->object().isActive());
}

TEST_F(BreakableTest, ASturdyOneTakesBlowsButNoRollAndBreaksAtAPeersWord) {
    const Ref<DObjectController> base = place("Nexus_Gloam", {0, 0, 4}, "Nexus")->ModelController;
    const int full = base->CharAttr()->HP();
    ASSERT_GT(full, 100);
    EXPECT_FALSE(base->EmptyHit(hero(), 1));
    EXPECT_TRUE(hit(base, 100));
    InterActiveInfo heal{.m_Type = InterActType::HEAL, .m_iDamage = 5};
    EXPECT_TRUE(base->InterAct(heal));
    EXPECT_EQ(base->CharAttr()->HP(), full - 100);
    EXPECT_TRUE(base->HUDObject());

    EXPECT_TRUE(base->EmptyHit(nullptr, full));
    EXPECT_FALSE(base->HUDObject());
    const Ref<RigidBody> first = base->object().children()[0]->get<RigidBody>();
    PauseController::Instance()->ChangeGameSpeed(0);
    runFor(1);
    EXPECT_TRUE(first->isKinematic) << "its delay goes by the battle's clock";
    PauseController::Instance()->ResetGameSpeed();
    runFor(0.5f);
    EXPECT_FALSE(first->isKinematic);
}

TEST_F(BreakableTest, WhatStoodOnABrokenOneFallsAndCanStillBeBroken) {
    const Ref<DObjectController> lower = place("Crate", {0, 0, 3}), apart = place("Crate", {3, 0, 0}),
                                 upper = place("Crate", {0, 0.9f, 3});
    EXPECT_THAT(lower->friends, testing::ElementsAre(upper));
    hit(lower);
    runFor(6);
    const Ref<DObjectController> fallen = upper->ModelController;
    EXPECT_FALSE(apart->IsDynamicModelActive);
    EXPECT_FALSE(upper->object().isActive());
    EXPECT_THAT(fallen->Position(), IsWithin(middle + Vec3::forward * 3, 0.15f));
    EXPECT_NEAR(lastRecord->position.y, middle.y, 0.15f);

    EXPECT_TRUE(hit(fallen));
    EXPECT_NEAR(fallen->Position().y, middle.y, 0.15f) << "it bursts where it lies";
}

TEST_F(BreakableTest, TheRoomsVesselGivesHealBalls) {
    const Ref<IController> vessel = *actors().DObjects().findIf(
        [](const Ref<IController>& each) { return !each.as<DObjectController>()->VesselIndexs.empty(); });
    const int standing = battle().DropDataManager->CurrRoomTotalVesselCount()[0];
    hit(vessel);
    frames(10);
    EXPECT_EQ(battle().DropDataManager->CurrRoomTotalVesselCount()[0], standing - 1);
    ASSERT_FALSE(lying().empty());
    for (const Ref<TreasureObject>& ball : lying()) EXPECT_EQ(ball->HealBallType, 0);
}

class ChestTest : public RoomContentsTest {
protected:
    Ref<ChestController> place(const Ref<DungeonRoomObjectData>& state) {
        const Ref<DungeonChest> entry = SceneObject::create("Chest")->add<DungeonChest>();
        entry->Init(nullptr, state->objectType, "", state->belongToRoomID);
        entry->object().setPosition(middle + Vec3::forward * 1.5f);
        entry->Model = instantiate("Model/treasure_chest/ID_treasure_chest01", &entry->object());
        entry->InitInGameChest(state, !state->isOpened);
        return state->thisRoomChestController;
    }

    static float lidDegrees(ChestController& chest) {
        return angleDegrees(chest.object().findDescendant("Lid")->localRotation(), Quat());
    }
};

TEST_F(ChestTest, OpensOnceAndOnlyThenCountsAsOpened) {
    const Ref<ChestController> chest = place(record("2", 50));
    hero()->SetFace(Vec3::forward);
    frames(3);
    EXPECT_TRUE(chest->isTurnOnRadar());
    EXPECT_TRUE(isBlocked(chest->Position()));
    ASSERT_EQ(battle().SelectedChest, chest);
    ASSERT_TRUE(hero()->DoOpenChest());

    InterActiveInfo again{.m_Type = InterActType::OPEN_CHEST};
    runFor(0.4f);
    EXPECT_FALSE(chest->InterAct(again));
    EXPECT_FALSE(chest->isOpened());
    EXPECT_TRUE(chest->roomData->isCanInterAct) << "for a battle that is resumed from here";
    runFor(2);
    EXPECT_TRUE(chest->isOpened());
    EXPECT_FALSE(chest->roomData->isCanInterAct);
    EXPECT_FALSE(chest->InterAct(again));
    EXPECT_GT(lidDegrees(*chest), 100);
    EXPECT_FALSE(chest->isTurnOnRadar());
    EXPECT_FALSE(actors().Chest().contains(chest));
    EXPECT_FALSE(battle().SelectedChest);
}

TEST_F(ChestTest, OpensForWhoeverTapsOnAfterAFight) {
    const Ref<ChestController> chest = place(record("2", 50));
    hero()->SetFace(Vec3::forward);
    chest->SetCanInterAct(false);
    for (int tap = 0; tap < 6; ++tap) {
        if (tap == 4) chest->SetCanInterAct(true);
        play("key j");
        runFor(0.48f);
    }
    EXPECT_EQ(hero()->CharAnimation()->PlayingAnimationID(), AnimationID::OPEN_CHEST);
}

TEST_F(ChestTest, ItsButtonHangsOverItAndOpensIt) {
    const Ref<ChestController> chest = place(record("2", 50));
    hero()->SetFace(Vec3::forward);
    runFor(0.5f);
    screenshot("ChestButton");
    tap("OpenChestBtn");
    EXPECT_TRUE(runUntil([&] { return chest->isOpened(); }, 4));
    EXPECT_FALSE(isShown("OpenChestBtn"));
}

TEST_F(ChestTest, TheHeroesWaitWhileItOpensAndGoOnHoweverThatEnds) {
    hero()->AI->setEnabled(true);
    for (const bool vanishes : {false, true}) {
        const Ref<ChestController> chest = place(record("2", 50));
        InterActiveInfo opening{.m_Type = InterActType::OPEN_CHEST};
        chest->InterAct(opening);
        runFor(0.3f);
        EXPECT_TRUE(hero()->AI.as<CharAI>()->IsPaused());
        if (vanishes) chest->object().destroy();
        runFor(0.7f);
        EXPECT_FALSE(hero()->AI.as<CharAI>()->IsPaused());
    }
}

TEST_F(ChestTest, OneThatWasOpenedBeforeStandsOpen) {
    battle().CurrentRoom()->SetWaveDone();
    // As in a battle that is resumed later: the big one has nothing left to drop.
    battle().DropDataManager->SetSpecChestIn(false);
    for (const char* type : {"2", "-1"}) {
        const Ref<DungeonRoomObjectData> state = record(type, 50);
        state->isOpened = true;
        const Ref<ChestController> chest = place(state);
        frames(2);
        EXPECT_TRUE(chest->object().isActive()) << type;
        EXPECT_GT(lidDegrees(*chest), 100) << type;
        EXPECT_FALSE(chest->CanInterAct());
        EXPECT_FALSE(actors().Chest().contains(chest));
    }
    EXPECT_FALSE(battle().CurrentRoom()->hasChestIn) << "nothing is still to come";
}

TEST_F(ChestTest, TheBigOneDropsInNearTheHeroAndHoldsTheDoorsUntilItIsOpen) {
    battle().DropDataManager->SetSpecChestIn(true);
    const Ref<ChestController> chest = place(record("-1", 50));
    ASSERT_EQ(battle().CurrentRoom()->chestInCtrl, chest);
    EXPECT_TRUE(chest->IsDead());
    EXPECT_FALSE(isBlocked(chest->Position()));

    chest->object().setActive(true);
    chest->ChestIn();
    EXPECT_THAT(distance(chest->Position(), middle), testing::AllOf(testing::Ge(2.4f), testing::Le(7.5f)));
    EXPECT_EQ(chest->roomData->position, chest->Position());
    EXPECT_TRUE(isBlocked(chest->Position()));
    EXPECT_FALSE(actors().Chest().contains(chest));
    runFor(1.3f);
    screenshot("BigChestArrives");
    runFor(3);
    EXPECT_TRUE(actors().Chest().contains(chest));
    EXPECT_EQ(PauseController::Instance()->TimeFlowSpeed(), 1);

    InterActiveInfo opening{.m_Type = InterActType::OPEN_CHEST};
    EXPECT_FALSE(battle().FightState->ChestDropFinished());
    ASSERT_TRUE(chest->InterAct(opening));
    EXPECT_TRUE(runUntil([] { return battle().FightState->ChestDropFinished(); }, 4));
}

class TrapTest : public RoomContentsTest {
protected:
    template<class F> Ref<TrapController> place(std::string_view model, Vec3 offset, F adjust) {
        const Ref<SceneObject> object = instantiate(concat("Model/Trap/", model));
        object->setPosition(middle + offset);
        adjust(*object->get<TrapInterface>());
        CharMaker::InitTrap(object, false, 1, state = record("", 0));
        return object->get<TrapController>();
    }

    /// The moments, within that many seconds, at which it begins an attack.
    List<float> attacksOf(TrapController& trap, float seconds) {
        List<float> moments;
        CharAnimation& motions = *trap.CharAnimation();
        float lastTime = INFINITY;
        for (float time = 0; time < seconds; time += frameSeconds) {
            frame();
            const float motionTime = motions.IsPlayingAttack() ? motions.PlayingAnimationTime() : INFINITY;
            if (std::exchange(lastTime, motionTime) > motionTime) moments.add(time);
        }
        return moments;
    }

    static bool isHurt() { return hero()->CharAttr()->HP() < hero()->CharAttr()->MaxHP(); }

    Ref<DungeonRoomObjectData> state;
};

TEST_F(TrapTest, ATimerStrikesAfterItsDelayAndRestsBetweenBlows) {
    const auto spikes = place("Trap_Spikes", {}, [](TrapInterface& settings) { settings.delayTime = 2; });
    EXPECT_FALSE(isBlocked(middle));
    // A blow takes two seconds, and the pause three.
    EXPECT_THAT(attacksOf(*spikes, 8), testing::ElementsAre(testing::FloatNear(2, 0.1f), testing::FloatNear(7, 0.2f)));
    EXPECT_TRUE(isHurt());
    screenshot("SpikesStrike");
}

TEST_F(TrapTest, ATriggerStrikesWhoeverStandsOverItAsOftenAsItMay) {
    const auto spikes = place("Trap_Spikes", {3, -5, 0}, [](TrapInterface& settings) {
        settings.eAttackMode = TrapController::EAttackMode::Trigger;
        settings.atkCount = 2;
    });
    EXPECT_THAT(attacksOf(*spikes, 2), testing::IsEmpty());
    hero()->PlaceAt(middle + Vec3::right * 3);
    EXPECT_THAT(attacksOf(*spikes, 7), testing::SizeIs(2));
}

TEST_F(TrapTest, ASnareSpringsUnderfootAndStrikesInSeries) {
    const auto snare = place("Trap_Snare", {3, -5, 0}, [](TrapInterface&) {});
    EXPECT_THAT(attacksOf(*snare, 1), testing::IsEmpty());
    hero()->PlaceAt(middle + Vec3::right * 3);
    std::set<int> healths;
    for (int i = 0; i < 120; ++i, frame()) healths.insert(hero()->CharAttr()->HP());
    EXPECT_EQ(healths.size(), 4);
    screenshot("SnareSprings");
}

TEST_F(TrapTest, OneWithoutACampOrATriggerBoxIsReportedAndIdle) {
    const auto stray = place("Trap_Spikes", {}, [](TrapInterface& settings) { settings.camp = CampType::None; });
    place("Trap_Spikes", {},
          [](TrapInterface& settings) { TrapController::GetTriggerBox(settings.object())->destroyNow(); });
    EXPECT_THAT(takeErrors(),
                testing::ElementsAre(testing::HasSubstr("no camp"), testing::HasSubstr("no trigger box")));
    EXPECT_THAT(attacksOf(*stray, 3), testing::IsEmpty());
    EXPECT_FALSE(isHurt());
}

TEST_F(TrapTest, ALevelMayHaveARowOfItsOwnForThem) {
    for (const auto& [levelsOwn, taken] : {std::pair{4, 4}, {0, 3}}) {
        setTable(data.mObjectLevelTable, concat("LevelID,Trap_Spikes\n", plainLevel, ',', levelsOwn));
        const auto spikes =
            place("Trap_Spikes", {}, [](TrapInterface& settings) { settings.object().name = "Trap_Spikes"; });
        EXPECT_EQ(spikes->CharAttr()->MonsterID(), taken);
    }
}

TEST_F(TrapTest, ATowerTurnsItsGunEvenInLongFramesShootsAndCollapses) {
    const Ref<TrapController> tower = place("Tower_Gloam", {3, 0, 3}, [](TrapInterface&) {});
    tower->SetBuilding();
    const Vec3 toHero = MathFormula::Flat(hero()->Position() - tower->Position());
    frames(2);
    EXPECT_FALSE(tower->CharAnimation()->IsPlayingAttack());
    for (int i = 0; i < 6; ++i) frame(0.1f);
    EXPECT_LE(angleDegrees(tower->TowerGun()->forward(), toHero), 7);
    EXPECT_TRUE(tower->CharAnimation()->IsPlayingAttack());
    EXPECT_TRUE(runUntil(isHurt, 3));

    hit(tower, tower->CharAttr()->MaxHP() * 2 / 3);
    EXPECT_EQ(tower->CharAnimation()->buildingState->currentState, BuildingState::damaged);
    EXPECT_THAT(tower->renderable->renderers.front()->material()->shader()->name, testing::HasSubstr("Flashing"));
    runFor(1.2f);
    screenshot("TowerBurns");
    EXPECT_TRUE(isBlocked(tower->Position()));
    hit(tower);
    EXPECT_TRUE(state->isOpened);
    EXPECT_TRUE(actors().CanBeAttackTrap().empty());
    EXPECT_FALSE(isBlocked(tower->Position()));
    EXPECT_TRUE(ground().GetGrid(tower->Position())->AllEdgeClear());
    runFor(4.3f);
    EXPECT_LT(tower->object().find("Masonry")->localPosition().y, -2);
    EXPECT_TRUE(tower->object().isActive());
    runFor(0.3f);
    EXPECT_FALSE(tower->object().isActive());
}

class ZoneTest : public RoomContentsTest {};

TEST_F(ZoneTest, ABuffItemGoesToWhoStepsOnItAndComesBackInBattleTime) {
    const Vec3 spot = middle + Vec3::right * 3;
    const Ref<BuffItemCreater> creator =
        spawn("Spot\n  + BuffItemCreater buffItemIDs=1 waitingTime=2")->get<BuffItemCreater>();
    creator->object().setPosition(spot);
    hero()->PlaceAt(spot - Vec3::right * 1.05f);
    const int effectID = TheTables().mBuffItemTable.GetValue(1, "EffectID1", 0);
    frames(3);
    const Ref<SceneObject> item = World::find("buff_power(Clone)");
    ASSERT_TRUE(item);
    EXPECT_FALSE(hero()->Influence()->CheckBuff(effectID));

    hero()->PlaceAt(spot - Vec3::right * 0.95f);
    frames(3);
    EXPECT_TRUE(hero()->Influence()->CheckBuff(effectID));
    hero()->PlaceAt(middle);
    PauseController::Instance()->ChangeGameSpeed(0.5f);
    runFor(3.5f);
    EXPECT_FALSE(item->isActive());
    runFor(1);
    EXPECT_TRUE(item->isActive());

    hero()->SetHP(0);
    hero()->PlaceAt(spot);
    frames(3);
    EXPECT_TRUE(item->isActive()) << "the fallen take nothing";
}

TEST_F(ZoneTest, ARecoveryZoneHealsItsOwnSideWithinItsRadius) {
    battle().aramTowerAddHPPercent = 10;
    battle().aramTowerAddHPSecond = 2;
    for (const char* zone : {"camp=PcCamp radius=2", "camp=EnemyCamp radius=9"})
        spawn(concat("Zone\n  + RecoveryPoint ", zone))->setPosition(middle);
    const CharacterAttribute& gauges = *hero()->CharAttr();
    hero()->SetHP(1);
    runFor(4.2f);
    EXPECT_NEAR(gauges.HP(), gauges.MaxHP() / 5, 3);
    hero()->PlaceAt(middle + Vec3::right * 2.2f);
    runFor(2);
    EXPECT_NEAR(gauges.HP(), gauges.MaxHP() / 5, 3);
}

} // namespace
