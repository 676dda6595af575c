#include "game/battle/hud/dialogs/HUDRunePauseDialog.h"

#include "engine/widgets/Widgets.h"
#include "game/battle/hud/controls/HUDGamepadButton.h"

DESCRIBE(HUDRunePauseDialog, optionBtn, quitBtn, backBtn, ("private"), onBack)

void HUDRunePauseDialog::SetOptionBtnClick(const Action& action) { optionBtn->onClick += action; }

void HUDRunePauseDialog::SetQuitBtnClick(const Action& action) { quitBtn->onClick += action; }

void HUDRunePauseDialog::SetBackBtnClick(const Action& action) { backBtn->onClick += onBack = action; }

void HUDRunePauseDialog::update() {
    if (HUDGamepadButton::TakePauseRelease()) OnContinueClick();
}
