// Showing, hiding and fading the controls. A control is enabled when it takes touches and has its normal look, and
// visible when it is drawn at all.
#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/HUDAccess.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/aram/HUDARAMDialog.h"
#include "game/battle/hud/aram/HUDARAMInfo.h"
#include "game/battle/hud/boss/BossHPHandler.h"
#include "game/battle/hud/boss/HUDSelectBtn.h"
#include "game/battle/hud/controls/HUDButton.h"
#include "game/battle/hud/controls/HUDGamepadButton.h"
#include "game/battle/hud/controls/HUDLevelOption.h"
#include "game/battle/hud/controls/TouchJoystickAdapter.h"
#include "game/battle/hud/pages/HUDBasePage.h"
#include "game/battle/hud/pages/HUDControllPage.h"
#include "game/battle/hud/panels/HUDMissionInfo.h"
#include "game/battle/hud/panels/HUDPlayerRewards.h"
#include "game/battle/hud/team/HUDCharacterState.h"
#include "game/battle/hud/world/HUDCombo.h"
#include "game/battle/hud/world/HUDHPBar.h"
#include "game/battle/hud/world/HUDScreen.h"
#include "game/battle/session/PauseController.h"
#include "game/battle/session/rules/Manager.h"

namespace {

constexpr float bannerLingersSeconds = 1;

bool MayUseJoystick() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    return !battle || battle->CanEnableJoystick();
}

bool MayUseAutoButton() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    return !battle || battle->CanEnableAutoBtn();
}

/// The panel of the lane mode's scores, which comes and goes with the controls; nothing in other modes.
Ref<Panel> ScorePanelOf(const HUDLevelInfo& info) { return info.HUD_ARAMPanels.valueOr(1); }

void EnablePortraits(HUDCharacterState& panel, int first, int count, bool enabled) {
    for (int i = first; i < std::min(count, panel.character.size()); ++i) panel.ChangePlayerButtonEnable(i, enabled);
}

} // namespace

bool HUDGameUI::ToggleHUD(bool yes, bool visible, bool changeButtonColor) {
    if (neverCanToggle) return true;
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const bool isRepeated = yes == ToggleHUDState && visible == ToggleHUDStateVisible &&
                            changeButtonColor == ToggleHUDStateChangeButtonColor;
    const bool mustApply = hasChangeByIndex || (battle && battle->IsTutorial());
    if (!mustApply && (isRepeated || PauseController::Instance()->UIPause())) return false;

    hasChangeByIndex = false;
    ToggleHUDState = yes;
    ToggleHUDStateVisible = visible;
    ToggleHUDStateChangeButtonColor = changeButtonColor;

    EnablePanels(yes || visible);
    if (battle && battle->GameMode(Game::BattleType::Unlimited) && battle->BossHPHandler()->current) {
        HUDSelectBtn()->button->SetActive(yes || visible);
        HUDSelectBtn()->button->SetEnable(yes);
    }
    if (const auto dialog = m_ctrl->HUD_LevelOption->ARAMDialog; dialog && !visible) dialog->object().setActive(false);
    EnableTouchJoystick(true, yes, yes && changeButtonColor);
    EnableButtons(yes);

    const auto rules = Scene3D::Scene3DInstance()->manager;
    if (rules && rules->ToggleHUD) rules->ToggleHUD(yes, visible);
    return true;
}

void HUDGameUI::EnablePanels(bool enabled) {
    m_ctrl->PagePanel()->setEnabled(enabled);
    for (const Ref<Panel>& panel : m_ctrl->HUD_Bottom->Panels()) panel->setEnabled(enabled);
    m_ctrl->HUD_GamePadButton->SetPanelEnable(enabled);
    m_base->HUD_Screen->panel()->setEnabled(enabled);
    Info().Panel->setEnabled(enabled);
    if (const Ref<Panel> scores = ScorePanelOf(Info())) scores->setEnabled(enabled);
    m_ctrl->HUD_LevelOption->Panel->setEnabled(enabled);
    m_ctrl->HUD_PlayerStats->SetPanelEnable(enabled);
    m_ctrl->HUD_EnemyPlayerStats->SetPanelEnable(enabled);
    if (const Ref<HUDPlayerRewards> rewards = m_ctrl->ShownRewards()) rewards->Panel->setEnabled(enabled);
    m_ctrl->SetJoystickPanelEnable(enabled);
    m_base->HUD_Combo->_pPanel->setEnabled(enabled);
}

void HUDGameUI::EnableButtons(bool enabled) {
    if (const Ref<ICtrlManager> actors = Scene3D::Scene3DInstance()->iCtrlManager) {
        // The first portrait is that of the hero in play, and no button.
        EnablePortraits(*m_ctrl->HUD_PlayerStats, 1, actors->PlayerTeam().size(), enabled);
        EnablePortraits(*m_ctrl->HUD_EnemyPlayerStats, 0, actors->FriendTeam().size(), enabled);
    }
    ButtonActive = enabled;

    const HUDLevelOption& corner = *m_ctrl->HUD_LevelOption;
    if (corner.PauseBtn) {
        if (corner.buttonAutoEnable_pause && !corner.PauseBtn->Visable()) corner.PauseBtn->SetActive(true);
        corner.PauseBtn->SetEnable(enabled);
    }
    if (corner.AutoBtn) {
        const bool isAllowed = MayUseAutoButton();
        if (corner.buttonAutoEnable_auto && isAllowed && !corner.AutoBtn->Visable()) corner.AutoBtn->SetActive(true);
        corner.AutoBtn->SetEnable(enabled && isAllowed);
    }
    m_ctrl->HUD_GamePadButton->ToggleButton(enabled);
}

void HUDGameUI::ToggleHUDByIndex(int element, bool yes, bool visible, bool changeButtonColor) {
    if (neverCanToggle) return;
    hasChangeByIndex = true;
    const bool isDrawn = yes || visible;
    HUDGamepadButton& pad = *m_ctrl->HUD_GamePadButton;
    HUDCharacterState& team = *m_ctrl->HUD_PlayerStats;

    switch (element) {
    case Gamepad:
        if (isDrawn) pad.object().setActive(true);
        pad.ToggleButtonVisable(isDrawn);
        if (visible) pad.ToggleButton(yes);
        pad.object().setActive(isDrawn);
        break;
    case Stick:
        EnableTouchJoystick(yes, yes, changeButtonColor);
        m_ctrl->HUD_Joystick->setActive(isDrawn);
        break;
    case TeamPanel:
        team.object().setActive(isDrawn);
        if (visible) EnablePortraits(team, 1, team.character.size(), yes);
        pad.ToggleButton(yes);
        break;
    case Rewards:
        if (!isDrawn) m_ctrl->HUD_Rewards->object().setActive(false);
        break;
    case AutoButton: return ToggleAutoButton(yes, visible);
    case PauseButton: return TogglePauseButton(yes, visible);
    case MissionBar: return m_ctrl->HUD_Bottom->object().setActive(yes);
    case LevelInfo: return Info().object().setActive(yes);
    case Combo: return m_base->HUD_Combo->SetVisible(yes);
    case AramInfo:
        if (!visible && Info().HUD_ARAM) Info().HUD_ARAM->object().setActive(yes);
        break;
    case AramDialog:
        if (const auto dialog = m_ctrl->HUD_LevelOption->ARAMDialog; dialog && !visible)
            dialog->object().setActive(yes);
        break;
    }
}

void HUDGameUI::ToggleAutoButton(bool yes, bool visible) {
    const HUDLevelOption& corner = *m_ctrl->HUD_LevelOption;
    if (!corner.AutoBtn) return;
    if (ZephMainController::Instance() && (!MayUseAutoButton() || !corner.buttonAutoEnable_auto))
        return corner.AutoBtn->SetEnable(false);
    corner.AutoBtn->SetActive(yes || visible);
    corner.AutoBtn->SetEnable(yes);
}

void HUDGameUI::TogglePauseButton(bool yes, bool visible) {
    const auto button = m_ctrl->HUD_LevelOption->PauseBtn;
    if (!button) return;
    if (visible) button->SetActive(true);
    button->SetEnable(yes);
    if (!visible) button->SetActive(yes);
}

void HUDGameUI::EnableTouchJoystick(bool enable, bool enableMove, bool changeColor) {
    const bool isShown = enable && MayUseJoystick();
    SceneObject& stick = *m_ctrl->HUD_Joystick;
    stick.setActive(isShown);
    // Also on a stick that is shown already: it may have been left there in grey.
    Sprite& knob = *m_ctrl->joystickAdapter->JoystickSprite;
    if (changeColor) knob.setColor((isShown ? Color::white : Color::gray).withAlpha(knob.alpha()));
    if (!HUDAccess::IsLaneMode()) EnableCharacterMove = enableMove;
    if (HUDAccess::IsBattle(Game::BattleType::PVP3)) stick.setActive(false);
}

void HUDGameUI::ToggleBackground(bool shown) {
    if (m_ctrl && m_ctrl->HUD_LevelOption) m_ctrl->HUD_LevelOption->DialogBackground->setActive(shown);
}

// Fading the controls in

void HUDGameUI::FadeHUD(float durationSeconds) {
    PrepareFade(false);
    run(FadeControlsIn(durationSeconds));
}

/// The mission bar and the actors' bars don't fade: they are off until the fade has ended.
void HUDGameUI::PrepareFade(bool hasEnded) {
    m_ctrl->PagePanel()->setEnabled(true);
    Info().Panel->setEnabled(true);
    m_ctrl->HUD_LevelOption->Panel->setEnabled(true);
    if (const Ref<Panel> scores = ScorePanelOf(Info())) scores->setEnabled(true);
    if (const Ref<HUDPlayerRewards> rewards = m_ctrl->ShownRewards()) rewards->Panel->setEnabled(true);
    m_ctrl->SetJoystickPanelEnable(MayUseJoystick());
    for (const Ref<Panel>& panel : m_ctrl->HUD_Bottom->Panels()) panel->setEnabled(hasEnded);
    m_base->HUD_Screen->panel()->setEnabled(hasEnded);
    SetControlsAlpha(hasEnded ? 1 : 0);
}

void HUDGameUI::SetControlsAlpha(float alpha) {
    m_ctrl->PagePanel()->setAlpha(alpha);
    Info().Panel->setAlpha(alpha);
    m_ctrl->HUD_LevelOption->Panel->setAlpha(alpha);
    m_ctrl->HUD_GamePadButton->SetGamePadAlpha(alpha);
    m_ctrl->HUD_PlayerStats->SetGamePadAlpha(alpha);
    m_ctrl->HUD_EnemyPlayerStats->SetGamePadAlpha(alpha);
    m_ctrl->SetJoystickAlpha(alpha);
    if (const Ref<HUDPlayerRewards> rewards = m_ctrl->ShownRewards()) rewards->Panel->setAlpha(alpha);
    if (const Ref<Panel> scores = ScorePanelOf(Info())) scores->setAlpha(alpha);
}

Routine HUDGameUI::FadeControlsIn(float durationSeconds) {
    isFadingInHUD = true;
    FadingTime = Clocks::scaled.now() + durationSeconds;
    for (float alpha = 0;; co_await nextFrame()) {
        if (!IsBeforeShowAnimationPlayed || IsBeforeShowAnimationPlaying()) continue;
        if (durationSeconds <= 0 || Clocks::scaled.now() > FadingTime) break;
        alpha += Clocks::scaled.delta() / durationSeconds;
        SetControlsAlpha(clamp01(alpha));
    }
    isFadingInHUD = false;
    FadingTime = 0;
    PrepareFade(true);

    co_await nextFrame();
    if (!BeforeShow) co_return;
    BeforeShow->setActive(false);
    callAfter("DestroyBeforeShow", bannerLingersSeconds);
}

// The stage's banner

void HUDGameUI::FadeInBeforeShow() {
    Ref<Sprite> background;
    BeforeShow = m_base->ShowBeforeShow(beforeShowAni, background);
    IsBeforeShowAnimationPlayed = true;
    if (!beforeShowAni || !beforeShowAni->play()) return;
    beforeShowAni->defaultState()->setProgress(0);
    run(FadeBannerBackground(background));
}

Routine HUDGameUI::FadeBannerBackground(Ref<Sprite> background) {
    while (IsBeforeShowAnimationPlaying()) {
        if (background) background->setAlpha(1 - beforeShowAni->defaultState()->progress());
        co_await nextFrame();
    }
    PopBeforeShow();
}

bool HUDGameUI::IsBeforeShowAnimationPlaying() const { return beforeShowAni && beforeShowAni->isPlaying(); }

void HUDGameUI::PopBeforeShow() {
    DestroyBeforeShow();
    beforeShowAni = nullptr;
    m_base->PopBeforeShow();
}

void HUDGameUI::DestroyBeforeShow() {
    if (const Ref<SceneObject> banner = std::exchange(BeforeShow, nullptr)) banner->destroy();
}
