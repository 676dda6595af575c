#include "game/ui/screens/store/gifts/UILevelGift.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/model/store/Purchases.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/screens/store/OfferPicture.h"
#include "game/ui/screens/store/StorePrompts.h"
#include "game/ui/screens/store/gifts/LevelGiftOffer.h"

DESCRIBE(UILevelGiftSlot, itemslot, lb_Name, lb_Tip)
DESCRIBE(UILevelGift, btn_buy, titleText, buyTimer, price, lb_vipAdd, popTexture, grid, ("private"), gift,
         m_nextRefresh)

void UILevelGift::Initialize() {
    const PlayerLevelGift& gifts = *ThePlayer().PlayerLevelGiftData;
    gift = gifts.LevelGiftRecord.valueOr(gifts.buyIndex);
    if (!gift) return OnClose();

    titleText->setKey(gift->TitleID);
    popTexture->Show(gift->InventoryIcon);
    price->setText(LevelGiftOffer::PriceText(*gift));
    lb_vipAdd->setText(gift->VIPAdd > 0 ? FillText("UI60009", {{"%int", gift->VIPAdd}}) : "");
    ShowRewards();

    const Action close{this, &CUIWindow::OnClose};
    btn_buy->onClick += {this, [this, close] { LevelGiftOffer::Buy(gift, close); }};
    Purchases::Instance()->onGiftSeen += close;
    StorePrompts::SendPendingReceipts(*this, IAPType::GiftIAP);
}

void UILevelGift::update() {
    if (!gift || Clocks::real() < m_nextRefresh) return;
    m_nextRefresh = Clocks::real() + 1;
    buyTimer->setText(TimeText());
}

void UILevelGift::ShowRewards() {
    const List<Ref<Item>> rewards = LevelGiftOffer::Rewards(*gift);
    grid->Show<UILevelGiftSlot>(rewards.size(), [&](UILevelGiftSlot& row, int i) {
        row.itemslot->SetItem(rewards[i], true);
        row.lb_Name->setText(rewards[i]->Name);
        row.lb_Tip->setText(rewards[i]->EffectInfo);
    });
}

std::string UILevelGift::TimeText() const {
    if (gift->isUnLimit) return Translations::text("UI420003");
    if (gift->HasEnded()) return Translations::text("UI20835");
    const TimeSpan left = LevelGiftOffer::TimeLeft(*gift);
    if (left.days() > 0) return FillText("UI164001", {{"%day", left.days()}});
    const std::string time =
        FillText("UI20826", {{"%hour", left.hours()}, {"%min", left.minutes()}, {"%sec", left.seconds()}});
    return FillText("UI160016", {{"%num", time}});
}
