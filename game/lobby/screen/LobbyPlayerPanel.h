#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class BalanceBar;
class ChainUISpriteLabel;

/// Who the player is and what they own: portrait, level, power, VIP level and balances, and the collection of the four
/// cards that can be traded for a prepaid card.
class LobbyPlayerPanel : public Component {
public:
    void SetUp();
    void refreshUserInfo();
    void refreshStamina();
    void ReFreshRuvoCard();

    Ref<Button> UserInfoBtn, lb_VipTensNumber;
    Ref<Picture> Icon;
    Ref<Label> Username, Level, expLabel, Top3TeamPower;
    Ref<Slider> expSprite;
    Ref<ChainUISpriteLabel> VipTensNumber;
    Ref<BalanceBar> Balances;

    Ref<SceneObject> go_RuvoCard, go_RuvoCanChangeParticle;
    /// The help, the cards that were won, and the trade.
    Ref<Button> btn_RuvoCardF1, btn_RuvoCardLog, btn_RuvoCardUse;
    /// One for each card, with the children "Icon", "Amount" and "Glow".
    List<Ref<SceneObject>> RuvoCards;

private:
    static const Type description;

    void SetUpBalances();
    void SetUpCards();
    /// Says whether the player owns that card.
    static bool ShowCard(SceneObject& cell, int itemID);
};
