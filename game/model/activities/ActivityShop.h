#pragma once
#include "game/foundation/Engine.h"

class Item;

/// One offer of an activity's shop.
class ActivityShopData : public Record {
public:
    /// The player holds every part of the price.
    bool IsItemEnough() const;

    int m_iShopID = 0;
    int m_iIndex = 0;
    Ref<Item> m_Item;
    int m_iBuyCount = 1;                  ///< how often a player may buy it
    Dictionary<std::string, int> m_Price; ///< by item id
};

/// The exchange shops that are open while an activity runs.
class ActivityShop : public Record {
public:
    /// Some offer, of any shop or of that one, isn't sold out and can be paid.
    bool IsActivityShopHint() const;
    bool IsActivityShopHint(int shopID) const;

    Dictionary<int, List<Ref<ActivityShopData>>> m_ShopData; ///< by shop
    Dictionary<int, Dictionary<int, int>> m_ShopRecord;      ///< the purchases, by shop and index
};
