#include "game/ui/screens/shops/items/UIShopOnSell.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/quests/NewGuide.h"
#include "game/model/shops/ShopTrade.h"
#include "game/ui/screens/inventory/popups/UIBlock_Item.h"

DESCRIBE(UIShopOnSell, ScrollBroad, Sprite_Equip, background, Label_Price, Btn_Sell, ("private"), SellItem)

void UIShopOnSell::Initialize() {
    Btn_Sell->onClick += {this, &UIShopOnSell::SellAll};
    SellItem = ShopTrade::ItemsForSale();
    SetSellItem();
    MakeBlock();
}

void UIShopOnSell::SetSellItem() {
    for (const Ref<Item>& item : SellItem)
        instantiate(UIBlock_Item::Path, ScrollBroad)->get<UIBlock_Item>()->SetItem(item);
    Label_Price->setText(concat("x [FCE630]", ShopTrade::SellPrice(SellItem)));
}

// The template has room for one line of rows, and anchors the rest to these two.
void UIShopOnSell::MakeBlock() {
    const Ref<GridLayout> grid = ScrollBroad->get<GridLayout>();
    const int furtherLines = (SellItem.size() - 1) / grid->perLine;
    for (const Ref<Sprite>& frame : {Sprite_Equip, background})
        frame->setSize(frame->size() + Vec2{0, grid->cell.y * furtherLines});
}

void UIShopOnSell::SellAll() {
    ShopTrade::SellAll(SellItem, WhileConnecting({this, [this] { OnUndo(); }}));
}

bool UIShopOnSell::OnUndo() {
    OnClose();
    NewGuide::Instance()->CheckType({});
    return true;
}
