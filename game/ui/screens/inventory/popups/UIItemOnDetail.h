#pragma once
#include "game/ui/screens/inventory/ItemPopUp.h"

class Item;
class ItemSlot;

/// Tells where an item comes from and what it is for, in up to four blocks below one another: its suit, who can use
/// it, where it drops, and what is made of it.
class UIItemOnDetail : public ItemPopUp {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/BackPack/UIItemOnDetail";

    /// Once for each opening.
    void SetMainItem(const Ref<Item>& item);
    /// Also forgets the sweep target that a tap on a place has set.
    bool OnUndo() override;

    Ref<ItemSlot> Main_Item;
    Ref<Label> Label_Name, Label_Suit, Label_Descript;
    /// The blocks' backgrounds. Each has its title and its rows as children, and its origin at its upper left corner.
    Ref<Sprite> Sprite_Suit, Sprite_Hero, Sprite_From, Sprite_Equip;
    List<Ref<ItemSlot>> suitItemSlotList;
    Ref<ScrollView> View;

private:
    static const Type description;

    void MakeBlock();
    void SetSuitEquip();
    // These answer the number of rows that they have added.
    int SetCanUseHero();
    int SetCanDropPlace();
    int SetCanCombineEquipmenet();

    Ref<Item> m_Item;
};
