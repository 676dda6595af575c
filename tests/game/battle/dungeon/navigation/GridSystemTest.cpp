#include "game/battle/dungeon/navigation/GridDataCollector.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"
#include "tests/support/BareRoom.h"
#include "tests/support/EngineTest.h"

namespace {

class GridSystemTest : public EngineTest {
protected:
    /// The zones part the cells as a plain flood fill does, and their lists agree with the cells.
    static void expectTrueZones(const BareRoom& room) {
        const List<int> firsts = room.floodFill();
        Dictionary<int, int> firstOfZone;
        for (const Grid* cell : room.grid->m_Grids) {
            const int first = firsts[cell->Index()];
            ASSERT_EQ(cell->zone, first < 0 ? 0 : room.grid->m_Grids[first]->zone) << "cell " << cell->Index();
            if (!firstOfZone.find(cell->zone)) firstOfZone[cell->zone] = first;
            ASSERT_EQ(firstOfZone[cell->zone], first) << "cell " << cell->Index();
        }
        int listed = 0;
        for (int zone = 0; zone < room.grid->m_ZoneGrids.size(); ++zone)
            for (const Grid* cell : room.grid->GetGrids(zone)) listed += cell->zone == zone ? 1 : 1000;
        ASSERT_EQ(listed, firsts.size());
    }

    static Ref<DungeonRoomExit> exitAt(Vec3 position, float radius) {
        const auto exit = SceneObject::create("Exit")->add<DungeonRoomExit>();
        exit->object().setPosition(position);
        exit->Position2D = {position.x, position.z};
        exit->SqrExitRadus = radius * radius;
        return exit;
    }
};

TEST_F(GridSystemTest, SpansTheMarkersOfItsTemplate) {
    const auto grid = spawn("Ground\n  + GridSystem\n  Left at=-5,0,0\n  Right at=5.5,0,0\n  Top at=0,0,3\n"
                            "  Botton at=0,0,-3")
                          ->get<GridSystem>();
    grid->Init();
    EXPECT_EQ(grid->XGridSize, 11);
    EXPECT_EQ(grid->YGridSize, 6);
    EXPECT_EQ(grid->GetGrid({5.7f, 0, 0}), nullptr);
    EXPECT_EQ(grid->GetGrid({-3.2f, 9, -1.9f})->Center(), (Vec3{-3.5f, 0, -1.5f}));
    EXPECT_THAT(grid->m_Grids[11]->NeighboursIndex, ElementsAre(22, 0, -1, 12));
    EXPECT_THAT(grid->m_Grids[10]->NeighboursIndex, ElementsAre(21, -1, 9, -1));
}

TEST_F(GridSystemTest, CellsOfAnySizeShareTheirCornersAndEdges) {
    for (const float size : {1.f, 0.7f, 7.3f}) {
        const BareRoom room(39.5f * size, 2.5f * size, size);
        EXPECT_EQ(room.grid->gridDataCollector->vertices.size(), 41 * 4) << size;
        EXPECT_EQ(room.cell(0, 0)->blockedVertices[0], room.cell(1, 1)->blockedVertices[2]);
        EXPECT_EQ(room.cell(38, 0)->blockedEdge[3], room.cell(39, 0)->blockedEdge[1]);
    }
}

TEST_F(GridSystemTest, MeasuresTheHighestFloorAndBlendsOnlyOnSlopes) {
    const BareRoom room(12, 4, 2);
    room.grid->ScanPlane.add(spawn(R"(Plane layer=SceneTerrain
  Low at=4,-0.5,2 tag=LerpHeight layer=SceneTerrain
    + BoxCollider size=3.8,1,3.8
  High at=6,0.5,2 layer=SceneTerrain
    + BoxCollider size=3.8,1,3.8
  Table at=11,2,2 layer=Default
    + BoxCollider size=2,1,4)"));
    room.grid->RayCastAllGridsHeight();
    room.grid->CaculateNeedCaculateHeight();
    const std::pair<float, float> heights[] = {{1, 0},    {2.5f, 0}, {3.5f, 0.25f}, {4.5f, 0.75f},
                                               {6.1f, 1}, {11, 0},   {13, 7}};
    for (const auto& [x, height] : heights) EXPECT_NEAR(room.grid->CaculateHeight({x, 7, 1.5f}), height, 0.01) << x;
}

TEST_F(GridSystemTest, AnEdgeIsBlockedWhenNoWalkerFitsThrough) {
    // The edge runs from x = 4 to x = 2, at z = 2. Boxes reach along it from its two ends.
    const struct {
        float fromLeft, fromRight;
        BlockedType blocked;
        float crossingX;
    } cases[] = {{0.8f, 0, BlockedType::NoBlocked, 3.3f},
                 {1.7f, 0, BlockedType::NotIncludeDObject, 3},
                 {0.8f, 0.55f, BlockedType::NoBlocked, 3.4f},
                 {0.8f, 0.8f, BlockedType::IncludeDObject, 3.4f}};
    for (const auto& each : cases) {
        BareRoom room(8, 4, 2);
        room.box({2, 0, 2}, 2 * each.fromLeft, 1);
        if (each.fromRight > 0) room.box({4, 0, 2}, 2 * each.fromRight, 1, 0, GameObjectType::DObject);
        const GridEdge& edge = *room.cell(1, 0)->blockedEdge[0];
        EXPECT_EQ(edge.blockedType(), each.blocked) << each.fromLeft << " " << each.fromRight;
        EXPECT_THAT(edge.PathfindPos(), IsNear(Vec3{each.crossingX, 0, 2}));
        EXPECT_EQ(room.cell(1, 0)->CanPass(room.cell(1, 1)), each.blocked == BlockedType::NoBlocked);
    }
}

TEST_F(GridSystemTest, AWalkerAimsAtWhatIsFreeInACell) {
    BareRoom room(6, 6, 2);
    Grid& cell = *room.cell(1, 1);
    EXPECT_EQ(cell.PathFindPos(), (Vec3{3, 0, 3}));

    room.box({3, 0, 4}, 2, 0.2f);
    EXPECT_EQ(cell.PathFindPos(), (Vec3{2, 0, 2}));
    EXPECT_EQ(cell.FindPathFindPos({9, 0, 0}), (Vec3{4, 0, 2}));

    room.pillar({2, 0, 2}, 0.1f);
    room.pillar({4, 0, 2}, 0.1f);
    EXPECT_EQ(cell.FindPathFindPos({3, 0, 9}).z, 2) << "With all corners gone: the edge farthest from the blocked one.";

    EXPECT_EQ(cell.FindPathFindPos({9, 0, 3}).x, 4) << "An edge on the side of the way is better.";

    room.pillar({3, 0, 3}, 2);
    EXPECT_TRUE(room.grid->IsObstacle({3, 0, 3}));
    EXPECT_EQ(cell.PathFindPos(), (Vec3{3, 0, 3}));
}

TEST_F(GridSystemTest, ZonesAgreeWithAFloodFillWhileObstaclesGo) {
    for (int seed = 0; seed < 12; ++seed) {
        SCOPED_TRACE(seed);
        Random random(seed);
        BareRoom room(20, 20);
        const auto obstacles = room.scatter(18, random);
        room.grid->UpdateZone();
        const auto& largest = *std::max_element(room.grid->m_ZoneGrids.begin() + 1, room.grid->m_ZoneGrids.end(),
                                                [](const auto& a, const auto& b) { return a.size() < b.size(); });
        if (seed % 2) room.enter(largest.front()->Center(), largest.back()->Center());

        for (const Ref<CollisionShape>& obstacle : obstacles) {
            ASSERT_NO_FATAL_FAILURE(expectTrueZones(room));
            const int way = random.range(0, 3);
            if (way == 0) obstacle->object().destroyNow();
            if (way == 1) room.grid->DynamicScanListRemove(*obstacle);
            if (way != 2) continue;
            obstacle->gameObjectType = GameObjectType::NoCollision;
            room.grid->DynamicScanListUpdate(*obstacle);
        }
        expectTrueZones(room);
        for (const Grid* cell : room.grid->m_Grids)
            ASSERT_TRUE(cell->AllEdgeClear() && !cell->ContainsCollisionShape());
    }
}

TEST_F(GridSystemTest, RemovingAThinWallJoinsTheSmallerZoneToTheLarger) {
    BareRoom room(12, 4);
    const auto wall = room.box({4.15f, 0, 2}, 0.1f, 4);
    room.enter({9, 0, 2}, {11, 0, 0});
    ASSERT_EQ(room.grid->zoneCount, 2);
    ASSERT_EQ(room.grid->CurrentZoneIndex(), 2);

    room.grid->DynamicScanListRemove(*wall);
    EXPECT_EQ(room.grid->GetGrids(2).size(), 48);
    EXPECT_THAT(room.grid->GetGrids(1), IsEmpty());
}

TEST_F(GridSystemTest, TheCurrentZoneEndsAtDoorsButTakesInPortals) {
    BareRoom room(12, 3);
    GridSystem& grid = *room.grid;
    const auto door = exitAt({8.5f, 0, 1.5f}, 1), portal = exitAt({1.5f, 0, 1.5f}, 1);
    door->Shape = room.box({8.5f, 0, 1.5f}, 1, 3, 0, GameObjectType::OpenedDoor);
    portal->Shape = room.pillar({1.5f, 0, 1.5f}, 0.2f, GameObjectType::OpenedDoor);
    portal->containsPortal = true;
    List<Grid*> doorCells = door->Shape->GridsInShape();
    doorCells.append(portal->Shape->GridsInShape());
    grid.UpdateZoneBaseOnDoor(doorCells);

    grid.UpdateCurrentZone(doorCells, {door, portal}, {8.5f, 0, 1}, true);
    grid.UpdateCurrentZone(doorCells, {door, portal}, {-1, 0, 1}, true);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Update current zone error!")));
    EXPECT_EQ(grid.CurrentZoneIndex(), 0);

    grid.UpdateCurrentZone(doorCells, {door, portal}, {4, 0, 1}, true);
    for (const Grid* cell : grid.m_Grids) EXPECT_EQ(cell->IsCurrentZone, cell->Center().x < 8) << cell->Index();
    EXPECT_EQ(grid.GetGrids_CurrentZone().back(), room.cell(1, 1));
    EXPECT_FALSE(room.cell(4, 0)->hasAreaSearch);
    EXPECT_EQ(grid.AreaGridsOf(*room.cell(3, 0)).size(), 23) << "All but the portal's cell.";

    List<Grid*> awayFromExits;
    grid.GetGrids_NoGC(grid.Boundary, {exitAt({1.5f, 5, 1.5f}, 1.1f)}, awayFromExits);
    EXPECT_EQ(awayFromExits.size(), 24 - 5);
}

TEST_F(GridSystemTest, AreasAreCutToTheGridAndFiltered) {
    BareRoom room(10, 10);
    GridSystem& grid = *room.grid;
    room.enter({5, 0, 5}, {9, 0, 9});
    const Bounds square = Bounds::around({4.5f, 0, 4.5f}, {4, 0, 4}),
                 inner = Bounds::around({4.5f, 0, 4.5f}, {2, 0, 2});
    EXPECT_EQ(grid.GetGrids(square.center(), 2).size(), 25);
    EXPECT_EQ(grid.GetCircleIncludePositionsInCurrentZone(square).size(), 21);
    EXPECT_EQ(grid.GetCubeIncludePositionsInCurrentZone(square, inner, 1).size(), 16);
    EXPECT_EQ(grid.GetCubeIncludePositionsInCurrentSaveZone(square, inner).size(), 16);
    EXPECT_THAT(grid.GetCubeIncludePositionsInCurrentZone(square, 2), IsEmpty());

    EXPECT_EQ(grid.GetCubeIncludeIndexs_(Bounds::around({-5, 0, -5}, {99, 0, 99})).size(), 100);
    EXPECT_THAT(grid.GetCubeIncludeIndexs_({{-3, 0, 0}, {1.5f, 0, 0.5f}}), ElementsAre(0, 1));
    EXPECT_THAT(grid.GetCubeIncludeIndexs_({{-3, 0, 2}, {-1, 0, 4}}), IsEmpty());
    EXPECT_THAT(grid.GetCubeIncludeIndexs_(Bounds{}), ElementsAre(0));
    EXPECT_TRUE(grid.BoundCheck(square));
    EXPECT_FALSE(grid.BoundCheck({{8, 0, 8}, {9.5f, 0, 9.5f}})) << "It reaches the door.";

    const List<Vec3> points{{1, 0, 0}, {-1, 0, 0}, {2, 0, 0}, {1, 0, 0}};
    EXPECT_THAT(grid.GetGrids(points), ElementsAre(room.cell(1, 0), room.cell(2, 0)));
}

TEST_F(GridSystemTest, SearchesFindTheNearestCells) {
    BareRoom room(12, 5);
    GridSystem& grid = *room.grid;
    room.box({6.5f, 0, 2.5f}, 0.8f, 5);
    room.enter({1, 0, 1}, {0, 0, 4});
    EXPECT_EQ(grid.FindNearGrid(room.cell(2, 2), 2), room.cell(7, 2));
    EXPECT_EQ(grid.FindNearGridInCurrentZone(room.cell(9, 2), 1), room.cell(5, 2));
    EXPECT_EQ(grid.FindNearGridInCurrentZone(room.cell(2, 2), 2), nullptr);

    List<Grid*> found;
    grid.GetGrids(room.cell(5, 2), 1, found, 3);
    EXPECT_THAT(found, ElementsAre(room.cell(5, 2), room.cell(4, 2), room.cell(5, 1)));
    grid.GetGrids(room.cell(5, 0), 1.5f, found);
    EXPECT_THAT(found, ElementsAre(room.cell(5, 0), room.cell(4, 0), room.cell(5, 1), room.cell(4, 1)));

    EXPECT_EQ(grid.GetClosestGridInZone({1, 0, 2}, 2), room.cell(7, 2)) << "Of two equally near, the later.";
    EXPECT_EQ(grid.GetClosestGridInZone({0.5f, 0, 0.5f}, 1, {}, 2), room.cell(0, 2));
    EXPECT_EQ(grid.GetClosestGridInZone({}, 9), nullptr);
    room.pillar({5.5f, 0, 2.5f}, 0.1f, GameObjectType::DObject);
    EXPECT_EQ(grid.GetClosestGridInCurrentZone_({9, 0, 2.4f}), room.cell(5, 1));
}

TEST_F(GridSystemTest, ALaneIsBlockedExactlyWhenAShapeReachesIntoIt) {
    Random random(5);
    BareRoom room(30, 30);
    const auto obstacles = room.scatter(8, random);
    const auto inside = [&] { return room.anyPoint(random) * 0.9f + Vec3{1.5f, 0, 1.5f}; };
    for (int round = 0; round < 1500; ++round) {
        const Vec3 from = inside(), to = round % 10 ? inside() : Vec3{from.x, 0, inside().z};
        const Rectangle lane((from + to) / 2, 1, distance(from, to), Quat::lookingAlong(to - from).euler().y);
        const bool isBlocked =
            std::ranges::any_of(obstacles, [&](const auto& each) { return each->intersection(lane); });
        ASSERT_EQ(room.grid->HaveObstacle(from, to), isBlocked) << round;
    }
}

TEST_F(GridSystemTest, ALaneMayIgnoreWhatCanBeBroken) {
    BareRoom room(8, 3);
    room.pillar({4, 0, 1.5f}, 0.4f, GameObjectType::DObject);
    EXPECT_TRUE(room.grid->HaveObstacle(room.cell(7, 1), room.cell(0, 1)));
    EXPECT_FALSE(room.grid->HaveObstacle(room.cell(7, 1), room.cell(0, 1), true));
    EXPECT_TRUE(room.grid->HaveObstacle(room.cell(7, 1), nullptr));
    EXPECT_FALSE(room.grid->HaveObstacle(Vec3{-1, 0, 1.5f}, Vec3{7, 0, 1.5f}));
    EXPECT_THAT(logged, testing::Contains(HasSubstr("not Contain position.")));
}

TEST_F(GridSystemTest, AStoredGridIsRestoredAndADamagedOneBuiltAnew) {
    using Damage = void (*)(GridDataCollector&);
    const Damage damages[] = {nullptr,
                              [](GridDataCollector& data) { data.gridNonSerialized.removeLast(); },
                              [](GridDataCollector& data) { data.gridEdgeVertexList[1][3] = 999; },
                              [](GridDataCollector& data) { data.gridVertexNonSerialized[2].removeLast(); },
                              [](GridDataCollector& data) { data.gridNonSerialized[4][0][1] = -1; },
                              [](GridDataCollector& data) { data.gridNonSerialized[4][1][1] = 0; },
                              [](GridDataCollector& data) { data.vertexPositions[5].x += 1; }};
    BareRoom room(6, 4);
    const Ref<GridSystem> stored = room.grid;
    stored->SaveGridData();
    const GridDataCollector& original = *stored->gridDataCollector;

    for (const Damage damage : damages) {
        room.grid = instantiate(&stored->object())->get<GridSystem>();
        GridDataCollector& copy = *room.grid->gridDataCollector;
        if (damage) damage(copy);
        room.grid->Init();
        EXPECT_EQ(takeErrors().size(), damage ? 1 : 0);
        EXPECT_EQ(copy.DataSaved, !damage);

        room.grid->SaveGridData();
        EXPECT_EQ(copy.gridNonSerialized, original.gridNonSerialized);
        EXPECT_EQ(copy.gridVertexNonSerialized, original.gridVertexNonSerialized);
        EXPECT_EQ(copy.gridEdgesNonSerialized, original.gridEdgesNonSerialized);
        room.box({3, 0, 2}, 0.4f, 4);
        room.grid->UpdateZone();
        EXPECT_EQ(room.grid->zoneCount, 2);
    }
}

} // namespace
