#include "game/ui/screens/inventory/enhance/EnhancingPage.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/inventory/enhance/FastEnchanceLog.h"
#include "game/ui/screens/inventory/enhance/UIEnchanceAdd.h"

DESCRIBE(EnhancePriceTag, m_Coins, m_Tickets, m_Gems)
DESCRIBE(EnhancingPage, AttrPreview, m_PointObj, FullMark, Attempts, AtTop, m_PointBar, m_PointText, rateLabel,
         m_TicketAmount, m_FastCount, m_UseTicket, m_UseGem, Hammers, NormalPrice, FastPrice, MasterGems, MasterTicket,
         m_NormalButton, m_FastButton, m_MasterButton, m_FastLog, ("private"), order, m_listLog, m_iOldPower, Workshop)

void EnhancePriceTag::Show(std::int64_t coins, int tickets, int gems) {
    const auto write = [](Label& label, std::int64_t amount) {
        label.setText(concat(amount));
        label.object().parent()->setActive(amount > 0);
    };
    write(*m_Coins, coins);
    write(*m_Tickets, tickets);
    write(*m_Gems, gems);
    Rearrange(object());
}

void EnhancingPage::whenCreated() {
    using enum Enhancement::Kind;
    m_NormalButton->onClick += {this, [this] { Enhance(normal); }};
    m_FastButton->onClick += {this, [this] { Enhance(fast); }};
    m_MasterButton->onClick += {this, [this] { Enhance(master); }};
    m_UseTicket->onChange += {this, [this] { OnAidToggled(*m_UseTicket); }};
    m_UseGem->onChange += {this, [this] { OnAidToggled(*m_UseGem); }};
    m_FastLog->onAttemptShown = {this, &EnhancingPage::ShowAfterAttempt};
    m_FastLog->onEnd = {this, &EnhancingPage::EndOfShow};
}

void EnhancingPage::Refresh() {
    order.piece = Workshop->itemNow;
    m_TicketAmount->setText(concat("x", Enhancement::TicketsOwned()));
    CheckHammer();
    _Refresh(order.piece);
}

void EnhancingPage::_Refresh(const Ref<Item>& piece) {
    Enhancement shown = order;
    shown.piece = piece;
    Attempts->setActive(!piece->IsMaxEnchanceLevel());
    AtTop->setActive(piece->IsMaxEnchanceLevel());
    _SetBar(piece->ItemEXP, shown.Step().fullExp);
    _SetCost(shown);
    CheckRate(shown.ChancePercent());
    AttrPreview->setText(ItemLooks::NextLevelSheet(*piece));
}

void EnhancingPage::_SetBar(int exp, int fullExp) {
    m_PointObj->setActive(fullExp != 0);
    if (fullExp == 0) return;
    const int shown = std::min(exp, fullExp);
    m_PointText->setText(concat(Translations::text("UI40032"), " ", shown, "/", fullExp));
    m_PointBar->setFill(static_cast<float>(shown) / static_cast<float>(fullExp));
    FullMark->setActive(shown == fullExp);
}

void EnhancingPage::_SetCost(const Enhancement& shown) {
    using enum Enhancement::Kind;
    const Enhancement::Price one = shown.PriceOf(normal), batch = shown.PriceOf(fast);
    NormalPrice->Show(one.coins, one.tickets, one.gems);
    FastPrice->Show(batch.coins, batch.tickets, batch.gems);
    m_FastCount->setText(FillText("UI40038", {{"%count", shown.AttemptsOf(fast)}}));

    const bool hasTicket = shown.HasMasterTicket();
    MasterGems->setActive(!hasTicket);
    MasterGems->getBelow<Label>()->setText(concat(shown.PriceOf(master).gems));
    SetShown(MasterTicket, hasTicket);
    if (!hasTicket) return;
    const int ticketID = shown.Step().masterTicketID;
    MasterTicket->SetItem(make<Item>(ticketID, ThePlayer().GetItemAmountByID(ticketID)), true);
    MasterTicket->object().find("Name")->get<Label>()->setText(MasterTicket->m_item->ColorName());
}

void EnhancingPage::CheckRate(int percent) {
    rateLabel->setText(concat(percent, "%"));
    rateLabel->setColor(percent >= 80 ? Color::white : percent >= 40 ? Color::yellow : Color::red);
}

void EnhancingPage::CheckHammer() {
    if (ThePlayer().GetItemAmountByID(order.hammer.itemID) == 0) order.hammer = {};
    const List<Enhancement::Hammer> hammers = Enhancement::Hammers();
    for (int i = 0; i < hammers.size(); ++i) {
        const Enhancement::Hammer hammer = hammers[i];
        const int owned = ThePlayer().GetItemAmountByID(hammer.itemID);
        ItemSlot& cell = *Hammers[i];
        cell.SetItem(make<Item>(hammer.itemID, owned));
        cell.Gray(owned == 0, true);
        cell.object().find("Bonus")->get<Label>()->setText(concat("+", hammer.bonusPercent, "%"));
        cell.chooseSprite->setActive(hammer.itemID == order.hammer.itemID);
        cell.chooseRankUp->setActive(hammer.itemID == order.hammer.itemID);

        Button& button = *cell.object().get<Button>();
        button.setUsable(owned > 0);
        button.onClick.set({this, [this, hammer] { UseHammer(hammer); }});
    }
}

void EnhancingPage::UseHammer(const Enhancement::Hammer& hammer) {
    order.hammer = order.hammer.itemID == hammer.itemID ? Enhancement::Hammer() : hammer;
    Refresh();
}

void EnhancingPage::OnAidToggled(const Toggle& changed) {
    // Gems only ever stand in for tickets.
    if (m_UseGem->isOn() && !m_UseTicket->isOn()) {
        if (&changed == m_UseGem.get()) m_UseTicket->setOn(true);
        else m_UseGem->setOn(false);
    }
    order.usesTickets = m_UseTicket->isOn();
    order.usesGems = m_UseGem->isOn();
    _SetCost(order);
}
