#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The screen over the lobby town: who the player is, and the buttons that lead to the windows.
class UILobby : public Component {
public:
    /// None outside the lobby.
    static Ref<UILobby> Instance() { return instance; }

    /// Shows the button that leads to the arena and to ARAM.
    void OpenAramButton();

    /// Lines up the buttons that are on show.
    void RefreshLobbyButton();
    /// Brings the badges of the activities up to date.
    void LobbyNewBtnRefresh();
    /// Takes the first-charge offer's badge away once every top-up activity has counted a purchase.
    void CloseFirstCharge();

    // The window manager calls these when a window covers the lobby, when the last one has closed, and on going back.
    void CancelPathFind() { Onpath = false; }
    void LockJoyStick();
    void UnLockJoyStick();
    void MissionDirect(bool ResetAll) { onMissionsDue(ResetAll); }

    // The player model calls these when what the lobby's own badges show has changed.
    void SetItemBagHint();
    void SetGachaHint();
    void RefreshTopHints();
    void SetFirstChargeNotify();
    void SetIActivityRedNotifyNotify();
    /// Activities run that the player hasn't looked at today.
    bool checkUIActivityRedNotify();

    Ref<Picture> Avatar;
    Ref<Label> PlayerName, PlayerLevel;
    Ref<Slider> Experience;
    Ref<GridLayout> Buttons;
    Ref<Button> PlayerPanel, DungeonBtn, MailBtn, EventBtn, OptionsBtn, PVPOpenBtn;

    Event<void(bool rebuild)> onMissionsDue;
    bool joystick = true;   ///< the player may steer
    bool Onpath = false;    ///< the hero is walking to a building
    bool ShowMenu2 = false; ///< the bottom sub-menu is unfolded
    bool firstChargeNotify = false;
    bool activityNotify = false;

private:
    static const Type description;

    void whenCreated() override { instance = this; }
    void whenStarted() override;
    void whenDestroyed() override;
    void whenPaused(bool paused) override;
    void update() override;

    void refreshUserInfo();
    void SetUpButtons();
    /// What the lobby shows for as long as no window covers it.
    static void ShowOwnBars();
    static void ReloadMail();

    static inline Ref<UILobby> instance;
};
