/*
 * Measures what 200 drops add to a frame, first in flight and then on the floor, by subtracting
 * the time of a frame taken before they exist.
 */
#include "tests/support/Measure.h"
#include "tests/support/RoomContentsTest.h"

namespace {

class DropBench : public RoomContentsTest {};

TEST_F(DropBench, TwoHundredDrops) {
    const auto oneFrame = [this] { frame(); };
    const double without = millisecondsOf(oneFrame);
    for (int source = 0; source < 40; ++source)
        drop({{"100", 5}, {"11100203", 2}, {"201", 2}}, middle + Vec3::right * 4);
    frames(8);
    // Five lie there for each of the 40 sources; with fewer, the budgets would be met too easily.
    ASSERT_EQ(lying().size(), 200);
    reportBudget("200 drops in the air", millisecondsOf(oneFrame) - without, 0.3);
    runFor(0.35f);
    reportBudget("200 drops on the floor", millisecondsOf(oneFrame) - without, 0.3);
}

} // namespace
