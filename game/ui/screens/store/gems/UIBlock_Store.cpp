#include "game/ui/screens/store/gems/UIBlock_Store.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/player/money/PlayerStore.h"
#include "game/model/store/Store.h"
#include "game/model/store/VipDailyInfo.h"
#include "game/rules/Currency.h"
#include "game/ui/screens/store/OfferPicture.h"

DESCRIBE(UIBlock_Store, button0, m_ItemTexture, Offer, Lb_Name, Lb_Amount, Lb_Price, Lb_RealPrice, Lb_FirstReturn,
         Lb_LimitTimes, daysLabel, Sp_Daimon, Sp_Addition, Lb_Addition, HavingMonthCard, ("private"), isMonthCard)

void UIBlock_Store::SetItem(const Store& product) {
    Lb_Name->setText(product.Name);
    Lb_Amount->setText(concat(product.Amount + product.Free));
    m_ItemTexture->Show(product.m_littleIcon);
    Lb_RealPrice->setText(product.Price_Real);
    const bool isSoldOut = product.getLimitCase() == LimitState::SoldOut;
    Lb_Price->setKey(isSoldOut ? "UI20702" : "UI190002");
    Offer->setSprite(isSoldOut ? "button_primary_disabled" : "button_primary");
    ShowLimit(product);
    ShowMonthCard(product);
}

void UIBlock_Store::ShowMonthCard(const Store& product) {
    const Ref<VipDailyInfo> card = The<PlayerVip>().VipDailyGift.valueOr(product.VipID);
    isMonthCard = card && card->CanRewardDay() > 0;
    Sp_Daimon->setActive(product.VipID > 0);
    HavingMonthCard->setActive(isMonthCard);
    if (const int gems = VipDailyInfo::RewardList(product.VipID).valueOr(ItemIds::gem); gems > 0)
        Lb_FirstReturn->setText(FillText("StoreMonthCardNote", {{"%gems", gems}}));
    if (isMonthCard) daysLabel->setText(concat(card->CanRewardDay(), " / ", Translations::text("UI380003")));
}

void UIBlock_Store::ShowLimit(const Store& product) {
    const bool isInLimit = product.getLimitCase() == LimitState::InLimit;
    const bool wasBought = The<PlayerStore>().Storecontent.contains(product.m_ProductID);
    Lb_FirstReturn->setText(isInLimit || wasBought ? "" : product.First_Return);
    Sp_Addition->setActive(isInLimit);
    Lb_Addition->setText(product.First_Return.empty() ? Translations::text("StoreLimited") : product.First_Return);
    const bool showsCount = isInLimit && product.m_limit.type != 0;
    Lb_LimitTimes->setText(showsCount ? concat(product.PurchasesLeft(), '/', product.m_limit.count) : "");
}
