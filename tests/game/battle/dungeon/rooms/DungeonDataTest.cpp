/*
 * These tests pin how dungeon data is read, stored and searched, mostly without entering a room.
 * Small JSON or word-list inputs go through the static readers, and the results are compared as
 * values, exact error texts or lists of asset paths. Damage appears in three forms: an error in
 * the result, a thrown Fault, or a logged error after which the reading goes on.
 */
#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/DungeonRoomObjectData.h"
#include "game/battle/dungeon/data/RoomGraph.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/data/bsc/BscDataParser.h"
#include "tests/support/GameTest.h"

namespace {

using DungeonDataTest = GameTest;
using testing::Contains;
using testing::Not;
using testing::UnorderedElementsAre;

ValueMap mapOf(std::string_view json) { return parseJson(json)->map(); }

/// Rooms from words such as "1:a>2:b" (exit a of room 1 leads to exit b of room 2) and "1:c/2" (`ConnectID` 2).
ValueMap roomsOf(std::string_view exits) {
    const Value origin = ValueMap{{"x", 0}, {"y", 0}, {"z", 0}};
    ValueMap rooms;
    // The word "1:c/2" splits at the slash into "1:c" and "2". The appended "::" then makes names
    // 1, c and two blanks, so reading names[2] and names[3] stays in range for an exit that leads
    // nowhere.
    for (const std::string& word : split(exits, " ")) {
        const List<std::string> group = split(word, "/"), names = split(group[0] + "::", ":>");
        // A room named by several words is added once, and its later exits join the same map.
        rooms.tryAdd(names[0], ValueMap{{"RoomID", names[0]}, {"Pos", origin}, {"Exits", ValueMap()}});
        rooms[names[0]]["Exits"].map()[names[1]] = ValueMap{{"ExitID", names[1]},
                                                            {"Pos", origin},
                                                            {"TargetRoomID", names[2]},
                                                            {"TargetExitID", names[3]},
                                                            {"ConnectID", group.size() > 1 ? group[1] : "0"}};
    }
    return rooms;
}

// The answer is the exit to take inside the given room, not the next room. From "in" of room 1,
// "short" reaches room 9 directly while "long" passes through room 2. Giving "short" the ConnectID
// 1 parts it from "in", which has 0, so "long" wins.
TEST_F(DungeonDataTest, GuidesThePartyAlongTheShortestWay) {
    const struct {
        const char *exits, *room, *entrance, *leadsOn;
    } cases[] = {
        {"1:in 1:on>9:in 9:in>1:on 9:end", "1", "in", "on"},
        {"1:in 1:on>9:in 9:in>1:on 9:end", "9", "in", "end"},
        {"1:in 1:on>9:in 9:in>1:on 9:end", "1", "on", "on"}, // the entrance itself leads on
        {"9:in 9:end", "9", "end", "end"},
        {"1:in 1:long>2:in 1:short>9:in 2:in 2:on>9:in 9:in 9:end", "1", "in", "short"},
        // The short way lies in a part of the room that can't be walked to.
        {"1:in 1:long>2:in 1:short>9:in/1 2:in 2:on>9:in 9:in 9:end", "1", "in", "long"},
        {"1:in 1:on 9:in>1:on 9:end", "1", "in", "in"}, // links go one way
    };
    for (const auto& [exits, room, entrance, leadsOn] : cases)
        EXPECT_EQ(RoomGraph::Read(roomsOf(exits))->GetDungeonPath(room, entrance, "9", "end"), leadsOn) << exits;
    // Of the seven routes only the one-way case has no way to the end; it answers with its own
    // entrance and accounts for the single line ending in Fail.
    EXPECT_EQ(std::ranges::count_if(logged, [](const std::string& line) { return line.ends_with("Fail"); }), 1);

    // Exits a and c share ConnectID 1, so c is opposite a. With no partner of the same ConnectID
    // the exit is its own opposite.
    EXPECT_EQ(RoomGraph::Read(roomsOf("9:a/1 9:b/2 9:c/1"))->OppositeExit("9", "a"), "c");
    EXPECT_EQ(RoomGraph::Read(roomsOf("9:a/1 9:b/2"))->OppositeExit("9", "a"), "a");
}

TEST_F(DungeonDataTest, NamesThePlaceOfADamagedRoom) {
    EXPECT_EQ(RoomGraph::Read(roomsOf("1:on>2:in")).error(), "room 1: exit on: room 2 has no exit in");
    EXPECT_EQ(RoomGraph::Read(roomsOf("1:on/x")).error(), "room 1: exit on: \"ConnectID\" is not a whole number");

    ValueMap rooms = roomsOf("1:on");
    rooms["1"]["Exits"]["on"].map()["Pos"] = ValueMap{{"x", 1}, {"z", 1}};
    EXPECT_EQ(RoomGraph::Read(rooms).error(), "room 1: exit on: Pos: \"y\" is missing");
    // The broken Pos is still in place here, and the error must name the RoomID all the same.
    rooms["1"].map()["RoomID"] = 1;
    EXPECT_THAT(RoomGraph::Read(rooms).error(), HasSubstr("room 1: \"RoomID\" must be a text"));
}

TEST_F(DungeonDataTest, ReadsNumbersInAnyFormAndAnIncompleteRotationAsNone) {
    // A null coordinate counts as 0 and a number may be written as text, but 1e99 does not fit a
    // float and throws. A rotation lacking w becomes the default Quat, whereas a rotation whose
    // key is absent throws.
    const ValueMap entry = mapOf(R"({"v": {"x": 1, "y": null, "z": "-2.5"}, "big": {"x": 1e99, "y": 0, "z": 0},
                                     "half": {"x": 1, "y": 0, "z": 0}, "turn": {"x": 0, "y": 1, "z": 0, "w": 0}})");
    EXPECT_EQ(DungeonEditor::LoadVector3Data("v", entry), (Vec3{1, 0, -2.5f}));
    EXPECT_THROW(DungeonEditor::LoadVector3Data("big", entry), Fault);
    EXPECT_EQ(DungeonEditor::LoadQuaternionData("half", entry), Quat());
    EXPECT_EQ(DungeonEditor::LoadQuaternionData("turn", entry), (Quat{0, 1, 0, 0}));
    EXPECT_THROW(DungeonEditor::LoadQuaternionData("absent", entry), Fault);
}

TEST_F(DungeonDataTest, ARecordSurvivesBeingStored) {
    const auto plain = make<DungeonRoomObjectData>("7", "Barrel", "3", CampType::EnemyCamp);
    EXPECT_EQ(toJson(plain->ToData()),
              R"({"BRID":"7","Otp":"Barrel","OID":"3","Opd":false,"IG":false,"CI":false,"CAMP":"EnemyCamp"})");

    // 0.1 has no exact binary form, so the equal position below holds only if the JSON text keeps
    // enough digits to restore the same float.
    const Ref<SceneObject> place = spawn("Drop at=1.5,0.1,-3");
    place->setEuler({0, 33, 0});
    const auto drop = make<DungeonRoomObjectData>("7", "901", *place, true, CampType::PcCamp);
    drop->goldAmount = 12, drop->healPercent = 30, drop->isInGame = true;
    drop->DropSound = "a", drop->QualitySound = "b", drop->PickSound = "c";
    const auto read = make<DungeonRoomObjectData>(mapOf(toJson(drop->ToData())));
    EXPECT_EQ(read->ToData(), drop->ToData());
    EXPECT_EQ(read->ToData().size(), 15);
    EXPECT_EQ(read->objectType, "HealBall");
    EXPECT_EQ(read->position, place->position());

    // Loose input is tolerated: "TRUE" in capitals counts as true, a number for CAMP gives None,
    // and a record without a position gets the NoPosition marker.
    const auto loose = make<DungeonRoomObjectData>(mapOf(R"({"Opd": "TRUE", "CAMP": 1})"));
    EXPECT_TRUE(loose->isOpened);
    EXPECT_EQ(loose->Camp, CampType::None);
    EXPECT_EQ(loose->position, DungeonRoomObjectData::NoPosition);
}

TEST_F(DungeonDataTest, ListsWhatARoomNeedsDespiteABadEntry) {
    setTable(data.mDObjectSoundTable, "Name,DeadSound,HitSound\nUrn,urn_breaks,urn_rings\nRune,rune_breaks,\"\"");
    const ValueMap file = mapOf(R"({"Rooms": {
        "1": {"RoomID": "1", "ModelName": "hall", "Skybox": "Night", "Mines": [{"ModelName": "Rune"}],
              "Exits": {"a": {"ModelName": "Cube", "DoorName": "bars"}, "b": 5, "c": {"ModelName": "arch"}},
              "Dobjects": [{"ModelName": "Urn"}], "Traps": [{"ModelName": "Spikes"}]},
        "2": {"RoomID": "2", "ModelName": "top", "Exits": {}, "FinishPositions": [{"Pos": {}}]}}})");

    PreloadSet assets, sounds;
    DungeonEditor::MakeDungeonPreloadList(file, assets, sounds, true, "1");
    List<std::string> paths = assets.ToList();
    // The light paths are taken out and counted first, so that the ordered comparison below covers
    // just the rest. Exit b is the number 5, yet the arch of exit c after it is still listed.
    EXPECT_EQ(paths.removeIf([](const std::string& path) { return path.starts_with("Scene/hall/hall_Light"); }), 11);
    EXPECT_THAT(paths,
                ElementsAre("Scene/bars", "Scene/arch", "Model/Dobject/Urn", "Material/Night", "Model/Mine/Rune"));
    EXPECT_THAT(sounds.ToList(), ElementsAre("Sound/SE/urn_breaks", "Sound/SE/urn_rings", "Sound/SE/rune_breaks"));

    // The sets are not cleared, so this call adds to the first one's paths. It walks room 1 again,
    // which is why the same bad exit is reported twice.
    DungeonEditor::MakeDungeonPreloadList(file, {"1", "2"}, assets, sounds);
    EXPECT_TRUE(assets.Contains("Scene/hall"));
    EXPECT_FALSE(assets.Contains("Scene/top"));
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Room 1, Exits, entry 2"), HasSubstr("Room 1, Exits, entry 2")));
}

TEST_F(DungeonDataTest, ListsWhatATakeShowsAndPlays) {
    const auto takes = make<BscDataParser>();
    ASSERT_TRUE(takes->ParseJson(R"({"cut": {"Take": "swing", "Hit": [{"frame": 1, "SP1": "spark", "SP3": "thud"}],
        "Sound": [{"frame": 0, "SP2": "hah", "SP4": "whoosh"}], "SFX": [{"frame": 0, "SP1": "arc"}]}})",
                                 "test"));
    BscFullData& take = *takes->mFullDataList.at("cut");
    PreloadSet assets, sounds;
    DungeonEditor::AddBscDataPath(take, assets, sounds);
    EXPECT_THAT(assets.ToList(), UnorderedElementsAre("Model/animation/swing", "SFX/BSC/spark", "SFX/BSC/arc"));
    EXPECT_THAT(sounds.ToList(), UnorderedElementsAre("Sound/SE/thud", "Sound/voice/hah", "Sound/SE/whoosh"));

    // The same take is listed again with FP1 set on its first frame entry, and its animation must
    // then stay out of the assets.
    take.mDataList[0].mFrameDataList[0]->FP1 = 0.5f;
    assets.Clear();
    DungeonEditor::AddBscDataPath(take, assets, sounds);
    EXPECT_THAT(assets.ToList(), Not(Contains("Model/animation/swing")));
}

// Both the word "small", in whatever case and place, and a known number are needed: "chest01"
// lacks the word and "small07" the number, so both give "-1".
TEST_F(DungeonDataTest, TellsAChestsTypeByItsModel) {
    for (const auto& [model, type] :
         {std::pair{"small01", "4"}, {"chest02_SMALL", "3"}, {"Small04", "1"}, {"chest01", "-1"}, {"small07", "-1"}})
        EXPECT_EQ(Dungeon::ModelToType(model), type) << model;
}

TEST_F(DungeonDataTest, DrawsEachNumberOnce) {
    List<int> drawn{0, 1};
    // The upper bound is exclusive: with 0 and 1 drawn, 2 is the last number left below 3. A
    // successful draw is appended to the list, while a result of -1 leaves it unchanged.
    EXPECT_EQ(DungeonRoom::GetARandomNumberNotInList(0, 3, drawn, 2), -1);
    EXPECT_EQ(DungeonRoom::GetARandomNumberNotInList(0, 3, drawn), 2);
    EXPECT_EQ(DungeonRoom::GetARandomNumberNotInList(0, 3, drawn), -1);
    EXPECT_THAT(drawn, ElementsAre(0, 1, 2));
}

} // namespace
