#pragma once
#include "game/data/DataTypes.h"
#include "game/ui/framework/CUIWindow.h"

class Item;
class ItemSlot;
class ShopBlock;

/// An item with its details, for three uses:
///
///     details    `Init(true)`: no price, and the button only closes it
///     shop       `Init(false)`: the button checks the price and buys the row from the item shop `shopID`
///     elsewhere  the same with `fnOnBuy`, which the button runs instead: the opener checks the price, buys and closes
///
///     if (const auto dialog = TheWindows().ShowWindow<UIShopOnBuyItem>(ShowWindowParam::eMask)) {
///         dialog->Init(false);
///         dialog->SetItem(item, "2", 150, 0);
///         dialog->fnOnBuy = {this, &UIBazaar::Buy};
///     }
class UIShopOnBuyItem : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Shop/UIShopOnBuy";

    /// A `preview` has no price, and its button only closes it.
    void Init(bool preview);
    void SetItem(const ShopBlock& row, int shopID);
    /// `moneyType` is the id of the currency or item that pays for it, and `total` the price of the whole stack.
    void SetItem(const Ref<Item>& item, const std::string& moneyType, int total, int shopID);
    /// Writes how many the player has.
    void setItemNumber(int held);

    /// Hears `true` after a purchase, before the dialog closes.
    Callback<void(bool)> callback;
    /// When it is set, the button runs it in place of the item shops' purchase.
    Action fnOnBuy;
    /// The shop's lesson gives the item away.
    bool isGift = false;

    Ref<ItemSlot> MainItem;
    Ref<Label> ItemName, ItemNumber, ItemCombineNumber, Lb_Describe;
    Ref<Button> Btn_Buy;
    Ref<Label> Label_Buy, Lb_BuyAmount, Lb_BuyPrice;
    Ref<SceneObject> Offer; ///< holds the amount and the price
    Ref<Sprite> Sp_MoneyType;

    // For equipment
    Ref<SceneObject> leftscrollviewpanel;
    List<Ref<Label>> ItemAttr; ///< two pairs of name and value
    Ref<Label> suitNameLabel, Lb_DescribeEquip;
    List<Ref<ItemSlot>> itemSlotList;
    Ref<SceneObject> right, rightbroad; ///< the heroes for whom it is better than what they wear

private:
    static const Type description;

    void MakeBorder(const Item& item);
    void setItemDetial(const AttributeMap& attributes, const Item& item);
    void SetItemSuit(const Item& item);
    void MakeRightBroad(const Item& item);
    void ShowMoneyType();

    void OnBuyButton();
    bool CheckGoldOK() const;
    void BuyItem();
    void buyok();

    bool isDemo = false;
    Ref<Item> TargetItem;
    std::string MoneyType;
    int price = 0, ShopID = 0;
};
