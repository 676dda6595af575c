/*
 * Reads the dungeon files, checks what they name against the tables and the assets, and lays out
 * their rooms to test floors and views by geometry. The fixture gathers the dungeon IDs from the
 * group table, and most of the tests walk over them, file by file and room by room. For the
 * geometry, layOut() joins a model with its grid, and startIn() gives the place whose zone is
 * taken as the floor the hero walks on. Each room is destroyed before the next is built, since
 * they all stand in the same place.
 */
#include "engine/core/types/Json.h"
#include "engine/physics/Colliders.h"
#include "engine/render/MeshRenderer.h"
#include "game/battle/characters/factory/CharMaker.h"
#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/Entries.h"
#include "game/battle/dungeon/data/RoomObjectFiles.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridEdge.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/flow/BattlePlaces.h"
#include "game/data/rows/MonsterInfo.h"
#include "tests/support/BareStage.h"

#include <set>

// Holds the dungeons under content/ to what the game expects of them.

namespace {

constexpr int townID = 90025;

// Returns a copy of the map, because the parsed value it belongs to ends with the statement.
ValueMap dungeonFile(int id) {
    return parseJson(Resources::load<TextAsset>(concat(DungeonEditor::DungeonDataPath, id))->text)->map();
}

Vec3 positionOf(const Value& entry) { return DungeonEditor::LoadVector3Data("Pos", entry.map()); }

// Some rooms name a separate source for their objects, others hold them in their own map. Callers
// can look for Dobjects and Traps in the result either way.
ValueMap objectsOf(const ValueMap& room) {
    return room.contains("RoomObjects") ? RoomObjectFiles::Read(Entries::AsText(room, "RoomObjects")) : room;
}

/// Where its chests, breakable objects, traps, runes and buffs stand.
List<Vec3> placesIn(const ValueMap& room) {
    List<Vec3> places;
    const ValueMap objects = objectsOf(room);
    // Chests and breakable objects come in groups, with the places in their Children, while the
    // kinds in the second loop carry their place themselves. The first pair is spelled out so that
    // the type of the whole list can be deduced from it.
    for (const auto& [holder, key] : {std::pair{&room, "Chests"}, {&objects, "Dobjects"}})
        for (const Value& group : Entries::OptionalItems(*holder, key))
            for (const Value& child : Entries::Items(group.map(), "Children")) places.add(positionOf(child));
    for (const auto& [holder, key] : {std::pair{&objects, "Traps"}, {&room, "Mines"}, {&room, "BuffItemCreaters"}})
        for (const Value& entry : Entries::OptionalItems(*holder, key)) places.add(positionOf(entry));
    return places;
}

/// The grid that a dungeon's mode lays over it, and the fixed places of that mode.
struct ModeGround {
    std::string grid = "Fight/Scene_Default";
    List<Vec3> places{};

    // Takes any number of ranges of places, which is why single points are wrapped in an array. It
    // returns a copy, so a chain that begins with a temporary still ends in a value of its own.
    ModeGround with(const auto&... tables) {
        (std::ranges::for_each(tables, [this](Vec3 place) { places.add(place); }), ...);
        return *this;
    }
    ModeGround withLanes(const BattlePlaces::Lanes& lanes) {
        return with(lanes.aramPCPos, lanes.aramEnemyPos, lanes.aramArmyPos[0], lanes.aramArmyPos[1]);
    }
};

// A dungeon that is not listed gets the default grid and no places of its own. The IDs and the
// places must follow the modes: 90021 and 90047 both have lanes, but on different grids and with
// different positions.
ModeGround groundOf(int dungeonID) {
    using namespace BattlePlaces;
    switch (dungeonID) {
    case townID: return {"Fight/Scene_Default_Lobby"};
    case 90013:
    case 90032:
        return ModeGround().with(pvpPCPos, pvpEnemyPos, pvp3PCPos, pvp3EnemyPos,
                                 std::array{pvpPCOtherPos, pvpEnemyOtherPos, pvp4PCPos, pvp4EnemyPos});
    case 90021:
    case 600101: return ModeGround{"Fight/Scene_Default_2"}.withLanes(oldLanes);
    case 90047: return ModeGround{"Fight/Scene_Default_4"}.withLanes(newLanes);
    case 90039: return ModeGround{"Fight/Scene_Default_3"}.with(minePCPos, mineEnemyPos);
    case 100001: return ModeGround().with(newGuideBossPos, std::array{Vec3{1.25f, 0, -4.61f}, Vec3{-6, 0, 0}});
    case 1000001: return ModeGround().with(worldBossPos);
    default: return {};
    }
}

/// The triangles of scenery that are high enough above the ground to hide a hero's head.
class HeadCovers {
public:
    // Copies all corners in world space, so the scenery must be complete and in its place by now.
    // Whatever is moved or added later is not seen.
    explicit HeadCovers(SceneObject& scenery) {
        for (const Ref<MeshRenderer>& renderer : scenery.allBelow<MeshRenderer>()) {
            const Bounds box = *renderer->worldBounds();
            // A sight line climbs from the head to the camera, so it never comes down to a piece
            // that ends below the head. The height is counted from the world's zero, not from the
            // feet: a crate 1.2 high is left out.
            if (box.max.y < headHeight) continue;
            // Half the diagonal is the radius of a sphere round the whole box: a box of 2, 4 and 4
            // has a diagonal of 6 and a radius of 3.
            Piece& piece = pieces.add({renderer->object().path(), box.center(), box.size().length() / 2});
            for (const auto index : renderer->mesh->indices)
                piece.corners.add(renderer->object().localToWorld().point(renderer->mesh->vertices[index].position));
        }
    }
    /// The first piece between the head and a camera at that offset from the feet, or the empty text.
    std::string between(Vec3 feet, Vec3 toCamera) const {
        // The offset counts from the feet, so the head's height comes off it: an offset 10.5 high
        // leaves a climb of 9.1. The sight must have length one for the distance test below.
        const Vec3 head = feet + Vec3::up * headHeight, sight = (feet + toCamera - head).normalized();
        for (const Piece& piece : pieces) {
            // With a sight of length one, the length of the cross product is the distance from the
            // piece's center to the line. A piece farther off than its radius can't be hit, so its
            // triangles are skipped.
            if (cross(piece.center - head, sight).length() > piece.radius) continue;
            for (int i = 0; i < piece.corners.size(); i += 3)
                if (pierces(sight, piece.corners[i] - head, piece.corners[i + 1] - head, piece.corners[i + 2] - head))
                    return concat(piece.name, " from ", testing::PrintToString(feet));
        }
        return "";
    }

private:
    // The corners lie three in a row for each triangle, in the order of the mesh's indices.
    struct Piece {
        std::string name;
        Vec3 center;
        float radius;
        List<Vec3> corners{};
    };
    /// Whether a ray from the origin goes through the triangle.
    static bool pierces(Vec3 ray, Vec3 a, Vec3 b, Vec3 c) {
        // Each product below is positive if the ray runs on the inner side of the plane through
        // the origin and one edge. Multiplying by turn makes this hold for both faces of the
        // triangle: swapping two corners flips both signs. A triangle behind the origin gives
        // negative products, and one that is only touched at its edge gives zero, so neither
        // counts.
        const float turn = dot(a, cross(b, c));
        return dot(ray, cross(a, b)) * turn > 0 && dot(ray, cross(b, c)) * turn > 0 && dot(ray, cross(c, a)) * turn > 0;
    }

    static constexpr float headHeight = 1.4f;
    List<Piece> pieces;
};

class DungeonContent : public BareStage {
protected:
    DungeonContent() {
        // A level can have several rows, and a dungeon that is named more than once is kept once
        // by the set.
        for (const int level : data.mDungeonGroup.GetIDList())
            for (int row = 0; row < data.mDungeonGroup.GetIDCount(level); ++row)
                dungeonIDs.insert(data.mDungeonGroup.GetValue(level, row, "Dungeon", 0));
    }

    /// Puts a room's model and its grid below `room`, with all doors open.
    static Ref<GridSystem> layOut(SceneObject& room, std::string_view modelName, std::string_view gridPath) {
        const Ref<SceneObject> model = instantiate(concat("Scene/", modelName), &room);
        const Ref<GridSystem> grid = instantiate(gridPath, &room)->get<GridSystem>();
        // The cells must exist before any shape is entered in them.
        grid->Init();
        // Only what is below "col" closes edges of the grid. No door is put in here, so the exits
        // stay open.
        for (const Ref<Collider>& collider : model->find("col")->allBelow<Collider>()) {
            const Ref<CollisionShape> shape = collider->object().add<CollisionShape>();
            shape->Init(collider, GameObjectType::SceneObjects);
            shape->InitGrids(*grid);
            shape->SetGridEdgeBlock();
        }
        // Closed edges divide the floor into zones, so this has to wait until every shape has
        // closed its own.
        grid->UpdateZone();
        // The floor gets its layer before the rays are cast that measure the height of the cells.
        grid->ScanPlane.add(model->find("plane"))->setLayerOfTree(layerNumber("SceneTerrain"));
        grid->RayCastAllGridsHeight();
        grid->CaculateNeedCaculateHeight();
        return grid;
    }

    // Goes from each round of the file to its group in the round table, and from there to the
    // enemies. One enemy with ViewMode 1 in a round of this room is enough. A file without rounds
    // has no such view.
    bool hasBossView(const ValueMap& file, const std::string& roomID) const {
        if (!file.contains("Rounds")) return false;
        for (const auto& [round, room] : Entries::Map(file, "Rounds"))
            for (const TableRow& enemy :
                 data.mEnemyTable.GetDataList(data.mRoundTable.GetValue(*parseInteger(round), "Group", std::int64_t{})))
                if (room == Value(roomID) && enemy.Get("ViewMode", 0) == 1) return true;
        return false;
    }

    // Behind is the side that the exit's Forward points away from. For an exit at the origin with
    // Forward 0, 0, 1, the place 0, 0, -3 counts, 0, 0, 3 is on the other side, and 0, 0, -6 is
    // too far off.
    static bool isBehindADoor(const ValueMap& room, Vec3 place) {
        return std::ranges::any_of(Entries::Map(room, "Exits").values(), [place](const Value& exit) {
            const Vec3 way = place - positionOf(exit);
            return way.length() < 5 && dot(way, DungeonEditor::LoadVector3Data("Forward", exit.map())) < 0;
        });
    }
    /// Five units from the way in, which is the first exit, on the side that is nearer to the origin.
    static Vec3 startIn(const ValueMap& room) {
        // The room must have at least one exit.
        const Value& entrance = Entries::Map(room, "Exits").begin()->value;
        const Vec3 door = positionOf(entrance), step = DungeonEditor::LoadVector3Data("Forward", entrance.map()) * 5;
        // Forward may point into the room or out of it, so both sides are tried. A door at 0, 0,
        // -12 with a step of 0, 0, -5 gives lengths of 17 and 7, and the start is 0, 0, -7.
        return (door + step).length() < (door - step).length() ? door + step : door - step;
    }

    /// Nobody can leave the zone's floor, and no step on it is too high.
    static void expectWalkable(const GridSystem& grid, int zone) {
        for (const Grid* cell : grid.GetGrids(zone)) {
            for (const Grid* next : cell->Neighbours) {
                // A missing neighbour means that the zone reaches the edge of the grid. The
                // assertion leaves only this function, so the test goes on with its other checks.
                ASSERT_TRUE(next) << "The floor is open to the grid's border.";
                // Neighbours in another zone are not compared, since a blocked edge lies between.
                if (next->zone == zone) ASSERT_LT(std::abs(next->GridHeight() - cell->GridHeight()), 0.4f);
            }
        }
    }

    /// The grid takes some gaps for free in which a hero gets stuck.
    static void expectNoGapToSqueezeInto(GridSystem& grid, int zone) {
        for (const Grid* cell : grid.GetGrids(zone)) {
            for (const Ref<GridEdge>& edge : cell->blockedEdge) {
                // Only edges that the grid still holds to be free are of interest, as nobody is
                // led through the others.
                if (edge->blockedType() != BlockedType::NoBlocked) continue;
                List<CollisionNormal> contacts;
                grid.GetCollisionNormals(edge->PathfindPos(), heroRadius, contacts);
                // Compares the directions in which a hero standing on the edge is pushed. Above
                // -0.5 they are less than 120 degrees apart, as in a corner, where he can back
                // out. Two walls facing each other give about -1 and hold him. Without contacts
                // the loop doesn't run, so front() is not asked of an empty list.
                for (const CollisionNormal& contact : contacts)
                    EXPECT_GT(dot(contact.normalizdNormal, contacts.front().normalizdNormal), -0.5f)
                        << testing::PrintToString(edge->PathfindPos());
            }
        }
    }
    /// The arrow points straight to the exit. Only what is slimmer than the hero may stand there: he slides past it.
    static void expectAClearWay(SceneObject& room, Vec3 start, Vec3 exit) {
        // A circle with a radius of 0.4 is let through, one of 0.5 is not. Shapes of other types
        // are not looked at.
        for (const Ref<CollisionShape>& shape : room.allBelow<CollisionShape>())
            if (shape->shapeType == ShapeTypes::Circle && shape->Radius > heroRadius)
                EXPECT_FALSE(shape->intersection(start, exit))
                    << shape->object().name << " on the way to " << testing::PrintToString(exit);
    }

    /// Loads what hasn't been loaded for an earlier list.
    void expectAllToExist(const PreloadSet& paths) {
        for (const std::string& path : paths.ToList()) {
            // A room needs no baked light, and these two are signals in a take, not effects.
            if (containsText(path, "_Light") || path == "SFX/BSC/ThunderCall" || path == "SFX/BSC/QTE") continue;
            // Add() tells whether the path is new. A missing asset is entered too, so it is
            // reported once and not again for each dungeon.
            if (found.Add(path)) EXPECT_TRUE(Resources::load<Object>(path)) << path;
        }
    }
    // The removal works on the list that ToList() hands out and serves only to count. The set
    // itself stays as it is.
    int foundBelow(std::string_view folder) const {
        return found.ToList().removeIf([folder](const std::string& path) { return path.starts_with(folder); });
    }

    static constexpr float heroRadius = 0.4f;

    // The town is put in by hand, the constructor adds the rest.
    std::set<int> dungeonIDs{townID};
    PreloadSet found;
};

} // namespace

TEST_F(DungeonContent, EveryRoundOfTheTableIsFoughtInADungeonWhoseLastRoomEndsIt) {
    std::set<std::int64_t> rounds; // A level with several maps has the same in each.
    for (const int id : dungeonIDs) {
        SCOPED_TRACE(id);
        const Ref<Dungeon> dungeon = SceneObject::create("Dungeon")->add<Dungeon>();
        dungeon->Init(dungeonFile(id), false);
        ASSERT_FALSE(dungeon->HasFailed());
        EXPECT_EQ(dungeon->totalRoomCount(), dungeon->RoomsData.size());
        // back() needs at least one round, so a dungeon without any is passed over.
        if (!dungeon->rounds.empty()) EXPECT_EQ(dungeon->roundsRoomId.back(), dungeon->EndRoomID);
        rounds.insert(dungeon->rounds.begin(), dungeon->rounds.end());
    }
    // Fails in both directions: for a round of the table that no dungeon has, and for one in a
    // file that the table doesn't know.
    EXPECT_THAT(rounds, testing::UnorderedElementsAreArray(data.mRoundTable.GetIDList()));
}

TEST_F(DungeonContent, AllThatARoomNamesExists) {
    // An empty name and NoModel are allowed and mean that there is nothing to load.
    const auto expectAsset = [](std::string_view folder, const ValueMap& entry, std::string_view key) {
        const std::string name = Entries::OptionalAsText(entry, key);
        if (!name.empty() && name != Entries::NoModel)
            EXPECT_TRUE(Resources::load<Object>(concat(folder, name))) << name;
    };
    for (const int id : dungeonIDs) {
        SCOPED_TRACE(id);
        const ValueMap file = dungeonFile(id);
        for (const Value& room : Entries::Map(file, "Rooms").values()) {
            expectAsset(DungeonEditor::RoomModelPath, room.map(), "ModelName");
            for (const char* key : {"Skybox", "RainSetting"})
                expectAsset(DungeonEditor::MaterialsPath, room.map(), key);
            const ValueMap objects = objectsOf(room.map());
            for (const Value& group : Entries::OptionalItems(objects, "Dobjects")) {
                expectAsset(DungeonEditor::DobjectPath, group.map(), "ModelName");
                EXPECT_TRUE(data.mDObjectSoundTable.HasKey(Entries::AsText(group.map(), "ModelName")));
            }
            for (const Value& trap : Entries::OptionalItems(objects, "Traps")) {
                expectAsset(DungeonEditor::TrapPath, trap.map(), "ModelName");
                // Zero is also the fallback, so a missing row fails just like a missing pose.
                EXPECT_NE(data.mObjectTable.GetValue(Entries::Integer(trap.map(), "MonsterID"), "PoseID", 0), 0);
            }
            for (const Value& mine : Entries::OptionalItems(room.map(), "Mines"))
                expectAsset(DungeonEditor::MinePath, mine.map(), "ModelName");
            for (const Value& exit : Entries::Map(room.map(), "Exits").values()) {
                for (const char* key : {"ModelName", "DoorName"})
                    expectAsset(DungeonEditor::RoomModelPath, exit.map(), key);
                // Only an exit with a door needs a sound, yet the sound is looked up by the exit's
                // ModelName and not by its DoorName.
                if (!exit.map().contains("DoorName")) continue;
                const std::string sound =
                    data.mDoorSoundTable.GetValue(Entries::AsText(exit.map(), "ModelName"), "Sound", "");
                EXPECT_TRUE(Resources::load<Object>(concat(DungeonEditor::SoundPath, sound)));
            }
        }
    }
}

// In a battle a missing effect or sound only stays away, without a word in the log.
TEST_F(DungeonContent, AllThatItsMonstersAndObjectsShowAndPlayExists) {
    for (const int id : dungeonIDs) {
        SCOPED_TRACE(id);
        const Ref<Dungeon> dungeon = SceneObject::create("Dungeon")->add<Dungeon>();
        dungeon->Init(dungeonFile(id), false);
        PreloadSet paths;
        // Both lists go into one set, because here it doesn't matter which of them a path belongs
        // to.
        DungeonEditor::MakeDungeonPreloadList(dungeon->DungeonData, paths, paths, false, "");
        dungeon->PreloadRounds(paths, paths);
        expectAllToExist(paths);
    }
    // Had the lists stayed empty, every check above would have passed. These lower bounds show
    // that they were filled.
    EXPECT_GT(foundBelow("Model/Gloam_"), 3);
    for (const std::string_view folder : {"Model/animation/", "SFX/BSC/", "Sound/SE/"})
        EXPECT_GT(foundBelow(folder), 5) << folder;

    // What chance, the level or the server may put into any of them.
    PreloadSet paths;
    // Takes every group of the table, whether or not a round leads to it.
    for (const std::int64_t group : data.mEnemyTable.GetIDList())
        for (const TableRow& enemy : data.mEnemyTable.GetDataList(group))
            DungeonEditor::PreloadMonster(enemy.Get("MonsterID", 0), enemy.Get("SkillGroup", 0), paths, paths);
    for (const int goblin : {101312, 101314}) DungeonEditor::PreloadMonster(goblin, 0, paths, paths);
    for (const int skill : data.mSkillTable.GetIDList()) CharMaker::PreloadSkill(skill, {}, paths, paths);
    for (const int id : data.mObjectTable.m_mapEntry.Keys()) {
        // Works on a copy, so clearing the name leaves the table as it was.
        Game::MonsterInfo object(*data.mObjectTable.m_mapEntry.TryGetValue(id));
        object.m_ModelName.clear(); // The room's file chooses it.
        DungeonEditor::PreloadMonster(object, paths, paths);
    }
    expectAllToExist(paths);
}

TEST_F(DungeonContent, EveryFloorIsFencedAndAllOnItCanBeWalkedTo) {
    std::set<std::string> checked;
    for (const int id : dungeonIDs) {
        const ValueMap file = dungeonFile(id);
        const ModeGround mode = groundOf(id);
        for (const Value& entry : Entries::Map(file, "Rooms").values()) {
            const std::string model = Entries::AsText(entry.map(), "ModelName");
            List<Vec3> places = placesIn(entry.map());
            places.append(mode.places);
            // Rooms that share the model, the grid and the number of places are checked once, with
            // the first of them.
            if (!checked.insert(concat(model, mode.grid, places.size())).second) continue;
            SCOPED_TRACE(concat(id, ": ", model));

            const Ref<SceneObject> room = SceneObject::create("Room");
            const Ref<GridSystem> grid = layOut(*room, model, mode.grid);
            const int zone = grid->GetGrid(startIn(entry.map()))->zone;
            ASSERT_NE(zone, 0);
            expectWalkable(*grid, zone);
            if (id != townID) expectNoGapToSqueezeInto(*grid, zone);
            for (const Vec3 place : places) {
                // Asked with a zone, the grid gives a cell only on the floor that is joined to the
                // way in. This shows that the place can be reached without searching for a path.
                EXPECT_TRUE(grid->GetGrid(place, zone)) << testing::PrintToString(place);
                EXPECT_NEAR(grid->CaculateHeight(place), place.y, 0.15f) << testing::PrintToString(place);
            }
            for (const Value& exit : Entries::Map(entry.map(), "Exits").values()) {
                EXPECT_TRUE(grid->GetGrid(positionOf(exit), zone)) << toJson(exit);
                expectAClearWay(*room, startIn(entry.map()), positionOf(exit));
            }
            // Otherwise its colliders would still stand there when the next room is measured.
            room->destroyNow();
        }
    }
}

TEST_F(DungeonContent, OnlyWhatFadesEverStandsBetweenTheCameraAndTheHerosHead) {
    std::set<std::string> checked;
    for (const int id : dungeonIDs) {
        const ValueMap file = dungeonFile(id);
        for (const Value& entry : Entries::Map(file, "Rooms").values()) {
            const std::string model = Entries::AsText(entry.map(), "ModelName");
            const bool hasBoss = hasBossView(file, Entries::AsText(entry.map(), "RoomID"));
            // A model is looked at once with a boss and once without, because only the boss's
            // camera needs a free view from all sides.
            if (id == townID || !checked.insert(concat(model, hasBoss)).second) continue;

            const Ref<SceneObject> room = SceneObject::create("Room");
            const Ref<GridSystem> grid = layOut(*room, model, groundOf(id).grid);
            // layOut() adds the model before the grid, so the model is the first child. Only what
            // is below its "other" is tested as cover.
            const Ref<SceneObject> standing = room->children().front()->find("other");
            // The exits' models are cover as well and must be in place before HeadCovers copies
            // the triangles. The doors themselves are left out.
            for (const Value& exit : Entries::Map(entry.map(), "Exits").values())
                if (exit.map().contains("DoorName"))
                    Entries::PlaceInWorld(
                        *instantiate(concat("Scene/", Entries::AsText(exit.map(), "ModelName")), standing), exit.map());
            const HeadCovers covers(*standing);
            for (const Grid* cell : grid->GetGrids(grid->GetGrid(startIn(entry.map()))->zone)) {
                // Leaves out the cells at the rim of the floor. It counts on every neighbour being
                // there, which the test of the fences asserts.
                if (std::ranges::any_of(cell->Neighbours,
                                        [cell](const Grid* next) { return next->zone != cell->zone; }))
                    continue;
                const Vec3 feet{cell->Center().x, cell->GridHeight(), cell->Center().z};
                if (isBehindADoor(entry.map(), feet)) continue;
                ASSERT_EQ(covers.between(feet, {-8.5f, 10.5f, -8.5f}), "") << model;
                // Runs only for a boss, and looks from eight sides, 15 away and 5 up.
                for (float yaw = 0; hasBoss && yaw < 360; yaw += 45)
                    ASSERT_EQ(covers.between(feet, Quat::aroundAxis(Vec3::up, yaw) * Vec3{0, 5, 15}), "")
                        << model << " has a boss, whose camera goes all round: give it a layout for_bosses.";
            }
            room->destroyNow();
        }
    }
}

// Leaves a picture of each theme and mood, as the battle's camera sees it. The monsters are dark and violet.
TEST_F(DungeonContent, FloorsAreLightAndNotViolet) {
    const struct {
        // The room is counted from 0 here but from 1 in the picture's name: 100102 with room 0
        // becomes Dungeon-100102-1.
        int dungeon, room;
        Vec3 heroPlace;
    } views[] = {{100102, 0, {6, 0, 3}}, {100102, 1, {-2, 0, -7}}, {100103, 0, {3, 0, 7}}, {100103, 1, {3, 0, 2}},
                 {100106, 1, {3, 0, 0}}, {100105, 2, {5, 0, 6}},   {100201, 1, {9, 0, 4}}, {100208, 2, {-6, 0, -6}},
                 {200201, 1, {5, 0, 4}}, {100001, 1, {0, 0, 11}},  {110101, 0, {0, 0, 2}}, {90047, 0, {-6, 0, -8}},
                 {90021, 0, {0, 0, -50}}};
    spawn("Sun turn=50,-30,0\n  + Light color=#fff0d8 intensity=0.8");
    // Both figures hang below the hero, so they move along when he is set down in the next view.
    instantiate("Model/Dawn_Hero_Aldric", hero);
    instantiate("Model/Gloam_Husk", hero)->setLocalPosition({2.5f, 0, -1});
    for (const auto& [id, roomNumber, heroPlace] : views) {
        const ValueMap file = dungeonFile(id);
        const ValueMap entry = Entries::Map(file, "Rooms").values()[roomNumber].map();
        DungeonEditor::LoadRenderSetting(Entries::Map(file, "RenderSetting"));
        const Ref<SceneObject> room = instantiate(concat("Scene/", Entries::AsText(entry, "ModelName")));
        // The doors hang below the room and are destroyed with it.
        for (const Value& exit : Entries::Map(entry, "Exits").values())
            if (exit.map().contains("DoorName"))
                for (const char* key : {"ModelName", "DoorName"})
                    Entries::PlaceInWorld(*instantiate(concat("Scene/", Entries::AsText(exit.map(), key)), room),
                                          exit.map());
        hero->setPosition(heroPlace);
        eye().setPosition(heroPlace + Vec3{-8.5f, 11, -8.5f});
        runFor(0.6f);

        const Image image = screenshot(concat("Dungeon-", id, "-", roomNumber + 1));
        // A single pixel stands for the floor, in an image of 1280 by 720 the one at 576, 417.
        // Bare floor must lie there, so another heroPlace changes what is measured. Multiplying
        // comes first because 45 / 100 would be 0 in whole numbers.
        const Color floor = image.at(image.width * 45 / 100, image.height * 58 / 100);
        EXPECT_GT(floor.g, 0.35f) << id;
        // Violet has far more blue than green. With a blue of 0.6 the green must be above 0.51.
        EXPECT_GT(floor.g, 0.85f * floor.b) << id;
        room->destroyNow();
    }
}
