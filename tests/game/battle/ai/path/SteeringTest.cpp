#include "game/battle/ai/path/Steering.h"

#include "tests/support/EngineTest.h"

namespace {

TEST(SteeringTest, WalksLevelAndLandsOnEachWaypoint) {
    List<Vec3> path{{0, 3, 1}, {1, 0, 1}};
    Vec3 position;
    List<Vec3> trail;
    while (!path.empty()) trail.add(position += Steering::Toward(path, position, 0.75f).displacement);
    EXPECT_THAT(trail, ElementsAre(Vec3{0, 0, 0.75f}, Vec3{0, 0, 1}, Vec3{0.75f, 0, 1}, Vec3{1, 0, 1}));
}

TEST(SteeringTest, StepsAsideFromTheNearestAhead) {
    const std::pair<Vec3, Vec3> cases[] = {{{0.05f, 0, 1.5f}, -Vec3::right},
                                           {{-0.05f, 0, 1.5f}, Vec3::right},
                                           {{1, 0, 1}, -Vec3::right},
                                           {{0, 0, 2.1f}, {}},
                                           {{0.5f, 0, -1}, {}}};
    for (const auto& [place, aside] : cases) {
        const Steering::Body others[] = {{place, 0.5f}, {place * Vec3{-1.2f, 0, 1.2f}, 0.5f}};
        EXPECT_THAT(Steering::ObstacleAvoid({{}, 0.5f}, others, Vec3::forward), IsNear(aside)) << place.x;
    }
}

TEST(SteeringTest, InACrowdItIsPushedOffAndSlowsDownAtTheWaypoint) {
    const Steering::Body bosses[] = {{{1, 0, 0}, 1}, {{-5, 0, 0}, 1}};
    List<Vec3> path{{0, 0, 10}};
    const Steering::Step pushed = Steering::ThroughCrowd(path, {{}, 0.5f}, 0.1f, {}, bosses);
    EXPECT_THAT(pushed.displacement, IsNear(Vec3{-1, 0, 1}.normalized() * 0.1f));
    EXPECT_THAT(pushed.facing.normalized(), IsNear(Vec3::forward));

    const Steering::Step last = Steering::ThroughCrowd(path, {{0, 0, 9.5f}, 0.5f}, 0.6f, Vec3::forward, bosses);
    EXPECT_THAT(last.displacement, IsNear(Vec3{0, 0, 0.3f}));
    EXPECT_THAT(path, IsEmpty());
}

} // namespace
