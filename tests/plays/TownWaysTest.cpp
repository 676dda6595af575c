#include "game/battle/dungeon/navigation/GridSystem.h"
#include "tests/support/lobby/TownTest.h"

#include <set>

namespace {

class TownWays : public TownTest {
protected:
    static constexpr float stepLength = 0.25f;
    using Step = std::pair<int, int>;

    static Vec3 placeOf(Step step) { return {step.first * stepLength, 0, step.second * stepLength}; }

    /// All that the stick can reach from where the hero stands.
    static std::set<Step> reachable() {
        constexpr float slimRadius = 0.48f; // one may graze a wall
        GridSystem& ground = *town().GridSystem();
        std::set<Step> found;
        const Vec3 start = hero().Position();
        List<Step> ahead{{roundHalfAway(start.x / stepLength), roundHalfAway(start.z / stepLength)}};
        while (!ahead.empty()) {
            const Step step = ahead.removeAt(ahead.size() - 1);
            const auto [x, z] = step;
            if (!found.insert(step).second) continue;
            for (const Step next : {Step(x + 1, z), Step(x - 1, z), Step(x, z + 1), Step(x, z - 1)})
                if (ground.GetGrid(placeOf(next)) && !ground.CollisionCheck(placeOf(next), slimRadius)) ahead.add(next);
        }
        return found;
    }

    /// Whether the hero arrives, or gets into a cell from which an earlier walk has arrived.
    bool findsItsWay(Vec3 start, Building building, std::set<int>& known) {
        constexpr float patienceSeconds = 12, ownSurroundings = 2;
        hero().PlaceAt(start);
        frames(3);
        screen().PathFindMothod([] {}, building);
        std::set<int> walked;
        const bool isOnItsWay = runUntil(
            [&] {
                const int cell = town().GridSystem()->ConvertPosToIndex(hero().Position());
                if (distance(hero().Position(), start) > ownSurroundings && known.contains(cell)) return true;
                walked.insert(cell);
                return !screen().Onpath();
            },
            patienceSeconds);
        screen().CancelPathFind();
        if (isOnItsWay) known.insert(walked.begin(), walked.end());
        return isOnItsWay;
    }
};

TEST_F(TownWays, LeadToEveryMissionFromWhereverTheStickHasLed) {
    enterAfter({"veteran"});
    const std::set<Step> places = reachable();
    EXPECT_GT(places.size(), 5000);
    for (int number = 1; number < static_cast<int>(Building::Music); ++number) {
        const auto building = static_cast<Building>(number);
        ASSERT_TRUE(town().FindBuilding(building)) << number;
        std::set<int> known;
        for (const Step& step : places)
            if (step.first % 2 == 0 && step.second % 2 == 0)
                EXPECT_TRUE(findsItsWay(placeOf(step), building, known))
                    << "to " << number << " from " << toValue(placeOf(step)).text() << ", stands at "
                    << toValue(hero().Position()).text();
    }
}

} // namespace
