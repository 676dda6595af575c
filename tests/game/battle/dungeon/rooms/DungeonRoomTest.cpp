/*
 * These tests build real rooms from a sample dungeon file and walk a party object into them. A
 * test edits the parsed file, calls enter, which creates the dungeon if there is none and runs the
 * journey to its end, and then inspects the current room, its collision grid, the atmosphere or
 * the logged errors. Because the dungeon outlives a single call to enter, tests that need a new
 * one destroy the old one first.
 */
#include "engine/assets/Resources.h"
#include "engine/physics/Colliders.h"
#include "engine/render/Atmosphere.h"
#include "engine/render/GraphicsQuality.h"
#include "engine/render/MeshRenderer.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/placements/DungeonDObject.h"
#include "game/battle/dungeon/placements/DungeonTrap.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"
#include "game/fx/rendering/HideWallEffect.h"
#include "game/fx/rendering/ShaderSettings.h"
#include "tests/support/BareScene.h"
#include "tests/support/Dialogs.h"
#include "tests/support/WindowTest.h"

namespace {

using testing::Contains;

/// The rooms of a sample dungeon, entered as the town enters its own: without a battle.
class DungeonRoomTest : public WindowTest {
protected:
    // The scene and walker are already made by their member initializers when this body runs, so
    // the camera and wall effect can be attached here.
    DungeonRoomTest() {
        scene->camera = SceneObject::create("Camera")->add<Camera>();
        scene->camera->object().tag = "MainCamera";
        scene->hideWallEffect = scene->object().add<HideWallEffect>();
        read("100102");
    }

    // Parsing anew replaces the whole file, which also undoes edits made through entry.
    void read(std::string_view id) {
        file = parseJson(Resources::load<TextAsset>(concat("ScenePageData/DungeonData/", id))->text)->map();
    }
    // The reference points into the file itself, so changes made through it are what the dungeon
    // is built from.
    ValueMap& entry(std::string_view roomID = "10010202") { return file["Rooms"][roomID].map(); }
    static Value json(std::string_view text) { return *parseJson(text); }

    /// False when the journey ends without the party standing in the room.
    bool enter(std::string roomID = "10010202", std::string exitID = "door1") {
        // A second call goes through the existing dungeon, which lets a test leave a room and come
        // back to it.
        if (!scene->Dungeon) scene->CreateDungeon(file, false);
        bool hasArrived = false;
        const Routine journey = scene->run(dungeon().GoToDungeonRoom(
            roomID, exitID, {nullptr, [&] { hasArrived = true; }}, DungeonRoom::SceneDefaultType::Normal, nullptr,
            scene->hideWallEffect, walker, nullptr));
        // The journey has to finish even when it fails; only the arrival callback tells the two
        // outcomes apart.
        EXPECT_TRUE(runUntil([&] { return journey.isDone(); }));
        return hasArrived;
    }
    Dungeon& dungeon() { return *scene->Dungeon; }
    DungeonRoom& room() { return *scene->CurrentRoom(); }
    // Asks the room's grid at the exit's position rather than the door, so it shows what would
    // stop a walker whatever the door looks like.
    bool isBarred(DungeonRoomExit& exit) { return room().gridSystem->CollisionCheck(exit.object().position(), 0.5f); }

    Ref<BareScene> scene = SceneObject::create("Control")->add<BareScene>();
    Ref<SceneObject> walker = SceneObject::create("Walker");
    ValueMap file;
};

TEST_F(DungeonRoomTest, ASceneBuildsItsFirstRoomInStepsAndOnlyOnce) {
    int steps = 0;
    const auto build = [&] {
        const Routine work = scene->run(scene->InitDungeon({scene, [&] { ++steps; }}, scene->camera, "10010202",
                                                           "door1", SceneDefaultType::Normal, file, false));
        EXPECT_TRUE(runUntil([&] { return work.isDone(); }));
    };
    build();
    ASSERT_TRUE(scene->CurrentRoom());
    EXPECT_EQ(room().RoomID, "10010202");
    // The exchange resets the counter to 0, so the second build is counted alone.
    EXPECT_GE(std::exchange(steps, 0), 3);

    const Ref<DungeonRoom> first = scene->CurrentRoom();
    build();
    EXPECT_EQ(scene->CurrentRoom(), first);
    EXPECT_EQ(steps, 1) << "only the hero";
}

TEST_F(DungeonRoomTest, BringsARoomToTheOriginAndThePartyInsideItsEntrance) {
    // The room and all in it lie far off in the file, and its entrance faces outward.
    entry()["Pos"].map()["x"] = 100;
    // The exits move by the same 100 as the room, so bringing the room to the origin cancels the
    // shift and the walker ends at x -2.
    for (auto& [id, exit] : entry()["Exits"].map()) exit["Pos"].map()["x"] = exit["Pos"]["x"].number() + 100;
    entry()["Exits"]["door1"]["Forward"].map()["z"] = -1;
    ASSERT_TRUE(enter());

    EXPECT_THAT(room().object().position(), IsNear(Vec3()));
    EXPECT_THAT(walker->position(), IsNear(Vec3{-2, 0, -7}));
    // The entrance's Forward was turned to z -1, yet the party must look along +z, into the room.
    EXPECT_THAT(walker->forward(), IsNear(Vec3::forward));
    EXPECT_TRUE(scene->PCStartGrid->IsCurrentZone);
    EXPECT_EQ(dungeon().NextExit()->ExitID(), "door2");
    EXPECT_EQ(dungeon().NextExit()->TargetRoomID(), "10010203");
    EXPECT_EQ(std::tuple(dungeon().roomCount(), dungeon().totalRoomCount(), room().iRoomCount()), std::tuple(1, 3, 2));
    EXPECT_EQ(Atmosphere::current().fogEnd, 75);
}

TEST_F(DungeonRoomTest, KeepsOneRoomAndRemembersThoseThatWereLeft) {
    ASSERT_TRUE(enter());
    EXPECT_FALSE(room().IsWaveDone());
    EXPECT_TRUE(Atmosphere::current().sky);
    // A Ref turns false once its object is destroyed, so this one can show below that the first
    // room is gone even though the test still holds it.
    const Ref<DungeonRoom> first = &room();

    // The dungeon already exists at this point, so the missing sky also shows that a later edit of
    // the file reaches the next build of the room.
    entry().erase("Skybox");
    ASSERT_TRUE(enter());
    EXPECT_FALSE(first);
    EXPECT_EQ(dungeon().Rooms().size(), 1);
    // The rebuilt room counts its waves as done because it was left before; on the first visit
    // they were not.
    EXPECT_TRUE(room().IsWaveDone());
    EXPECT_FALSE(Atmosphere::current().sky);
}

TEST_F(DungeonRoomTest, DoorsBarTheWayFromClosingUntilTheyHaveOpened) {
    ASSERT_TRUE(enter("10010201"));
    DungeonRoomExit &deadEnd = *room().GetExit("door1"), &onward = *room().GetExit("door2");
    EXPECT_FALSE(isBarred(onward));

    // Closing bars the way at once, but opening frees it only after the door has finished moving.
    // That is why the exit is checked both right after OpenDoor and again after time has passed.
    room().CloseDoor();
    EXPECT_TRUE(isBarred(onward));
    runFor(3);
    room().OpenDoor();
    EXPECT_TRUE(isBarred(onward));
    runFor(3);
    EXPECT_FALSE(isBarred(onward));
    EXPECT_TRUE(room().doorOpenEnd);
    // OpenDoor leaves the exit without a way on barred.
    EXPECT_TRUE(isBarred(deadEnd));
}

TEST_F(DungeonRoomTest, AnExpeditionOpensOnlyItsFinalDoor) {
    ASSERT_TRUE(enter("10010203"));
    // The type is set after the room has been entered, so it has to take effect when the doors
    // work and not when the room is built.
    scene->type = Game::BattleType::Expedition;
    room().CloseDoor();
    runFor(3);
    room().OpenDoor();
    runFor(3);
    EXPECT_TRUE(isBarred(*room().GetExit("door1")));
    EXPECT_FALSE(isBarred(*room().GetExit("door2")));
}

TEST_F(DungeonRoomTest, APortalNeverBarsTheWay) {
    addFile("Scene/door_PORTAL.tree", "door\n  + BoxCollider size=4,3,1");
    entry()["Exits"]["door2"].map()["DoorName"] = "door_PORTAL";
    entry()["Exits"]["door2"].map()["PoseID"] = 0;
    ASSERT_TRUE(enter());
    DungeonRoomExit& portal = *room().GetExit("door2");
    // The width 4 is the collider's x size, while the height 1.5 equals neither its y of 3 nor its
    // z of 1.
    EXPECT_EQ(std::pair(portal.Shape->rect->Width, portal.Shape->rect->Height), std::pair(4.f, 1.5f));
    room().CloseDoor();
    EXPECT_FALSE(isBarred(portal));
    EXPECT_EQ(portal.Shape->gameObjectType, GameObjectType::NoCollision);
}

TEST_F(DungeonRoomTest, AnExitLeadsOnWithoutItsMissingModels) {
    entry()["Exits"]["door2"].map()["ModelName"] = "no_arch";
    entry()["Exits"]["door2"].map()["DoorName"] = "no_door";
    ASSERT_TRUE(enter());
    // Both missing models are reported, but the room can still be entered. This differs from an
    // exit whose ModelName key is missing altogether, which makes entering fail.
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("there is no model Scene/no_arch"),
                                          HasSubstr("there is no model Scene/no_door")));
    room().CloseDoor();
    EXPECT_TRUE(isBarred(*dungeon().NextExit()));
    // No time passes before the next check: without a door model there is no movement to wait for,
    // and the way is free at once.
    room().OpenDoor();
    EXPECT_FALSE(isBarred(*dungeon().NextExit()));
}

TEST_F(DungeonRoomTest, LeavesOutOnlyThePlacementsThatAreMalformed) {
    const std::string place = R"("Pos": {"x": 1, "y": 0, "z": 2}, "Rotation": null, "Scale": {"x": 1, "y": 1, "z": 1})";
    addFile("Model/Trap/Pit.tree", "Pit\n  + BoxCollider isTrigger");
    // RoomObjects goes first, leaving the lists written below as the placements that the expected
    // errors and counts refer to.
    entry().erase("RoomObjects");
    entry()["Traps"] =
        json(concat(R"([{"ModelName": "Absent", )", place, R"(}, {"ModelName": "Cube", "Camp": "Elves", )", place,
                    R"(}, {"ModelName": "Pit", "Camp": "EnemyCamp", "AttackMode": 2,
                                   "PerTime": "1.5", "BoxColliderSize": {"x": 3, "y": 1, "z": 3}, )",
                    place, "}]"));
    // The first child has no Pos and is reported, and the second is still placed.
    entry()["Dobjects"] = json(concat(R"([{"ModelName": "Urn", "DObjectType": "Urns", "MaxRandomCount": "1", )", place,
                                      R"(, "Children": [{}, {"MonsterID": 7, )", place, "}]}]"));
    entry()["FinishPositions"] = json(concat(R"([{"Forward": {"x": 1, "y": 0, "z": 0}, )", place, "}, {}, 7]"));
    ASSERT_TRUE(enter());

    EXPECT_THAT(takeErrors(),
                ElementsAre(HasSubstr("group Urns, entry 1: \"Pos\" is missing"),
                            HasSubstr("Traps, entry 1: there is no model Model/Trap/Absent"),
                            HasSubstr("Traps, entry 2: \"Camp\""), HasSubstr("FinishPositions, entry 3")));
    // Of three traps only the last is built. Its PerTime, given as text, is read as 1.5, its
    // AttackMode 2 becomes Trigger, and its BoxColliderSize replaces the size of the model's own
    // collider.
    ASSERT_EQ(room().TrapFolder()->children().size(), 1);
    const DungeonTrap& pit = *room().object().getBelow<DungeonTrap>();
    EXPECT_EQ(std::tuple(pit.camp, pit.eAttackMode, pit.perTime),
              std::tuple(CampType::EnemyCamp, TrapController::EAttackMode::Trigger, 1.5f));
    EXPECT_EQ(pit.object().get<BoxCollider>()->size, (Vec3{3, 1, 3}));
    const DungeonDObject& urn = *room().object().getBelow<DungeonDObject>();
    EXPECT_EQ(urn.monsterID, 7);
    // A child's position is added to that of its group: x is 1 + 1 and z is 2 + 2.
    EXPECT_THAT(urn.object().position(), IsNear(Vec3{2, 0, 4}));
    // An empty entry is no error but keeps its place as an empty slot, so the indexes still match
    // the file; the number 7 is reported.
    EXPECT_TRUE(room().FinishPositions[0] && !room().FinishPositions[1]);
}

TEST_F(DungeonRoomTest, SaysWhyItCannotBeEntered) {
    // Each case pairs one edit of a fresh file with a text that must appear among the errors. The
    // last two differ in the exit they hit: door1 is the entrance being used, door2 the way on.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { file.erase("EndRoom"); }, "Dungeon 100102: \"EndRoom\" is missing"},
        {[&] { file["Rounds"].map()["first"] = 1; }, "the round \"first\" is not a number"},
        {[&] { entry()["ModelName"] = "absent"; }, "RoomID: 10010202 not found in Dungeon ID :100102"},
        {[&] { entry()["StartDelay"] = "soon"; }, "room 10010202: \"StartDelay\" is not a whole number"},
        {[&] { entry()["Exits"]["door1"].map().erase("ModelName"); }, "Cannot find exit for room : 10010202"},
        {[&] { entry()["Exits"]["door2"].map().erase("ModelName"); }, "door2, which leads on, has not been built"},
    };
    for (const auto& [damage, reason] : cases) {
        read("100102");
        damage();
        EXPECT_FALSE(enter()) << reason;
        EXPECT_TRUE(dungeon().HasFailed());
        EXPECT_THAT(takeErrors(), Contains(HasSubstr(reason)));
        // The dialog is looked for only after some time has passed, and there must be exactly one.
        runFor(1);
        EXPECT_THAT(dialogTexts(), ElementsAre(HasSubstr("could not be loaded")));
        confirm();
        // Without this, enter would find the failed dungeon still there and never build one from
        // the next damaged file.
        dungeon().object().destroyNow();
    }
}

// Gathers pointers to a value and everything nested in it, containers before their contents.
// Overwriting a container ends the life of the values inside it, so the pointers must not be used
// after such a change.
void collectValues(Value& value, List<Value*>& found) {
    found.add(&value);
    if (value.isMap())
        for (auto& member : value.map()) collectValues(member.value, found);
    if (value.isList())
        for (Value& item : value.list()) collectValues(item, found);
}

TEST_F(DungeonRoomTest, SurvivesNonsenseInPlaceOfAnyValue) {
    const ValueList nonsense =
        json(R"([null, true, -1, 0, 2147483647, 1e30, "", "_", "Cube", [], [[]], {}, {"x": 1}])").list();
    Log::leastPrinted = static_cast<LogKind>(99);
    // The fixed seed makes the choices repeat from run to run, so a failing trial can be
    // reproduced.
    Random chance(1);
    for (int trial = 0; trial < 300; ++trial) {
        read("100102");
        entry()["Dobjects"] =
            json(Resources::load<TextAsset>("ScenePageData/RoomObjects/yard_loot_objects")->text)["Dobjects"];
        entry().erase("RoomObjects");
        List<Value*> values;
        // Every third trial, starting with 0, picks from the whole file and the other two from the
        // one room. The conditional yields a reference to either map, not a copy, so the pointers
        // lead into the file. The nonsense is copied deeply, so a list or map placed in the file
        // shares nothing with the table.
        for (auto& member : trial % 3 ? entry() : file) collectValues(member.value, values);
        *chance.pick(values) = chance.pick(nonsense).deepCopy();

        // Only the absence of exceptions is required; whether a room comes out is left open. On
        // failure the damaged file is printed as JSON.
        ASSERT_NO_THROW({
            scene->CreateDungeon(file, true);
            dungeon().CreateDungeonRoom("10010202");
            dungeon().ConnectRooms();
            dungeon().IsFinishRoom();
        }) << toJson(file);
        dungeon().object().destroyNow();
        // Nonsense may or may not stop the dungeon, so a dialog is confirmed only if one is open,
        // before the next trial begins.
        if (!dialogTexts().empty()) confirmDialog();
        frame();
    }
    // Errors are expected from damaged files, so they are taken here without being compared.
    takeErrors();
}

TEST_F(DungeonRoomTest, RainSharesItsMaterialsAndLeavesTheTemplateDry) {
    addFile("Scene/wet.tree", R"(wet from=Scene/meadow_bend
  other_more
    stone
      + MeshRenderer shape=cube material={shader=Diffuse}
    rock
      + MeshRenderer shape=cube material={shader=Diffuse}
    big_Cloud
      + MeshRenderer shape=cube material={shader=Diffuse})");
    entry()["ModelName"] = "wet";
    entry()["RainSetting"] = "WetGround";
    ASSERT_TRUE(enter());
    // Looks the material up anew on every call, since the steps below replace the one a renderer
    // uses.
    const auto materialOf = [](SceneObject& model, const char* name) {
        return model.findDescendant("other_more")->find(name)->get<MeshRenderer>()->material();
    };
    SceneObject& model = *room().Scene;

    ASSERT_TRUE(room().Change2RainMaterial());
    // Stone and rock must end up with this very material, not equal copies, while big_Cloud beside
    // them keeps a different shader.
    const Ref<Material> wet = materialOf(model, "stone");
    EXPECT_EQ(wet->shader(), ShaderSettings::rainShader());
    EXPECT_TRUE(wet->texture("_ReflectionTex"));
    EXPECT_EQ(materialOf(model, "rock"), wet);
    EXPECT_NE(materialOf(model, "big_Cloud")->shader(), wet->shader());

    GraphicsQuality::level = 0;
    room().ResetShader(nullptr);
    EXPECT_EQ(materialOf(model, "big_Cloud")->shader(), ShaderSettings::moblieDiffuse());
    // After the reset the second change must bring back the same wet material instead of making
    // another, and the cameras at and below the main one must number just two after both changes.
    room().Change2RainMaterial();
    EXPECT_EQ(materialOf(model, "stone"), wet);
    EXPECT_EQ(wet->shader(), ShaderSettings::rainShader());
    EXPECT_EQ(scene->camera->object().allBelow<Camera>(Search::includeInactive).size(), 2);
    // The loaded template still has its Diffuse shader, so the room's changes were made to
    // materials of its own.
    EXPECT_EQ(materialOf(*Resources::load<SceneObject>("Scene/wet"), "big_Cloud")->shader()->name, "Diffuse");
}

} // namespace
