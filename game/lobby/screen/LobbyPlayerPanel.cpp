#include "game/lobby/screen/LobbyPlayerPanel.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/data/CommonData.h"
#include "game/lobby/figures/LobbyCharacter.h"
#include "game/lobby/screen/UILobby.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerAvatar.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/bag/PlayerItemActions.h"
#include "game/ui/framework/labels/ChainUISpriteLabel.h"
#include "game/ui/framework/routing/ScreenLink.h"
#include "game/ui/screens/menu/topbar/BalanceBar.h"
#include "game/ui/screens/team/CalTop3Power.h"

DESCRIBE(LobbyPlayerPanel, UserInfoBtn, lb_VipTensNumber, Icon, Username, Level, expLabel, Top3TeamPower, expSprite,
         VipTensNumber, Balances, go_RuvoCard, go_RuvoCanChangeParticle, btn_RuvoCardF1, btn_RuvoCardLog,
         btn_RuvoCardUse, RuvoCards)

void LobbyPlayerPanel::SetUp() {
    UserInfoBtn->onClick += LobbyFeatures::OnUserInfoClick;
    lb_VipTensNumber->onClick += [] { LobbyFeatures::OnIAPClick(true); };
    SetUpBalances();
    SetUpCards();
}

void LobbyPlayerPanel::SetUpBalances() {
    Balances->AddCoinBtn->onClick += LobbyFeatures::OnGoldHandsClick;
    Balances->AddGemBtn->onClick += [] { LobbyFeatures::OnIAPClick(false); };
    Balances->AddStaminaBtn->onClick += LobbyFeatures::_buyStamina;
    for (const Ref<Button>& offer : {Balances->AddCoinBtn, Balances->AddGemBtn, Balances->AddStaminaBtn})
        offer->object().setActive(!TheTables().IsVersionEnable(VersionControl::ReviewIgnore));

    const auto showInfo = [this] {
        if (!UILobby::Instance()->Onpath()) Balances->ShowStaminaInfo();
    };
    Balances->ShowStaminaInfoBtn->onPress += {this, showInfo};
    Balances->ShowStaminaInfoBtn->onRelease += {Balances, &BalanceBar::CloseStaminaInfo};
}

void LobbyPlayerPanel::SetUpCards() {
    btn_RuvoCardF1->onClick += [] { ScreenLink("UILocal/Prefabs/UIRuvoCardF1").OpenOnce(ShowWindowParam::ePage); };
    btn_RuvoCardLog->onClick += [] { ScreenLink("UILocal/Prefabs/UIRuvoCardLog").OpenOnce(ShowWindowParam::ePage); };
    btn_RuvoCardUse->onClick +=
        {this, [this] { The<PlayerItemActions>().ChangeRuvoCard({this, &LobbyPlayerPanel::ReFreshRuvoCard}); }};
}

void LobbyPlayerPanel::refreshUserInfo() {
    const Player& player = ThePlayer();
    const PlayerLevel& progress = The<PlayerLevel>();
    const float ratio = progress.MaxEXP() > 0 ? shareOf(0, progress.MaxEXP(), progress.EXP()) : 1;
    Username->setText(player.Username());
    Level->setText(concat(player.Level()));
    expLabel->setText(formatText("{0:0}%", ratio * 100));
    expSprite->setValue(ratio);
    Top3TeamPower->setText(concat(Translations::text("UI230050"), CalTop3Power::Total()));
    // Its atlas draws "/" as the VIP sign.
    VipTensNumber->SetText(concat('/', player.VIP()));
    if (const Ref<LobbyMain> town = LobbyMain::Instance(); town && town->MainCharacter)
        town->MainCharacter->SetVIP(player.VIP());
    if (const Ref<Texture> portrait = LoadIcon(The<PlayerAvatar>().GetIcon())) Icon->setTexture(portrait);
    Balances->Refresh();
    ReFreshRuvoCard();
}

void LobbyPlayerPanel::refreshStamina() { Balances->RefreshStamina(); }

void LobbyPlayerPanel::ReFreshRuvoCard() {
    constexpr int cardsToTrade = 4;
    go_RuvoCard->setActive(TheTables().IsVersionEnable(VersionControl::RuvoCard));
    if (!go_RuvoCard->isSwitchedOn()) return;

    const List<int>& cards = The<PlayerItemActions>().RuvocardItemIDList;
    int owned = 0;
    for (int i = 0; i < std::min(cards.size(), RuvoCards.size()); ++i) owned += ShowCard(*RuvoCards[i], cards[i]);
    const bool canTrade = owned == cardsToTrade && cards.size() == cardsToTrade;
    go_RuvoCanChangeParticle->setActive(canTrade);
    btn_RuvoCardUse->setUsable(canTrade);
}

bool LobbyPlayerPanel::ShowCard(SceneObject& cell, int itemID) {
    const Ref<Item> stack = ThePlayer().GetItemByID(itemID);
    const int amount = stack ? stack->Amount : 0;
    cell.findDescendant("Icon")->get<Picture>()->setTexture(
        LoadIcon(TheTables().mItemTable.GetValue(itemID, "Item_Icon", "")));
    cell.findDescendant("Amount")->get<Label>()->setText(concat('x', amount));
    cell.findDescendant("Glow")->setActive(amount > 0);
    return amount > 0;
}
