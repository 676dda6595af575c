#pragma once
#include "game/battle/hud/pages/HUDPage.h"

class HUDCharacterState;
class HUDGamepadButton;
class HUDLevelInfo;
class HUDLevelOption;
class HUDMissionInfo;
class HUDPlayerRewards;
class TouchJoystickAdapter;

/// The page of everything that the player touches and reads while fighting: stick, buttons, portraits, clock, missions.
///
/// It builds these parts and hands them out; each looks after itself. The battle doesn't come here: it tells the hub,
/// `HUDGameUI`, which passes the word on to the part that shows it. What hangs over an actor is on `HUDBasePage`, and
/// what covers the controls on `HUDFrontPage`.
class HUDControllPage : public HUDPage {
public:
    std::string Name() const override { return "HUDControllPage"; }

    void SetupJoystick(const Ref<TouchJoystickAdapter>& adapter);
    void SetJoystickPanelEnable(bool yes);
    void SetJoystickAlpha(float alpha);
    /// The counters of loot; nothing in a battle that hides them.
    Ref<HUDPlayerRewards> ShownRewards() const;

    Ref<HUDGamepadButton> HUD_GamePadButton;
    Ref<HUDCharacterState> HUD_PlayerStats;
    /// The hired heroes, or the opposing team.
    Ref<HUDCharacterState> HUD_EnemyPlayerStats;
    Ref<HUDLevelInfo> HUD_LevelInfo;
    Ref<HUDMissionInfo> HUD_Bottom;
    Ref<HUDPlayerRewards> HUD_Rewards;
    Ref<HUDLevelOption> HUD_LevelOption;
    Ref<SceneObject> HUD_Joystick;
    Ref<TouchJoystickAdapter> joystickAdapter;
    Ref<Panel> JoyStickPanel;

private:
    static const Type description;

    void BuildPanel(SceneObject& topPage) override;
    void BuildContents() override;
};
