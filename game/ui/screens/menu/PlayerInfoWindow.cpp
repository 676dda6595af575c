#include "game/ui/screens/menu/PlayerInfoWindow.h"

#include "engine/device/Device.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/player/ChangeNameManager.h"
#include "game/model/player/MainPlayer.h"
#include "game/startup/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/menu/AccountBinding.h"
#include "game/ui/screens/menu/LobbyPlayerInfoSetting.h"
#include "game/ui/screens/menu/LobbyPlayerInfoSettingLarge.h"
#include "game/ui/screens/menu/LobbySelectIcon.h"
#include "game/ui/screens/menu/UIOption.h"
#include "game/ui/screens/menu/UIOption_Binding.h"

DESCRIBE(PlayerInfoWindow, Icon, PlayerName, PlayerLevel, PlayerEXP, HeroMAXLevel, AccountID, GuildName, GuildID,
         ChangeIconBtn, ChangeNameBtn, OptionBtn, NumInputBtn, PostBtn, BindBtn, ServiceBtn, ChangeAccountBtn,
         ("private"), RefreshPlayer, isChangeAccountBtn)

Ref<PlayerInfoWindow> PlayerInfoWindow::Open() {
    CUIManager& windows = *CUIManager::Instance();
    if (CommonData::Instance()->IsVersionEnable(VersionControl::UseLargeOption))
        return windows.ShowWindow<LobbyPlayerInfoSettingLarge>(ShowWindowParam::eMask);
    return windows.ShowWindow<LobbyPlayerInfoSetting>(ShowWindowParam::eMask);
}

void PlayerInfoWindow::Initialize() {
    ChangeIconBtn->onClick += {this, &PlayerInfoWindow::ShowChangeIconWindow};
    ChangeNameBtn->onClick += {this, &PlayerInfoWindow::AskForName};
    OptionBtn->onClick += [] { CUIManager::Instance()->ShowWindow<UIOption>(ShowWindowParam::eMask); };
    NumInputBtn->onClick += {this, &PlayerInfoWindow::showOptionByNumInput};
    ServiceBtn->onClick += [] { Device::openUrl(CommonData::Instance()->GetSetting("URLService")); };
    if (!Main::Instance()->AllAccountBind()) BindBtn->onClick += {this, &PlayerInfoWindow::ShowBindingWindow};

    const CommonData& data = *CommonData::Instance();
    NumInputBtn->object().setActive(data.IsVersionEnable(VersionControl::PromoCode));
    PostBtn->object().setActive(data.IsVersionEnable(VersionControl::Bulletin));
    ServiceBtn->object().setActive(data.IsVersionEnable(VersionControl::Service));
    ChangeAccountBtn->object().setActive(data.IsVersionEnable(VersionControl::AccountSwitch));

    RefreshUI();
}

void PlayerInfoWindow::RefreshUI() {
    RefreshBindLabel();
    RefreshPlayerInfo();
}

void PlayerInfoWindow::OnDestroy() {
    if (!isChangeAccountBtn && !RefreshPlayer.isOrphaned()) RefreshPlayer.callIfSet();
    CUIWindow::OnDestroy();
}

void PlayerInfoWindow::RefreshPlayerInfo() {
    const MainPlayer& player = *MainPlayer::Instance();
    Icon->setTexture(LoadIcon(player.GetIcon()));
    PlayerName->setText(player.Username());
    PlayerLevel->setText(concat(player.Level()));
    PlayerEXP->setText(concat(player.EXP(), "/", player.MaxEXP()));
    HeroMAXLevel->setText(concat(player.HeroMaxLevel()));
    AccountID->setText(concat(player.AccountID()));
    GuildName->setText(player.GuildName());
    GuildID->setText(concat(player.NowGuildID()));
}

void PlayerInfoWindow::ShowChangeIconWindow() {
    if (const auto chooser = CUIManager::Instance()->ShowWindow<LobbySelectIcon>(ShowWindowParam::eMask))
        chooser->Refresh = {this, &PlayerInfoWindow::RefreshPlayerInfo};
}

void PlayerInfoWindow::showOptionByNumInput() {
    if (const auto options = CUIManager::Instance()->ShowWindow<UIOption>(ShowWindowParam::eMask))
        options->SetOtherPage();
}

void PlayerInfoWindow::RefreshBindLabel() {
    const std::string state = Main::Instance()->AllAccountBind() ? Translations::text("UI30023") : "";
    BindBtn->object().getBelow<Label>()->setText(Translations::text("UI30019") + state);
}

void PlayerInfoWindow::ShowBindingWindow() {
    using enum ShowWindowParam;
    if (Main::Instance()->AllAccountBind()) AccountBinding::ShowBound();
    else if (const auto window = CUIManager::Instance()->ShowWindow<UIOption_Binding>(eMask | eBack))
        window->callback = {this, &PlayerInfoWindow::bindback};
}

void PlayerInfoWindow::bindback(bool /*bound*/) {
    BindBtn->object().setActive(Main::Instance()->AllAccountBind());
    RefreshBindLabel();
}

void PlayerInfoWindow::AskToSwitchAccount(const Action& onConfirmed) {
    CUIManager::Instance()->ShowDialog(Translations::text("UI40021"), Translations::text("UI70016"),
                                       Translations::text("UI14"), Translations::text("UI30035"), onConfirmed);
}

void PlayerInfoWindow::AskForName() {
    const auto prepare = [this](InputDialog& inputdialog) {
        constexpr int fieldLength = 18;
        inputdialog.SetCharacterLimit(fieldLength);
        inputdialog.OKBtn->onClick.set({this, [this, &inputdialog] { CheckName(inputdialog); }});
    };
    CUIManager::Instance()->ShowInputDialog("", "", Translations::text("UI30012"), MainPlayer::Instance()->Username(),
                                            {}, {this, prepare});
}

void PlayerInfoWindow::CheckName(InputDialog& inputdialog) {
    CUIManager& windows = *CUIManager::Instance();
    const std::string name = inputdialog.EnteredText();
    if (const int longest = ChangeNameManager::LongestName(); unitCount(name) > longest)
        return windows.ShowAlertMessage(FillText("UI30017", {{"%amount", longest}}));
    if (CommonData::Instance()->checkBanTextName(name)) return windows.ShowAlertKey("UI30020");
    inputdialog.OnClose();
    OnInputOK(name);
}

void PlayerInfoWindow::OnInputOK(const std::string& name) {
    const MainPlayer& player = *MainPlayer::Instance();
    if (name == player.Username()) return;
    const bool isFree = player.ReNameCount() < 1;
    const int cost = isFree ? 0 : CommonData::Instance()->GetSettingInt("ReNameCost");
    CUIManager::Instance()->ShowDialog("", "", "", FillText(isFree ? "UI30016" : "UI30015", {{"%cost", cost}}),
                                       {this, [this, name, cost] { Rename(name, cost); }});
}

void PlayerInfoWindow::Rename(const std::string& name, int cost) {
    if (!CUIManager::CheckPrice(CurrencyType::Gem, cost)) return;
    MainPlayer& player = *MainPlayer::Instance();
    player.Rename(name, WhileConnecting({this, &PlayerInfoWindow::RefreshPlayerInfo}), MainPlayer::NameKind::later);
}
