#include "game/battle/ai/path/Pathfind.h"

#include "tests/support/BareRoom.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

class PathfindTest : public EngineTest {
protected:
    void find(Vec3 from, Vec3 to, bool smooth = true) {
        shortPath.clear();
        Pathfind::AStarPathFind(from, to, room.grid, longPath, shortPath, true, smooth);
    }
    /// No stretch of the short path meets the obstacle.
    void expectAround(const CollisionShape& obstacle, Vec3 from) {
        for (const Vec3 next : shortPath) EXPECT_FALSE(obstacle.intersection(std::exchange(from, next), next));
    }

    BareRoom room{20, 20};
    List<Vec3> longPath, shortPath;
};

TEST_F(PathfindTest, FindsAWayExactlyWhenAFloodFillDoes) {
    Pathfind::Heap heap;
    int reachable = 0, cutOff = 0;
    for (int seed = 0; seed < 15; ++seed) {
        Random random(seed);
        room = BareRoom(20, 20);
        room.scatter(14, random);
        const List<int> firsts = room.floodFill();
        for (int round = 0; round < 40; ++round) {
            Grid &start = *room.grid->GetGrid(room.anyPoint(random)), &end = *room.grid->GetGrid(room.anyPoint(random));
            if (!start.IsEmpty()) continue;
            const Grid* cell = Pathfind::AStarPathfind_(heap, *room.grid, start, end);
            ASSERT_EQ(cell == &end, firsts[start.Index()] == firsts[end.Index()]) << seed << " " << round;
            ++(cell == &end ? reachable : cutOff);
            for (; cell->m_pParent; cell = cell->m_pParent)
                ASSERT_TRUE(cell->IsEmpty() && cell->m_pParent->CanPass(cell));
            ASSERT_EQ(cell, &start);
        }
    }
    EXPECT_GT(std::min(reachable, cutOff), 100);
}

TEST_F(PathfindTest, SmoothedRoutesNeverCrossABlockedCell) {
    for (int seed = 0; seed < 130; ++seed) {
        Random random(seed);
        room = BareRoom(20, 20);
        room.scatter(9, random, 0.5f);
        room.grid->UpdateZone();
        for (int round = 0; round < 20; ++round) {
            SCOPED_TRACE(concat(seed, " ", round));
            const Vec3 from = room.anyPoint(random), to = room.anyPoint(random);
            const Grid *start = room.grid->GetGrid(from), *end = room.grid->GetGrid(to);
            if (start->zone != end->zone || !start->AllEdgeClear() || !end->AllEdgeClear()) continue;
            find(from, to);
            EXPECT_EQ(shortPath.back(), to);
            Vec3 position = start->Center();
            for (const Vec3 next : shortPath)
                while ((position = moveToward(position, next, 0.3f)) != next)
                    if (const Grid* cell = room.grid->GetGrid(position)) ASSERT_TRUE(cell->IsEmpty());
        }
    }
}

TEST_F(PathfindTest, AnOpenRoomIsCrossedInOneStretchOfTheFewestCells) {
    room.enter({1, 0, 1}, {19, 0, 0});
    const Vec3 target{12.2f, 0, 7.7f};
    find({1.5f, 0, 1.5f}, target);
    EXPECT_THAT(shortPath, ElementsAre(target));
    EXPECT_EQ(room.grid->GetGrid(target)->gValue, 11 + 6);
    EXPECT_EQ(longPath.size(), 18);
    EXPECT_EQ(longPath.back(), (Vec3{1.5f, 0, 1.5f}));

    find({12.9f, 0, 7.1f}, target);
    EXPECT_THAT(shortPath, ElementsAre(target));
    EXPECT_EQ(longPath.size(), 18) << "Within one cell nothing is searched.";
}

TEST_F(PathfindTest, AWalkerAsksForOneStretchAfterAnother) {
    const auto wall = room.box({10, 0, 7}, 1, 14);
    room.enter({1, 0, 1}, {0, 0, 19});
    const Vec3 start{3.5f, 0, 3.5f}, target{17, 0, 3};
    find(start, target);
    expectAround(*wall, start);
    EXPECT_LT(shortPath.size(), 6);
    EXPECT_EQ(allocationsDuring([&] { find(start, target); }), 0);

    for (const bool fromOwnPlace : {true, false}) {
        find(start, target, false);
        ASSERT_THAT(shortPath, IsEmpty());
        Vec3 position = start;
        for (int stIdx = longPath.size() - 1; stIdx >= 0; shortPath.clear()) {
            ASSERT_TRUE(fromOwnPlace ? Pathfind::GetNextShortPath(*room.grid, longPath, shortPath, stIdx, position)
                                     : Pathfind::GetNextShortPath(*room.grid, longPath, shortPath, stIdx, true));
            expectAround(*wall, position);
            if (!shortPath.empty()) position = shortPath.back();
        }
        EXPECT_EQ(position, target);
    }
}

TEST_F(PathfindTest, StartsAndEndsInTheOpen) {
    room.box({10, 0, 10}, 0.6f, 20);
    room.grid->UpdateZone();
    find({2, 0, 5.5f}, {15, 0, 5.5f});
    EXPECT_EQ(shortPath.back().x, 9) << "It goes as far as its zone.";

    find({2, 0, 5.5f}, {9.6f, 0, 5.5f});
    EXPECT_EQ(shortPath.back().x, 9) << "A target at the wall is moved off it.";

    find({2, 0, 15.5f}, {9, 0, 12});
    EXPECT_EQ(shortPath.back(), (Vec3{9, 0, 12})) << "One on a free corner isn't, or it might never be reached.";

    find({9.4f, 0, 5.5f}, {2, 0, 5.5f});
    EXPECT_THAT(shortPath, ElementsAre(Vec3{9, 0, 6}, Vec3{2, 0, 5.5f}));
}

TEST_F(PathfindTest, AWalkerBesideAnObstacleStepsOutOnTheSideOfItsWay) {
    room.box({11, 0, 6.5f}, 0.6f, 1);
    room.grid->UpdateZone();
    const Vec3 start{10.3f, 0, 6.5f};
    find(start, {15, 0, 4.5f}, false);
    EXPECT_THAT(shortPath, ElementsAre(Vec3{10, 0, 6}));
    find(start, {15, 0, 8.5f}, false);
    EXPECT_THAT(shortPath, ElementsAre(Vec3{10, 0, 7}));
}

TEST_F(PathfindTest, ARouteCanBeBentRoundTheCornersThatItCuts) {
    room.box({10, 0, 10.8f}, 4.83f, 2.43f);
    room.grid->UpdateZone();
    for (const Vec3 end : {Vec3{14, 0, 12}, Vec3{6, 0, 12}}) {
        find({10, 0, 8.5f}, end, false);
        Pathfind::GoRoundCorners(*room.grid, longPath);
        for (int i = 1; i < longPath.size(); ++i) EXPECT_FALSE(room.grid->HaveObstacle(longPath[i], longPath[i - 1]));
    }
}

TEST_F(PathfindTest, WithoutACellToStartOrEndInThereIsNoRoute) {
    find({-1, 0, 0}, {5, 0, 5});
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("StartGrid node is null")));
    EXPECT_THAT(shortPath, ElementsAre(Vec3{5, 0, 5}));

    longPath = {Vec3{3, 0, 3}};
    find({1, 0, 1}, {50, 0, 50});
    EXPECT_THAT(shortPath, IsEmpty()) << "The zones aren't known yet.";
    EXPECT_THAT(longPath, IsEmpty());
}

} // namespace
