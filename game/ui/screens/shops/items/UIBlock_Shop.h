#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class ItemSlot;
class ShopBlock;

/// A cell of a shop's shelf: one row with its price, which is red when the player can't pay it.
class UIBlock_Shop : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Shop/UIBlock_Shop";

    /// The row must have an item.
    void SetItem(const ShopBlock& row);
    void RedPoint(bool show) { Obj_Redpoint->setActive(show); }
    void SoldOut(bool show) { Obj_SoldOut->setActive(show); }

    Ref<ItemSlot> MainItem;
    Ref<Label> Lb_Price, Lb_ItemName;
    Ref<Sprite> Sp_MoneyType;
    Ref<SceneObject> Obj_SoldOut, Obj_Redpoint;

private:
    static const Type description;

    void ShowPrice(const ShopBlock& row);
};

/// A column of the shelf. It makes its two cells when they are first asked for.
class ShopGridCtrl : public Component {
public:
    /// The upper cell, and the lower.
    Ref<UIBlock_Shop> Item0() { return CellAt(_Item0, 0); }
    Ref<UIBlock_Shop> Item1() { return CellAt(_Item1, -rowDistance); }

    float rowDistance = 210;

private:
    static const Type description;

    Ref<UIBlock_Shop> CellAt(Ref<UIBlock_Shop>& cell, float y);

    Ref<UIBlock_Shop> _Item0, _Item1;
};
