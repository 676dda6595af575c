#include "game/ui/screens/store/gems/VipPackPanel.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/Feedback.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/player/Player.h"
#include "game/model/store/GiftsManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/framework/lists/RowPool.h"

DESCRIBE(VipPackPanel, Items, vipGiftName, vipGiftRealPrice, vipGiftOriginPrice, canBuyTimesLabel, Lb_Buy, PriceRedLine,
         btnBuyGift, vipGiftSFX, ("private"), onWantsGems, onBought, gift)

void VipPackPanel::InitVIPGift(int level) {
    const List<Ref<Gift>>& packs = ThePlayer().giftManager->VIPGiftList;
    gift = packs.valueOr(level - 1);
    object().setActive(gift != nullptr);
    if (!gift) return;

    vipGiftName->setText(FillText("UI160009", {{"%num", level}}));
    Items->ShowItems(gift->ItemList);
    vipGiftRealPrice->setText(concat(gift->Price));
    vipGiftOriginPrice->setText(concat(gift->OriginPrice));
    constexpr int digitWidth = 15;
    PriceRedLine->setWidth(digitWidth * vipGiftOriginPrice->text().size());

    const bool isLeft = gift->FakeAmount() > 0;
    canBuyTimesLabel->setText(FillText("UI230026", {{"%num", gift->FakeAmount()}}));
    Lb_Buy->setKey(isLeft ? "UI190002" : "UI190003");
    btnBuyGift->setUsable(isLeft);
    btnBuyGift->onClick.set({this, &VipPackPanel::OnBuyButton});
    const bool isWaiting = isLeft && level <= ThePlayer().VIP();
    vipGiftSFX->setActive(isWaiting);
    btnBuyGift->object().getBelow<CUIHint>(Search::includeInactive)->SetActiveType(isWaiting);
}

void VipPackPanel::OnBuyButton() {
    if (BattleInfo::Instance()->inBattle) TheWindows().ShowAlertKey("UI10011");
    else if (ThePlayer().VIP() < gift->VipRequest) OfferGems("UI20658");
    else Ask(FillText("UI160007", {{"%cost", gift->Price}}), {this, &VipPackPanel::Buy});
}

void VipPackPanel::Buy() {
    if (std::cmp_less(ThePlayer().Gem(), gift->Price)) return OfferGems("UI3002");
    const auto credit = [this, pack = gift] {
        Present::Rewards(pack->buyItemList, {});
        ThePlayer().fnUpdateUI();
        if (!isDestroyed()) onBought.callIfSet();
    };
    gift->BuyGift(Action{this, credit}, true);
}

void VipPackPanel::OfferGems(std::string_view reasonKey) {
    TheWindows().ShowDialog(Translations::text("UI33"), "", "", Translations::text(reasonKey), onWantsGems);
}
