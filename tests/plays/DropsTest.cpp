#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/dungeon/rooms/Dungeon.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "tests/support/combat/ClearingTest.h"

namespace {

/// By seed, which also picks the level.
class InterruptedClear : public ClearingTest, public testing::WithParamInterface<int> {};

TEST_P(InterruptedClear, CollectsExactlyWhatWasOfferedThoughItIsKilledWhileThingsDrop) {
    constexpr std::array levels{100102, 100104, 100107, 100108, 100204, 110203};
    server.order(concat("seed ", GetParam()));
    Random::shared() = Random(GetParam());
    enter(levels[GetParam() % levels.size()]);
    battle().Dungeon->SetIntoGoblineAlreadyShows(true);
    const Goods plan = offered();

    while (!battle().IsFinalRoom()) {
        await(
            "The room's end", [] { return takeAll(EICtrlType::Monster), battle().CurrentRoom()->IsWaveDone(); },
            longestRoomSeconds);
        takeAll(EICtrlType::DObjects);
        takeAll(EICtrlType::Chest);
        // At once the chests are still opening; a little later they are dropping.
        const int mostFrames = GetParam() < std::ssize(levels) ? 1 : 180;
        for (int i = 0; i < mostFrames && battle().CurrentRoom()->UndroppedTreasures().empty(); ++i) frame();
        FrameLoop::setPaused(true);
        FrameLoop::setPaused(false);
        killAndLogIn();
        resume();
        begin();
        leaveRoomEarly();
    }
    EXPECT_EQ(clearTheRest(), plan);
}

INSTANTIATE_TEST_SUITE_P(Seeds, InterruptedClear, testing::Range(0, 12));

} // namespace
