#include "game/lobby/screen/UILobby.h"

#include "engine/assets/Preferences.h"
#include "engine/widgets/Button.h"
#include "game/startup/Main.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(UILobby, ("optional"), PVPOpenBtn, ("private"), ShowMenu2, firstChargeNotify, activityNotify)

void UILobby::OpenAramButton() {
    if (!PVPOpenBtn || PVPOpenBtn->object().isSwitchedOn()) return;
    PVPOpenBtn->object().setActive(true);
    PVPOpenBtn->setUsable(true);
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

void UILobby::whenDestroyed() {
    if (instance == this) instance = nullptr;
}
