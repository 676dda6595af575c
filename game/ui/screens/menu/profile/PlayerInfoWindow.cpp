#include "game/ui/screens/menu/profile/PlayerInfoWindow.h"

#include "engine/device/Device.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/player/ChangeNameManager.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/PlayerProfile.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/menu/binding/AccountBinding.h"
#include "game/ui/screens/menu/binding/UIOption_Binding.h"
#include "game/ui/screens/menu/options/UIOption.h"
#include "game/ui/screens/menu/profile/LobbyPlayerInfoSetting.h"
#include "game/ui/screens/menu/profile/LobbyPlayerInfoSettingLarge.h"
#include "game/ui/screens/menu/profile/LobbySelectIcon.h"

DESCRIBE(PlayerInfoWindow, Icon, PlayerName, PlayerLevel, PlayerEXP, HeroMAXLevel, AccountID, GuildName, GuildID,
         ChangeIconBtn, ChangeNameBtn, OptionBtn, NumInputBtn, PostBtn, BindBtn, ServiceBtn, ChangeAccountBtn,
         ("private"), RefreshPlayer, isChangeAccountBtn)

Ref<PlayerInfoWindow> PlayerInfoWindow::Open() {
    CUIManager& windows = TheWindows();
    if (TheTables().IsVersionEnable(VersionControl::UseLargeOption))
        return windows.ShowWindow<LobbyPlayerInfoSettingLarge>(ShowWindowParam::eMask);
    return windows.ShowWindow<LobbyPlayerInfoSetting>(ShowWindowParam::eMask);
}

void PlayerInfoWindow::Initialize() {
    ChangeIconBtn->onClick += {this, &PlayerInfoWindow::ShowChangeIconWindow};
    ChangeNameBtn->onClick += {this, &PlayerInfoWindow::AskForName};
    OptionBtn->onClick += [] { TheWindows().ShowWindow<UIOption>(ShowWindowParam::eMask); };
    NumInputBtn->onClick += {this, &PlayerInfoWindow::showOptionByNumInput};
    ServiceBtn->onClick += [] { Device::openUrl(TheTables().GetSetting("URLService")); };
    if (!Main::Instance()->AllAccountBind()) BindBtn->onClick += {this, &PlayerInfoWindow::ShowBindingWindow};

    const CommonData& data = TheTables();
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
    const Player& player = ThePlayer();
    const auto& progress = The<class PlayerLevel>(); // a label of the window has that name too
    Icon->setTexture(LoadIcon(The<PlayerAvatar>().GetIcon()));
    PlayerName->setText(player.Username());
    PlayerLevel->setText(concat(player.Level()));
    PlayerEXP->setText(concat(progress.EXP(), "/", progress.MaxEXP()));
    HeroMAXLevel->setText(concat(progress.HeroMaxLevel()));
    AccountID->setText(concat(player.AccountID()));
    GuildName->setText(The<PlayerProfile>().GuildName());
    GuildID->setText(concat(player.NowGuildID()));
}

void PlayerInfoWindow::ShowChangeIconWindow() {
    if (const auto chooser = TheWindows().ShowWindow<LobbySelectIcon>(ShowWindowParam::eMask))
        chooser->Refresh = {this, &PlayerInfoWindow::RefreshPlayerInfo};
}

void PlayerInfoWindow::showOptionByNumInput() {
    if (const auto options = TheWindows().ShowWindow<UIOption>(ShowWindowParam::eMask)) options->SetOtherPage();
}

void PlayerInfoWindow::RefreshBindLabel() {
    const std::string state = Main::Instance()->AllAccountBind() ? Translations::text("UI30023") : "";
    BindBtn->object().getBelow<Label>()->setText(Translations::text("UI30019") + state);
}

void PlayerInfoWindow::ShowBindingWindow() {
    using enum ShowWindowParam;
    if (Main::Instance()->AllAccountBind()) AccountBinding::ShowBound();
    else if (const auto window = TheWindows().ShowWindow<UIOption_Binding>(ePage))
        window->callback = {this, &PlayerInfoWindow::bindback};
}

void PlayerInfoWindow::bindback(bool /*bound*/) {
    BindBtn->object().setActive(Main::Instance()->AllAccountBind());
    RefreshBindLabel();
}

void PlayerInfoWindow::AskToSwitchAccount(const Action& onConfirmed) {
    TheWindows().ShowDialog(Translations::text("UI40021"), Translations::text("UI70016"), Translations::text("UI14"),
                            Translations::text("UI30035"), onConfirmed);
}

void PlayerInfoWindow::AskForName() {
    const auto prepare = [this](InputDialog& inputdialog) {
        constexpr int fieldLength = 18;
        inputdialog.SetCharacterLimit(fieldLength);
        inputdialog.OKBtn->onClick.set({this, [this, &inputdialog] { CheckName(inputdialog); }});
    };
    TheWindows().ShowInputDialog("", "", Translations::text("UI30012"), ThePlayer().Username(), {}, {this, prepare});
}

void PlayerInfoWindow::CheckName(InputDialog& inputdialog) {
    CUIManager& windows = TheWindows();
    const std::string name = inputdialog.EnteredText();
    if (const int longest = ChangeNameManager::LongestName(); unitCount(name) > longest)
        return Alert(FillText("UI30017", {{"%amount", longest}}));
    if (TheTables().checkBanTextName(name)) return windows.ShowAlertKey("UI30020");
    inputdialog.OnClose();
    OnInputOK(name);
}

void PlayerInfoWindow::OnInputOK(const std::string& name) {
    const Player& player = ThePlayer();
    if (name == player.Username()) return;
    const bool isFree = The<PlayerProfile>().ReNameCount() < 1;
    const int cost = isFree ? 0 : TheTables().GetSettingInt("ReNameCost");
    Ask(FillText(isFree ? "UI30016" : "UI30015", {{"%cost", cost}}),
        {this, [this, name, cost] { Rename(name, cost); }});
}

void PlayerInfoWindow::Rename(const std::string& name, int cost) {
    if (!CUIManager::CheckPrice(CurrencyType::Gem, cost)) return;
    The<PlayerProfile>().Rename(name, WhileConnecting({this, &PlayerInfoWindow::RefreshPlayerInfo}),
                                PlayerProfile::NameKind::later);
}
