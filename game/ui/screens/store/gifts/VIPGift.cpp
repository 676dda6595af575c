#include "game/ui/screens/store/gifts/VIPGift.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/player/Player.h"
#include "game/model/quests/NewGuide.h"
#include "game/model/store/GiftsManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/screens/store/OfferPicture.h"
#include "game/ui/screens/store/gifts/GiftOffer.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(VIPGift, Packs, Items, m_Texture, Price, AmountLabel, TimeLabel, btn_Buy, ("private"), m_packs, gift,
         BuyButton, m_nextRefresh)

namespace {

std::string SaleTimeText(const Gift& pack) {
    constexpr int secondsPerDay = 24 * 60 * 60;
    const int seconds = pack.ADTimer() > 0 ? pack.ADTimer() : pack.EndTimer();
    if (seconds <= 0) return Translations::text("UI160005");
    return concat(seconds / secondsPerDay, Translations::text("UI160008"), ' ', ClockText(seconds % secondsPerDay));
}

} // namespace

void VIPGift::Initialize() {
    btn_Buy->onClick += {this, [this] { GiftOffer::Buy(gift, {this, &VIPGift::OnBought}, {this, &VIPGift::BuyOK}); }};
    if (NewGuide::Instance()->IsCurNewGuideType(NewGuide::VipGift)) {
        m_packs.add(Gift::ForNewcomer());
        BuyButton = NewGuideButton::AddNewGuideButton(btn_Buy->object(), "Button", "UIGift", "BuyBtn", m_Panel, false);
    }
    for (const Ref<Gift>& pack : ThePlayer().giftManager->GiftsOnSale())
        if (pack->FakeAmount() != 0) m_packs.add(pack);
    if (!m_packs.empty()) return ClickGift(0);
    TheWindows().ShowAlertKey("UI230024");
    OnClose();
}

void VIPGift::update() {
    if (gift && Clocks::real() >= m_nextRefresh) updatetimer();
}

void VIPGift::ClickGift(int position) {
    gift = m_packs[position];
    Packs->Show<Button>(m_packs.size(), [&](Button& row, int i) {
        row.object().getBelow<Label>()->setText(m_packs[i]->Name);
        row.object().getBelow<OfferPicture>()->Show(m_packs[i]->IconUrl);
        row.setNormalSprite(i == position ? "row_selected" : "row");
        row.onClick.set({this, [this, i] { ClickGift(i); }});
        NewGuideButton::AddNewGuideButton(row.object(), "Button", "UIGift", concat(i));
    });
    m_Texture->Show(gift);
    Items->ShowItems(gift->ItemList);
    Price->setText(concat(gift->Price));
    updatetimer();
}

void VIPGift::updatetimer() {
    m_nextRefresh = Clocks::real() + 1;
    btn_Buy->object().getBelow<Label>()->setText(GiftOffer::ButtonText(*gift));
    AmountLabel->setText(gift->FakeAmount() < 0 ? "" : FillText("UI230026", {{"%num", gift->FakeAmount()}}));
    TimeLabel->setText(gift->NewGuide ? "" : FillText("UI230025", {{"%num", SaleTimeText(*gift)}}));
}

void VIPGift::OnBought() {
    if (isDestroyed()) return;
    if (BuyButton) BuyButton->Next();
    updatetimer();
}

void VIPGift::BuyOK() {
    if (isDestroyed() || gift->FakeAmount() != 0) return;
    m_packs.remove(gift);
    if (m_packs.empty()) OnClose();
    else ClickGift(0);
}
