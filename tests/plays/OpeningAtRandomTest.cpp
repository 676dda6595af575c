#include "game/battle/flow/tutorial/ZephTutorialState.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/startup/OpeningBattle.h"
#include "tests/support/BattleTest.h"

namespace {

/// A player who does what the opening's lessons ask, and much that they don't.
class OpeningAtRandom : public BattleTest, public testing::WithParamInterface<int> {
protected:
    void stray() {
        const int kind = random.range(0, 8);
        if (kind == 0) play("key back");
        else if (kind == 1) takePhoneCall();
        else if (kind == 2) play(concat("key ", "jkliqe"[random.range(0, 6)]));
        else play(concat("tap ", random.range(0, 960), ' ', random.range(0, 640)));
    }
    static void takePhoneCall() {
        FrameLoop::setPaused(true);
        FrameLoop::setPaused(false);
    }

    /// The hero's own AI does the walking and the fighting.
    void obey() {
        for (const char* lead : {"GiveUpDialog/NoBtn", "PauseDialog/ResumeBtn", "_confirm_Btn"})
            if (isShown(lead)) play(concat("tap ", lead));
        if (!ZephMainController::Instance() || !battle().TutorialState->ForceAnimation()) return;
        for (const char* key : {"j", "k", "i", "e"}) play(concat("key ", key));
    }

    Random random{static_cast<std::uint64_t>(GetParam())};
};

TEST_P(OpeningAtRandom, StrayTapsTheBackKeyAndPhoneCallsStillLeadToTheTown) {
    OpeningBattle::Start(OpeningBattle::Moment::afterServerLogin);
    await("The loading page's prompt", [] { return isShown("Start"); }, 60);
    play("tap Start");
    battle().SetAutoAIEnable(ZephMainController::EAutoAIEnable::AutoBtn, true);

    bool hasMetTheKing = false;
    constexpr double patienceSeconds = 400;
    for (const double end = Clocks::real() + patienceSeconds; Scenes::currentName() != Main::LobbyScene;) {
        if (Clocks::real() > end) {
            screenshot("stuck-in-the-opening");
            FAIL() << "The opening makes no headway.";
        }
        random.range(0, 3) == 0 ? obey() : stray();
        runFor(0.1f);
        hasMetTheKing |= ZephMainController::Instance() && battle().IsFinalRoom();
    }
    EXPECT_TRUE(hasMetTheKing);
    EXPECT_EQ(Clocks::scaled.speed, 1);
}

INSTANTIATE_TEST_SUITE_P(Seeds, OpeningAtRandom, testing::Values(1, 2, 4));

} // namespace
