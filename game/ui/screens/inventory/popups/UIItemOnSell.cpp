#include "game/ui/screens/inventory/popups/UIItemOnSell.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/model/items/ItemSale.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(UIItemOnSell, Cell, itemSlot, Label_Item_Name, Label_Item_Number, Label_Sell_Amount, Label_Earn_Money, Btn_Add,
         Btn_Reduce, Btn_Max, Btn_OK, ("private"), TargetItem, sellamount)

void UIItemOnSell::Initialize() {
    Btn_Add->onClick += {this, [this] { SetAmount(sellamount + 1); }};
    Btn_Reduce->onClick += {this, [this] { SetAmount(sellamount - 1); }};
    Btn_Max->onClick += {this, [this] { SetAmount(TargetItem->Amount); }};
    Btn_OK->onClick += {this, &UIItemOnSell::SellItem};
}

void UIItemOnSell::SetItem(const Ref<Item>& item) {
    TargetItem = item;
    Cell->SetItem(item, false, ItemSlotType::Info);
    Label_Item_Name->setText(item->Name);
    Label_Item_Number->setText(FillText("UI50005", {{"%amount", item->Amount}}));
    ReFreshBroad();
}

void UIItemOnSell::SetAmount(int amount) {
    sellamount = std::max(std::min(amount, TargetItem->Amount), 1);
    ReFreshBroad();
}

void UIItemOnSell::ReFreshBroad() {
    const Proceeds proceeds = Proceeds::Of(*TargetItem, sellamount);
    Label_Sell_Amount->setText(concat(sellamount));
    Label_Earn_Money->setText(concat(proceeds.coins));
    SetShown(itemSlot, !proceeds.materials.empty());
    if (!proceeds.materials.empty()) itemSlot->SetItem(proceeds.materials.front(), true);
}

void UIItemOnSell::SellItem() {
    const List<Ref<Item>> materials = Proceeds::Of(*TargetItem, sellamount).materials;
    SellUnits(TargetItem, sellamount, WhileConnecting({this, [this, materials] { SellOK(materials); }}));
}

void UIItemOnSell::SellOK(const List<Ref<Item>>& materials) {
    Leave();
    if (!materials.empty()) TheWindows().ShowRewardDialog("", "", materials, false);
}
