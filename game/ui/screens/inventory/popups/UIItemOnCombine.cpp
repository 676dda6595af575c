#include "game/ui/screens/inventory/popups/UIItemOnCombine.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/PlayerItemUse.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(UIItemOnCombine, Item_Main, Item_Target, Label_ItemName, Label_TargetName, Label_Amount, Label_Error,
         Label_Price, Combine_Success, Combine_Error, Btn_Ok, ("private"), ItemID_Target, Need_Amount)

void UIItemOnCombine::SetMainItem(const Ref<Item>& item) {
    Item_Main->SetItem(item, false, ItemSlotType::Info);
    Label_ItemName->setText(item->Name);
    Label_Price->setText(concat(item->Price_Combine));
    Btn_Ok->setUsable(!item->CombineMaterial.empty());
    if (item->CombineMaterial.empty()) return Label_Amount->setText("Target Item Error");

    ItemID_Target = item->CombineMaterial.keys().front();
    Need_Amount = item->CombineMaterial.at(ItemID_Target);
    Item_Target->SetItem(make<Item>(ItemID_Target, 0));
    Label_TargetName->setText(Item_Target->m_item->Name);
    ShowAmount(*item);
    Btn_Ok->onClick.set({this, [this, item] { OnCombine(item); }});
}

void UIItemOnCombine::ShowAmount(const Item& item) {
    const int owned = ThePlayer().GetItemAmountByID(item.ID);
    Label_Amount->setText(concat(owned, "/", Need_Amount));
    SetShown(Label_Error, owned < Need_Amount);
}

void UIItemOnCombine::OnCombine(const Ref<Item>& item) {
    if (Connecting || !CanPayCoins(*this, item->Price_Combine)) return;
    if (ThePlayer().GetItemAmountByID(item->ID) < Need_Amount) return PlayTweens(*Combine_Error);

    const auto showSuccess = [this, item] {
        PlayTweens(*Combine_Success);
        ShowAmount(*item);
    };
    The<PlayerItemUse>().CombineItem(ItemID_Target, WhileConnecting({this, showSuccess}));
}
