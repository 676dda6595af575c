#pragma once
#include "game/rules/Currency.h"
#include "game/ui/framework/CUIWindow.h"

class Item;
class ItemSlot;

/// Sells an experience potion that has run out.
class UIHeroBuyEXP : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroBuyEXP";

    void Init(const Ref<Item>& item);
    /// No more than the player can pay for and the bag can hold, but at least one.
    void SetBuyAmount(int amount);

    Ref<ItemSlot> ItemIcon;
    Ref<Label> ItemName, ItemAmount, OnePrice, BuyAmount, AllPrice;
    Ref<Picture> OnePriceIcon, AllPriceIcon;
    Ref<Button> PlusButton, MinusButton, Button10, Button100, ConfirmButton;

private:
    static const Type description;

    int AffordableAmount() const;
    void Buy();

    Ref<Item> m_Item;
    EMoney m_currency = EMoney::eCoin;
    int m_iPrice = 1, m_iBuyAmount = 1;
};
