#include "game/battle/session/rules/SpecialPauseCtrl.h"

#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/session/PauseController.h"

DESCRIBE(FightingBehavior::SpecialPauseCtrl, ("private"), mainCtrl, pauseTime, pauseDuration, VIPspeedReal)

namespace FightingBehavior {

void SpecialPauseCtrl::whenPaused(bool paused) {
    if (paused) {
        // Before the fight there is nothing to catch up, and the opening brings the controls itself.
        if (mainCtrl->State() != ZephMainController::GameState::FIGHTING) return;
        if (!pauseTime) pauseTime = Clocks::real();
        mainCtrl->GameUI->ToggleHUD(false, true, false);
        return PauseController::Instance()->SetARAMFsatForwardSpeed(0);
    }
    if (!pauseTime) return;
    pauseDuration += Clocks::real() - *std::exchange(pauseTime, {});
    if (!VIPspeedReal) VIPspeedReal = mainCtrl->VIPspeedReal;
    mainCtrl->VIPspeedReal = forwardSpeed;
    PauseController::Instance()->SetARAMFsatForwardSpeed(forwardSpeed);
}

void SpecialPauseCtrl::update() {
    if (!VIPspeedReal || pauseTime) return;
    pauseDuration -= Clocks::scaled.delta();
    if (pauseDuration > 0) return;
    pauseDuration = 0;
    mainCtrl->VIPspeedReal = *std::exchange(VIPspeedReal, {});
    PauseController::Instance()->SetARAMFsatForwardSpeed(1);
    mainCtrl->GameUI->ToggleHUD(true, true, true);
}

} // namespace FightingBehavior
