#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;

/// Offers to sell the items that are good for nothing else. The shop opens it when the bag holds any.
class UIShopOnSell : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Shop/UIShopOnSell";

    void Initialize() override;
    bool OnUndo() override;
    void SellAll();

    Ref<SceneObject> ScrollBroad; ///< lays the rows out in pairs
    Ref<Sprite> Sprite_Equip, background;
    Ref<Label> Label_Price;
    Ref<Button> Btn_Sell;

private:
    static const Type description;

    void SetSellItem();
    void MakeBlock();

    List<Ref<Item>> SellItem;
};
