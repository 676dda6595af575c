#pragma once
#include "game/ui/screens/inventory/ItemPopUp.h"

class Item;
class ItemSlot;

/// Makes the item that a stack of shards is for, one at a tap, and stays open for the next.
class UIItemOnCombine : public ItemPopUp {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/BackPack/UIItemOnCombine";

    /// The first entry of its `CombineMaterial` names what is made, and how many of it that takes.
    void SetMainItem(const Ref<Item>& item);
    void OnCombine(const Ref<Item>& item);

    Ref<ItemSlot> Item_Main, Item_Target;
    Ref<Label> Label_ItemName, Label_TargetName, Label_Amount, Label_Error, Label_Price;
    /// Lines that rise and fade.
    Ref<SceneObject> Combine_Success, Combine_Error;
    Ref<Button> Btn_Ok;

private:
    static const Type description;

    void ShowAmount(const Item& item);

    int ItemID_Target = 0, Need_Amount = 0;
};
