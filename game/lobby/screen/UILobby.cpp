#include "game/lobby/screen/UILobby.h"

#include "engine/assets/Preferences.h"
#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/activities/ChargeActivity.h"
#include "game/model/player/MainPlayer.h"
#include "game/startup/Main.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(UILobby, Avatar, PlayerName, PlayerLevel, Experience, Buttons, ("optional"), PVPOpenBtn, ("private"),
         onMissionsDue, joystick, Onpath, ShowMenu2, firstChargeNotify, activityNotify)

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
    if (const Ref<LobbyMain> town = LobbyMain::Instance()) {
        town->EnableJoystick(false);
        town->Hide3DObject(true);
    }
}

void UILobby::UnLockJoyStick() {
    joystick = true;
    if (const Ref<LobbyMain> town = LobbyMain::Instance()) town->EnableJoystick(true);
}

void UILobby::SetItemBagHint() { CUIManager::Instance()->UpdateHintUI(HintType::eItemBag); }

void UILobby::SetGachaHint() { CUIManager::Instance()->UpdateHintUI(HintType::eGacha); }

void UILobby::RefreshTopHints() { CUIManager::Instance()->UpdateHintUI(HintType::eSubTopContronl); }

void UILobby::SetFirstChargeNotify() {
    firstChargeNotify = Preferences::integer("FirstCharge" + Main::PlayerUniqueLabel(), 1) != 0;
}

void UILobby::SetIActivityRedNotifyNotify() {
    activityNotify = Preferences::integer("UIActivityRedNotify" + Main::PlayerUniqueLabel(), 1) != 0;
}

bool UILobby::checkUIActivityRedNotify() {
    SetIActivityRedNotifyNotify();
    return activityNotify && Main::Instance()->ActivityManager->HasListedActivity();
}

void UILobby::whenStarted() {
    MainPlayer& player = *MainPlayer::Instance();
    player.fnUpdateUI += {this, &UILobby::ShowPlayer};
    player.SetNewLobbyTempControl(true);
    ShowPlayer();
}

void UILobby::whenDestroyed() {
    if (instance == this) instance = nullptr;
    // When the game quits, the player may have gone first.
    if (const Ref<MainPlayer> player = World::first<MainPlayer>()) {
        player->fnUpdateUI.removeAllOf(this);
        player->SetNewLobbyTempControl(false);
    }
}

void UILobby::update() {
    if (CUIManager::Instance()->getWindowCount() == 0) Main::Instance()->CheckDay();
}

void UILobby::ShowPlayer() {
    const MainPlayer& player = *MainPlayer::Instance();
    Avatar->setTexture(Resources::load<Texture>("Texture/Icon/" + player.GetIcon()));
    PlayerName->setText(player.Username());
    PlayerLevel->setText(concat(player.Level()));
    Experience->setValue(shareOf(0, player.MaxEXP(), player.EXP()));
}
