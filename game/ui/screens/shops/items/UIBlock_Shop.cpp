#include "game/ui/screens/shops/items/UIBlock_Shop.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/shops/ShopBlock.h"
#include "game/rules/ShopRules.h"
#include "game/ui/framework/items/CurrencySprite.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/manager/RichText.h"

DESCRIBE(UIBlock_Shop, MainItem, Lb_Price, Lb_ItemName, Sp_MoneyType, Obj_SoldOut, Obj_Redpoint)
DESCRIBE(ShopGridCtrl, rowDistance, ("private"), _Item0, _Item1)

void UIBlock_Shop::SetItem(const ShopBlock& row) {
    const bool isEquipment = row.MainItem->Type == ItemType::NewEquip;
    MainItem->SetItem(row.MainItem, false, isEquipment ? ItemSlotType::Info : ItemSlotType::None, !isEquipment);
    Lb_ItemName->setText(row.MainItem->ColorName());
    SoldOut(row.IsSoldOut());
    ShowPrice(row);
}

void UIBlock_Shop::ShowPrice(const ShopBlock& row) {
    // A table may name the ARAM coin by the number of its shop.
    const int currency = row.MoneyType == ShopIds::aram ? static_cast<int>(CurrencyType::AramCoin) : row.MoneyType;
    const std::string_view sprite = CurrencySprite(currency);
    Sp_MoneyType->setSprite(sprite.empty() ? CurrencySprite(CurrencyType::Coin) : sprite);

    const int total = PriceOfRow(row.m_iShopID, std::max(row.m_iPrice, 0), std::max(row.MainItem->Amount, 1));
    const bool isShort = !sprite.empty() && ThePlayer().GetItemAmountByID(currency) < total;
    Lb_Price->setText(concat(isShort ? RichText::redlb : "", FillText("UI60029", {{"%price", total}})));
}

Ref<UIBlock_Shop> ShopGridCtrl::CellAt(Ref<UIBlock_Shop>& cell, float y) {
    if (cell) return cell;
    cell = instantiate(UIBlock_Shop::Path, &object())->get<UIBlock_Shop>();
    cell->object().setLocalPosition({0, y, 0});
    return cell;
}
