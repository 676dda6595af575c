#include "game/battle/hud/pages/HUDControllPage.h"

#include "engine/widgets/Widgets.h"
#include "game/battle/hud/HUDAccess.h"
#include "game/battle/hud/controls/HUDGamepadButton.h"
#include "game/battle/hud/controls/HUDLevelOption.h"
#include "game/battle/hud/controls/TouchJoystickAdapter.h"
#include "game/battle/hud/panels/HUDLevelInfo.h"
#include "game/battle/hud/panels/HUDMissionInfo.h"
#include "game/battle/hud/panels/HUDPlayerRewards.h"
#include "game/battle/hud/team/HUDCharacterState.h"

DESCRIBE(HUDControllPage, ("optional"), HUD_GamePadButton, HUD_PlayerStats, HUD_EnemyPlayerStats, HUD_LevelInfo,
         HUD_Bottom, HUD_Rewards, HUD_LevelOption, HUD_Joystick, joystickAdapter, JoyStickPanel)

void HUDControllPage::BuildPanel(SceneObject& topPage) { panel = SceneObject::create(Name() + "Panel", &topPage); }

void HUDControllPage::BuildContents() {
    HUDPage::BuildContents();
    const auto add = [this](std::string_view name) { return instantiate(concat("UILocal/Prefabs/", name), contents); };
    HUD_GamePadButton = add("HUD_GamePadButton")->get<HUDGamepadButton>();
    HUD_PlayerStats = add("HUD_PlayerStats")->get<HUDCharacterState>();
    HUD_EnemyPlayerStats = add("HUD_EnemyPlayerStats")->get<HUDCharacterState>();
    HUD_LevelInfo = add("HUD_LevelInfo")->get<HUDLevelInfo>();
    HUD_Bottom = add("HUD_Bottom")->get<HUDMissionInfo>();
    HUD_Rewards = add("HUD_Rewards")->get<HUDPlayerRewards>();
    HUD_LevelOption = add("HUD_LevelOption")->get<HUDLevelOption>();
    HUD_Joystick = add("HUD_TouchJoystick");
    if (!joystickAdapter) joystickAdapter = HUD_Joystick->getBelow<TouchJoystickAdapter>();
    if (!JoyStickPanel) JoyStickPanel = HUD_Joystick->getOrAdd<Panel>();
}

void HUDControllPage::SetupJoystick(const Ref<TouchJoystickAdapter>& adapter) { adapter->SetupJoystick(); }

void HUDControllPage::SetJoystickPanelEnable(bool yes) {
    if (yes) {
        if (!HUDAccess::IsArena()) HUD_Joystick->setActive(true);
        joystickAdapter->JoystickSprite->setDirectPanel(JoyStickPanel);
        joystickAdapter->JoystickSpriteBG->setDirectPanel(JoyStickPanel);
    }
    JoyStickPanel->setEnabled(yes);
}

void HUDControllPage::SetJoystickAlpha(float alpha) { joystickAdapter->SetJoystickAlpha(alpha); }

Ref<HUDPlayerRewards> HUDControllPage::ShownRewards() const {
    return HUD_Rewards && HUD_Rewards->object().isSwitchedOn() ? HUD_Rewards : nullptr;
}
