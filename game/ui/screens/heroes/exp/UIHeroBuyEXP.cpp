#include "game/ui/screens/heroes/exp/UIHeroBuyEXP.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/HeroRequests.h"
#include "game/model/items/Item.h"
#include "game/model/player/money/PlayerWallet.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UIHeroBuyEXP, ItemIcon, ItemName, ItemAmount, OnePrice, BuyAmount, AllPrice, OnePriceIcon, AllPriceIcon,
         PlusButton, MinusButton, Button10, Button100, ConfirmButton, ("private"), m_Item, m_currency, m_iPrice,
         m_iBuyAmount)

void UIHeroBuyEXP::Init(const Ref<Item>& item) {
    const TableRow offer = TheTables().mBuyExpSettingTable.Row(item->tableID);
    m_Item = item;
    m_currency = offer.Get("MoneyType", EMoney::eCoin);
    m_iPrice = std::max(offer.Get("Value", 1), 1);
    const Item currency(PlayerWallet::MoneyTypetoTable(m_currency));
    for (const Ref<Picture>& icon : {OnePriceIcon, AllPriceIcon}) icon->setTexture(LoadIcon(currency.Icon));

    ItemIcon->SetItem(item, false, ItemSlotType::Info);
    ItemName->setText(item->ColorName());
    ItemAmount->setText(FillText("UI80016", {{"%amount", item->Amount}}));
    OnePrice->setText(concat(m_iPrice));
    SetBuyAmount(1);

    for (const auto& [button, step] : {std::pair(PlusButton, 1), {MinusButton, -1}, {Button10, 10}, {Button100, 100}})
        button->onClick += {this, [this, step] { SetBuyAmount(m_iBuyAmount + step); }};
    ConfirmButton->onClick += {this, &UIHeroBuyEXP::Buy};
}

int UIHeroBuyEXP::AffordableAmount() const {
    return truncateToInt(std::int64_t{The<PlayerWallet>().GetMoney(m_currency)} / m_iPrice);
}

void UIHeroBuyEXP::SetBuyAmount(int amount) {
    m_iBuyAmount = std::max(std::min({amount, m_Item->MaxAmount - m_Item->Amount, AffordableAmount()}), 1);
    BuyAmount->setText(concat(m_iBuyAmount));
    AllPrice->setText(concat(std::int64_t{m_iPrice} * m_iBuyAmount));
}

void UIHeroBuyEXP::Buy() {
    if (m_iBuyAmount > AffordableAmount()) return TheWindows().ShowAlertKey("UI1002");
    const auto bought = [this] {
        if (m_Parent) m_Parent->RefreshUI();
        OnClose();
    };
    HeroRequests::BuyExpItem(m_Item->tableID, m_iBuyAmount, WhileConnecting({this, bought}));
}
