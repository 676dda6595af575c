#include "game/battle/characters/animation/CharAnimation.h"
#include "game/data/bsc/BscDataParser.h"
#include "tests/support/GameTest.h"
#include "tests/support/Measure.h"

namespace {

using MotionBench = GameTest;

TEST_F(MotionBench, SixtyFightersStrikeAndRun) {
    // The effects have a benchmark of their own.
    data.BscData().mFullDataList["gloam_blade_attack"]->mDataList.removeIf(
        [](const BscData& records) { return records.mDataType == BscDataType::SFX; });
    List<Ref<CharAnimation>> fighters;
    for (int i = 0; i < 60; ++i)
        fighters.add(instantiate("Model/Gloam_Imp")->get<CharAnimation>())->Init(1001, nullptr);
    const auto fight = [&] {
        for (int i = 0; i < fighters.size(); ++i)
            if (i % 2) fighters[i]->CrossFadeMove();
            else if (fighters[i]->IsPlayingWait()) fighters[i]->PlayAttack(AnimationID::ATTACK_01, true);
        frame();
    };
    for (int i = 0; i < 120; ++i) fight();
    reportBudget("60 fighters' motions and events", millisecondsOf(fight), 1.5);
    EXPECT_EQ(allocationsDuring([&] {
                  for (int i = 0; i < 60; ++i) fight();
              }),
              0);
}

} // namespace
