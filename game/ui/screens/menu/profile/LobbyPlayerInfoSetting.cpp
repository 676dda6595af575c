#include "game/ui/screens/menu/profile/LobbyPlayerInfoSetting.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/PlayerMessages.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/menu/news/UIGamePost.h"

DESCRIBE(LobbyPlayerInfoSetting)

void LobbyPlayerInfoSetting::Initialize() {
    PlayerInfoWindow::Initialize();
    PostBtn->onClick += ShowPosters;
    ChangeAccountBtn->onClick += {this, &LobbyPlayerInfoSetting::OnChangeAccount};
    BindBtn->object().setActive(TheTables().IsVersionEnable(VersionControl::BindAccount) &&
                                !Main::Instance()->CancelBind);
}

void LobbyPlayerInfoSetting::ShowPosters() {
    CUIManager& windows = TheWindows();
    if (The<PlayerMessages>().GamePostCount() < 1) windows.ShowAlertKey("UI1015");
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
