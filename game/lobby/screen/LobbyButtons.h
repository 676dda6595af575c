#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/data/VersionControl.h"
#include "game/foundation/Engine.h"

/// The lobby's feature buttons: what each opens, when it is on show, and the red dots that no kind of hint covers.
///
/// A button is there when the server's switch for its feature is on. While the feature is still locked the button
/// tells when it opens or, with the switch `KRIconVisible`, stays away. The template decides which group it lies in.
class LobbyButtons : public Component {
public:
    void SetupLobbyButton();
    /// Shows the buttons that the player should see now, and lines them up.
    void RefreshLobbyButton();
    void ArrangeGroups();
    /// Shows the button that leads to the arena and to ARAM, whatever the locks say.
    void OpenAramButton();
    /// Takes the first-charge offer away once every top-up activity has counted a purchase.
    void CloseFirstCharge();

    void SetFirstChargeNotify();
    void SetIActivityRedNotifyNotify();
    void SetItemBagHint();

    Ref<Button> BattleBtn, PVPOpenBtn, OtherOpenBtn;
    Ref<Button> HeroesBtn, InventoryBtn, QuestBtn, EnchanceBtn, FurnaceBtn, GoddesBtn, GuildBtn, ChessBoardBtn;
    Ref<Button> Summonbtn, ShopBtn, BlackShopBtn, LeaderBordBtn, GoddnessBtn;
    Ref<Button> FirstChargeBtn, SpecialGift;
    Ref<Button> MailBtn, DailyGiftBtn, SevenGiftBtn, ActivityBtn, ChargePlusBtn, ActivityShopBtn, HeroBackBtn;
    Ref<Button> GiftBtn, LuckyGodBtn, ActivityRankingBtn, EventBtn, OptionsBtn, NaverCafeBtn;
    Ref<GridLayout> TopButtonGroup, TopButtonOption, TopLeftButtonGroup, ModeButtonGroup, BotButtonGrid;

private:
    static const Type description;

    void WireButtons();
    void ShowFeatureButtons();
    void ShowOfferButtons();
    /// By the feature's switch and its lock.
    static void ShowFeature(Button& button, VersionControl serverSwitch, std::string_view feature);

    bool m_firstChargeIsOver = false;
};
