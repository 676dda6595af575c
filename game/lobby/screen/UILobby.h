#pragma once
#include "game/lobby/entry/LobbyPopUps.h"
#include "game/lobby/screen/LobbyFeatures.h"
#include "game/model/LobbyCharacterType.h"
#include "game/platform/Option.h"
#include "game/ui/framework/CUIWindow.h"

class CStateMachine;
class LobbyActivityButtons;
class LobbyBuildingTalk;
class LobbyButtons;
class LobbyChat;
class LobbyCrowd;
class LobbyMain;
class LobbyMenus;
class LobbyMissionGuide;
class LobbyNameLabels;
class LobbyPlayerPanel;
class NewGuideButton;

/// The screen over the town, and the door through which the rest of the game reaches the lobby. It belongs to the
/// lobby's scene and is on no window stack. docs/lobby.md shows how its parts fit together.
///
/// Each topic is a component of its own beside this one; what opens a feature or a pop-up has no state and is a base.
/// The town calls `InitLobbyMain` and `Initialize` while it loads, and `SettingUI` when it stands.
class UILobby : public CUIWindow, public LobbyFeatures, public LobbyPopUps {
public:
    /// None outside the lobby.
    static Ref<UILobby> Instance() { return instance; }

    void InitLobbyMain(const Ref<LobbyMain>& lobbymain);
    void Initialize() override;
    /// Wires the buttons and starts the entry queue.
    void SettingUI();
    std::string GetPath() const override { return "UILocal/Prefabs/Hero/UILobby"; }
    void OnDestroy() override;

    // Buttons and menus
    void RefreshLobbyButton();
    void ReBotButtonGrid();
    void OpenAramButton();
    void CloseFirstCharge();
    void CloseSevenButton();
    void LobbyNewBtnRefresh();
    /// Whether the bottom menu is unfolded.
    bool ShowMenu2() const;
    /// The tutorial's handle on the back button.
    Ref<NewGuideButton> NewGuideBack() const;

    // Red dots
    void refreshTopHint();
    void refreshBotHint();
    void SetItemBagHint();
    void SetGachaHint();
    void SetFirstChargeNotify();
    void SetIActivityRedNotifyNotify();
    static bool checkFirstChargeNotify();
    /// Activities run that the player hasn't looked at today.
    static bool checkUIActivityRedNotify();

    // The player's panel and missions
    void refreshUserInfo();
    void ReFreshRuvoCard();
    /// With `ResetAll` it chooses the missions anew; without, it only redraws them.
    void MissionDirect(bool ResetAll);

    // The hero's walk to a building
    /// `callback` runs on arrival; at once when the town has no such building; never when the walk is cancelled.
    void PathFindMothod(const Action& callback, LobbyCharacterType type);
    /// The stick does this, and so does a window that opens.
    void CancelPathFind();
    bool Onpath() const;

    // The window manager calls these when a window covers the lobby, and when the last one has closed.
    void LockJoyStick();
    void UnLockJoyStick();

    /// Shows or hides every effect on the screen.
    void ShowSFX(bool val);
    /// For scripted players: from now on the lobby is entered without offers, gifts and advice popping up.
    static void SkipOffers();

    Ref<LobbyButtons> buttons;
    Ref<LobbyMenus> menus;
    Ref<LobbyActivityButtons> activities;
    Ref<LobbyPlayerPanel> panel;
    Ref<LobbyMissionGuide> missions;
    Ref<LobbyChat> chat;
    Ref<LobbyNameLabels> names;
    Ref<LobbyBuildingTalk> talk;
    Ref<LobbyCrowd> crowd;
    /// The tutorial's finger, for a lesson that points into the town.
    Ref<SceneObject> newGuideFinger;
    /// For lessons that wait until the player has opened these windows.
    Ref<NewGuideButton> newGuideARAM, newGuideCave, newGuideExpedition;

    Ref<LobbyMain> lobbyMain;
    bool joystick = true; ///< the player may steer

private:
    static const Type description;

    void whenCreated() override { instance = this; }
    void whenPaused(bool paused) override;
    void update() override;

    void OnOptionModelChanged(Option::Model oldModel, Option::Model newModel);
    void RegisterForPushMessages();
    void RefreshEverySecond();

    static inline Ref<UILobby> instance;
    /// While it runs.
    Ref<CStateMachine> m_entryQueue;
    /// Seconds since the last of the refreshes that come once a second.
    float startTime = 1;
};
