#include "game/battle/hud/dialogs/DeadMessageCountdown.h"

#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/hud/panels/HUDMissionInfo.h"
#include "game/battle/session/PauseController.h"
#include "tests/support/HubTest.h"

using DeadMessageCountdownTest = HubTest;

TEST_F(DeadMessageCountdownTest, CountsWholeSecondsOfBattleTimeAndStopsAtZero) {
    const auto shown = [&] { return join(textsBelow(hud->m_ctrl->HUD_Bottom->object()), " "); };
    hud->ARAM_ShowDeadMessage(4.2f);
    runFor(0.15f);
    EXPECT_THAT(shown(), HasSubstr("5"));
    runFor(0.2f);
    EXPECT_THAT(shown(), HasSubstr("4"));

    PauseController::Instance()->ChangeGameSpeed(2);
    runFor(1);
    EXPECT_THAT(shown(), HasSubstr("2"));
    runFor(1.7f);
    EXPECT_THAT(shown(), testing::AllOf(HasSubstr("0"), testing::Not(HasSubstr("-"))));
}
