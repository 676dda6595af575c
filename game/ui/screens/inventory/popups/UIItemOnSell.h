#pragma once
#include "game/ui/screens/inventory/ItemPopUp.h"

class Item;
class ItemSlot;

/// Sells some units of one item. Whoever opens it has seen to it that the item is neither locked nor worn.
class UIItemOnSell : public ItemPopUp {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/BackPack/UIItemOnSell";

    void Initialize() override;
    /// Its `Amount` is the most that can be sold.
    void SetItem(const Ref<Item>& item);
    void ReFreshBroad();
    void SellItem();

    Ref<ItemSlot> Cell;
    /// What equipment leaves beside the coins.
    Ref<ItemSlot> itemSlot;
    Ref<Label> Label_Item_Name, Label_Item_Number, Label_Sell_Amount, Label_Earn_Money;
    Ref<Button> Btn_Add, Btn_Reduce, Btn_Max, Btn_OK;

private:
    static const Type description;

    void SetAmount(int amount);
    void SellOK(const List<Ref<Item>>& materials);

    Ref<Item> TargetItem;
    int sellamount = 1;
};
