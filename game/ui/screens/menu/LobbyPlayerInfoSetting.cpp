#include "game/ui/screens/menu/LobbyPlayerInfoSetting.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/MainPlayer.h"
#include "game/startup/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/menu/UIGamePost.h"

DESCRIBE(LobbyPlayerInfoSetting)

void LobbyPlayerInfoSetting::Initialize() {
    PlayerInfoWindow::Initialize();
    PostBtn->onClick += ShowPosters;
    ChangeAccountBtn->onClick += {this, &LobbyPlayerInfoSetting::OnChangeAccount};
    BindBtn->object().setActive(CommonData::Instance()->IsVersionEnable(VersionControl::BindAccount) &&
                                !Main::Instance()->CancelBind);
}

void LobbyPlayerInfoSetting::ShowPosters() {
    CUIManager& windows = *CUIManager::Instance();
    if (MainPlayer::Instance()->GamePostCount() < 1) windows.ShowAlertKey("UI1015");
    else if (const auto posters = windows.ShowWindow<UIGamePost>(ShowWindowParam::eMask))
        posters->SettingUI({}, UIGamePost::Mode::Browse);
}

// A guest's saved login may be the only way into the account, so one stray tap must not discard it.
void LobbyPlayerInfoSetting::OnChangeAccount() {
    if (Main::IsEmptyBindID()) AskToSwitchAccount({this, &LobbyPlayerInfoSetting::switchAccount});
    else switchAccount();
}

void LobbyPlayerInfoSetting::switchAccount() {
    isChangeAccountBtn = true;
    Main::Instance()->SwitchAccount(Main::Bindings::keep);
}
