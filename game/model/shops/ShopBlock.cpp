#include "game/model/shops/ShopBlock.h"

#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/rules/ShopRules.h"

ShopBlock::ShopBlock(int shopID, int sortID, const std::string& itemID, int amount) {
    const TableRow row = TheTables().mShopTable.Row(sortID, shopID);
    if (!row || !itemID.starts_with(row.Get("ItemID", ""))) {
        logWarning("Error shopid = ", shopID, " sortid = ", sortID, " itemid = ", itemID);
        return;
    }
    m_iShopID = shopID;
    m_iShopItemID = sortID;
    m_iItemid = itemID;
    m_iAmount = amount;
    MoneyType = row.Get("MoneyType", 0);
    m_iPrice = row.Get("Value", 0);
    MainItem = make<Item>(itemID, row.Get("Amount", 0));
}

ShopBlock::ShopBlock(const Ref<Item>& item) : m_iItemid(item->ID), m_iAmount(item->Amount), MainItem(item) {}

void ShopBlock::ApplyDiscount(float factor) {
    m_iPrice = DiscountedPrice(TheTables().mShopTable.GetValue(m_iShopItemID, m_iShopID, "Value", 0), factor);
}

ShopItem::ShopItem(const Ref<Item>& item, int price) : MainItem(item), ItemName(item->Name), Price(price) {}
