#include "game/model/quests/NewGuide.h"
#include "tests/support/LobbyTest.h"
#include "tests/support/Measure.h"

namespace {

using TutorialBench = LobbyTest;

// The worst case: nearly every lesson is unfinished, and has to be asked whether it is due.
TEST_F(TutorialBench, AskingWhetherALessonRuns) {
    NewGuide& guide = *NewGuide::Instance();
    guide.Initialize();
    while (const NewGuide::NewGuideType* due = guide.GetActiveType()) guide.SkipType(due->m_iID);

    int running = 0;
    const double thousandCalls = millisecondsOf([&] {
        for (int call = 0; call < 1000; ++call) running += guide.IsNewGuide();
    });
    EXPECT_EQ(running, 0);
    reportBudget("asking whether a lesson runs, while none does", thousandCalls, 1, "µs");
}

} // namespace
