#include "game/lobby/screen/UILobby.h"

#include "engine/assets/Preferences.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/activities/ChargeActivity.h"
#include "game/model/player/MainPlayer.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/manager/Surroundings.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/menu/mail/UIMailBox.h"
#include "game/ui/screens/menu/news/UIGamePost.h"
#include "game/ui/screens/menu/options/UIOption.h"
#include "game/ui/screens/menu/profile/PlayerInfoWindow.h"

DESCRIBE(UILobby, Avatar, PlayerName, PlayerLevel, Experience, Buttons, PlayerPanel, DungeonBtn, MailBtn, EventBtn,
         OptionsBtn, ("optional"), PVPOpenBtn, ("private"), onMissionsDue, joystick, Onpath, ShowMenu2,
         firstChargeNotify, activityNotify)

void UILobby::OpenAramButton() {
    if (!PVPOpenBtn || PVPOpenBtn->object().isSwitchedOn()) return;
    PVPOpenBtn->object().setActive(true);
    PVPOpenBtn->setUsable(true);
}

void UILobby::RefreshLobbyButton() { Buttons->arrange(); }

void UILobby::LobbyNewBtnRefresh() {
    SetIActivityRedNotifyNotify();
    RefreshTopHints();
}

void UILobby::CloseFirstCharge() {
    const auto isUntouched = [](const Ref<ChargeActivity>& activity) { return activity->m_iCount == 0; };
    if (Main::Instance()->ActivityManager->m_listChargeActivity.findIf(isUntouched)) return;
    Preferences::setInteger("FirstCharge" + Main::PlayerUniqueLabel(), 0);
    Preferences::save();
    SetFirstChargeNotify();
    RefreshTopHints();
}

void UILobby::LockJoyStick() {
    joystick = false;
    TheWindows().ActiveMarquee(false);
    if (const Ref<LobbyMain> town = LobbyMain::Instance()) {
        town->EnableJoystick(false);
        town->Hide3DObject(true);
    }
}

void UILobby::UnLockJoyStick() {
    joystick = true;
    TheWindows().ActiveMarquee(true);
    if (const Ref<LobbyMain> town = LobbyMain::Instance()) town->EnableJoystick(true);
}

void UILobby::SetItemBagHint() { TheWindows().UpdateHintUI(HintType::eItemBag); }

void UILobby::SetGachaHint() { TheWindows().UpdateHintUI(HintType::eGacha); }

void UILobby::RefreshTopHints() { TheWindows().UpdateHintUI(HintType::eSubTopContronl); }

void UILobby::SetFirstChargeNotify() {
    firstChargeNotify = Preferences::integer("FirstCharge" + Main::PlayerUniqueLabel(), 1) != 0;
}

void UILobby::SetIActivityRedNotifyNotify() {
    activityNotify = Preferences::integer("UIActivityRedNotify" + Main::PlayerUniqueLabel(), 1) != 0;
}

bool UILobby::checkUIActivityRedNotify() {
    SetIActivityRedNotifyNotify();
    return activityNotify && !Main::Instance()->ActivityManager->m_ActivityInfoList.empty();
}

void UILobby::whenStarted() {
    MainPlayer& player = ThePlayer();
    player.fnUpdateUI += {this, &UILobby::refreshUserInfo};
    player.SetNewLobbyTempControl(true);
    refreshUserInfo();
    SetUpButtons();
    ReloadMail();

    CUIManager& windows = TheWindows();
    windows.m_fnLastWindow = ShowOwnBars;
    ShowOwnBars();
    windows.ShowAllMarquee();
    if (UIGamePost::IsDueAtLogin() && !Surroundings::IsTutorialActive())
        if (const auto posters = windows.ShowWindow<UIGamePost>(ShowWindowParam::eMask))
            posters->SettingUI({}, UIGamePost::Mode::Login);
}

void UILobby::SetUpButtons() {
    using enum ShowWindowParam;
    DungeonBtn->onClick += [] { ScreenLinks::Campaign.Open(eMask | eBack | eTopframe); };
    MailBtn->onClick += [] { TheWindows().ShowWindow<UIMailBox>(eMask | eBack); };
    EventBtn->onClick += [] { TheWindows().ShowBulletin(); };
    OptionsBtn->onClick += [] { TheWindows().ShowWindow<UIOption>(eMask); };
    PlayerPanel->onClick += {this, [this] {
                                 if (const auto window = PlayerInfoWindow::Open())
                                     window->RefreshPlayer = {this, &UILobby::refreshUserInfo};
                             }};
}

void UILobby::ShowOwnBars() {
    CUIManager& windows = TheWindows();
    windows.m_fnShowTopFrame.callIfSet(true, CUIManager::mDepth());
    windows.m_fnShowBackButton.callIfSet(false, CUIManager::mDepth());
}

void UILobby::ReloadMail() {
    ThePlayer().LoadMailBox([] {
        TheWindows().UpdateHintUI(HintType::eMail);
        TheWindows().UpdateHintUI(HintType::eSubTopContronl);
    });
}

void UILobby::whenPaused(bool paused) {
    if (!paused) ReloadMail();
}

void UILobby::whenDestroyed() {
    if (instance == this) instance = nullptr;
    // When the game quits, these may have gone first.
    if (const Ref<CUIManager> windows = World::first<CUIManager>()) windows->m_fnLastWindow = nullptr;
    if (const Ref<MainPlayer> player = World::first<MainPlayer>()) player->SetNewLobbyTempControl(false);
}

void UILobby::update() {
    if (TheWindows().getWindowCount() == 0) Main::Instance()->CheckDay();
}

void UILobby::refreshUserInfo() {
    const MainPlayer& player = ThePlayer();
    Avatar->setTexture(LoadIcon(player.GetIcon()));
    PlayerName->setText(player.Username());
    PlayerLevel->setText(concat(player.Level()));
    Experience->setValue(shareOf(0, player.MaxEXP(), player.EXP()));
}
