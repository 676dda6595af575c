#include "game/battle/ai/path/Pathfind.h"
#include "tests/support/BareRoom.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

class NavigationBench : public EngineTest {
protected:
    /// A fenced square with an obstacle for every 150 cells, which the party has entered.
    static BareRoom furnishedRoom(float side) {
        BareRoom room(side, side);
        room.fence();
        room.scatter(truncateToInt(side * side / 150), random);
        room.grid->UpdateZone();
        const auto largest = std::ranges::max(room.grid->m_ZoneGrids, {}, &List<Grid*>::size);
        room.enter(largest[largest.size() / 2]->Center(), largest.back()->Center());
        return room;
    }

    static inline Random random{1};
};

TEST_F(NavigationBench, BuildingAGridWithItsZones) {
    reportBudget("10,000 cells with obstacles and zones", millisecondsOf([] { furnishedRoom(100); }, 5), 30);
    reportBudget("40,000 cells with obstacles and zones", millisecondsOf([] { furnishedRoom(200); }, 3), 120);
}

TEST_F(NavigationBench, ContactsOfFiftyWalkers) {
    BareRoom room = furnishedRoom(24);
    List<Vec3> walkers;
    for (int i = 0; i < 50; ++i) room.pillar(walkers.add(room.anyPoint(random)), 0.5f, GameObjectType::Character);
    List<CollisionNormal> contacts;
    const auto measure = [&] {
        for (const Vec3 position : walkers) {
            contacts.clear();
            room.grid->GetCollisionNormals(position, 0.5f, contacts);
            room.grid->GetCollisionNormals(Rectangle(position, 0.5f, 0.9f, 30), {}, contacts);
        }
    };
    reportBudget("the contacts of 50 walkers", millisecondsOf(measure), 0.5);
    reportBudget("their allocations", allocationsDuring(measure), 0, "");
}

TEST_F(NavigationBench, SearchesOnTenThousandCells) {
    List<Vec3> longPath, shortPath;
    const auto search = [&](const BareRoom& room, Vec3 from, Vec3 to) {
        shortPath.clear();
        Pathfind::AStarPathFind(from, to, room.grid, longPath, shortPath, true, true);
    };
    const BareRoom furnished = furnishedRoom(100);
    const List<Grid*>& zone = furnished.grid->GetGrids_CurrentZone();
    const auto across = [&] { search(furnished, zone.front()->Center(), zone.back()->Center()); };
    reportBudget("a smoothed route across a room", millisecondsOf(across), 2);
    reportBudget("its allocations", allocationsDuring(across), 0, "");

    BareRoom maze(100, 100);
    for (int i = 1; i < 10; ++i) maze.box({10.f * i, 0, i % 2 ? 47.f : 53.f}, 1, 94);
    maze.enter({2, 0, 2}, {0, 0, 99});
    Pathfind::Heap heap;
    const auto flood = [&] { Pathfind::AStarPathfind_(heap, *maze.grid, *maze.cell(2, 2), *maze.cell(97, 2)); };
    reportBudget("a search that floods a maze", millisecondsOf(flood), 2);
    reportBudget("the same route of 900 cells, smoothed whole",
                 millisecondsOf([&] { search(maze, {2, 0, 2}, {97, 0, 2}); }), 2);
}

} // namespace
