#pragma once
#include "game/foundation/Engine.h"

class Item;

/// One row of a shop's goods. It is bought whole.
class ShopBlock : public Record {
public:
    /// Takes the price and the count from the table "Shop". A row that the table doesn't have with that item is logged,
    /// and stays empty.
    ShopBlock(int shopID, int sortID, const std::string& itemID, int amount);
    /// An item that is only shown.
    explicit ShopBlock(const Ref<Item>& item);

    bool IsSoldOut() const { return m_iAmount < 1; }
    /// Sets the price to that share of the table's, however often it is called.
    void ApplyDiscount(float factor);

    int m_iShopID = 0;
    int m_iShopItemID = 0; ///< its sort id in the table
    std::string m_iItemid;
    int m_iAmount = 0; ///< how many the player may still buy
    int MoneyType = 0; ///< the item id of the currency
    int m_iPrice = 0;  ///< of one unit
    int m_isBlack = 0; ///< the lottery shop's id, for one of its rows
    Ref<Item> MainItem;
};

/// An item with a price.
class ShopItem : public Record {
public:
    ShopItem(const Ref<Item>& item, int price);

    Ref<Item> MainItem;
    std::string ItemName;
    int Price;
};
