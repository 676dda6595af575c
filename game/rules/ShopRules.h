#pragma once
#include "game/data/table/KeyedViews.h"
#include "game/rules/Currency.h"

/// The shops, by their rows in the table "ShopSetting".
namespace ShopIds {

inline constexpr int general = 1, lottery = 2, aram = 3, arena = 4, expedition = 5, guild = 6, gacha = 7;

} // namespace ShopIds

/// The places on an item shop's shelf.
inline constexpr int shopSlots = 24;
/// The table "ShopSetting" has the prices of that many manual refreshes, in columns named 1, 2, 3 …
inline constexpr int shopRefreshColumns = 10;

/// One sale takes that many stacks of the items that are only good for selling.
inline constexpr int mostStacksInASale = 8;

/// The item id of a shop's own currency. Its goods may cost others too.
constexpr int CurrencyOfShop(int shopID) {
    switch (shopID) {
    case ShopIds::general:
    case ShopIds::lottery: return ItemIds::gem;
    case ShopIds::aram: return RuleOf(EMoney::eAram).itemID;
    case ShopIds::arena: return RuleOf(EMoney::eArena).itemID;
    case ShopIds::expedition: return RuleOf(EMoney::eExpedition).itemID;
    case ShopIds::guild: return RuleOf(EMoney::eGuild).itemID;
    case ShopIds::gacha: return RuleOf(EMoney::eGacha).itemID;
    default: return ItemIds::coin;
    }
}

/// The row of "system_open_level" that says when an item shop opens.
constexpr std::string_view FeatureOfShop(int shopID) {
    switch (shopID) {
    case ShopIds::aram: return "ARAM";
    case ShopIds::arena: return "PVP";
    case ShopIds::expedition: return "Expedition";
    case ShopIds::guild: return "Guild";
    case ShopIds::gacha: return "Gacha";
    default: return "Shop";
    }
}

/// What a row of `count` units costs. Only the gacha coin shop's prices are those of whole rows.
constexpr int PriceOfRow(int shopID, int unitPrice, int count) {
    return shopID == ShopIds::gacha ? unitPrice : unitPrice * count;
}

struct ShopRefreshPrice {
    int currency; ///< its item id
    int amount;
};

/// The price of the manual refresh with that number, from 1. In the table a positive number is gems, a negative one the
/// shop's own currency, and 0 repeats the price before it.
inline ShopRefreshPrice PriceOfRefresh(GUtTableKey1<int>& shopTable, int shopID, int number) {
    int price = 0;
    for (int column = std::min(number, shopRefreshColumns); column >= 1 && price == 0; --column)
        price = shopTable.GetValue(shopID, engine::concat(column), 0);
    return {price > 0 ? ItemIds::gem : CurrencyOfShop(shopID), std::abs(price)};
}

/// A unit price at a discount's `factor`, rounded down. It counts in whole ten-thousandths, since 29 % of 100 must be
/// 29 however the factor was rounded.
inline int DiscountedPrice(int price, float factor) {
    constexpr int whole = 10000;
    return factor < 1 ? static_cast<int>(std::int64_t{price} * engine::roundHalfAway(factor * whole) / whole) : price;
}

struct ShopLessonRow {
    int sortID;
    std::string_view itemID;
    int amount;
};

/// What the general shop shows during its lesson, whatever the server has laid out.
inline constexpr ShopLessonRow shopLessonRows[] = {{10001, "600011", 5}, {10002, "600007", 3}, {10003, "211001", 1},
                                                   {10004, "402021", 3}, {10005, "212001", 1}, {10006, "214001", 1}};
