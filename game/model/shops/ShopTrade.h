#pragma once
#include "game/data/DataTypes.h"
#include "game/foundation/Completion.h"
#include "game/rules/ShopRules.h"

class Item;

/// The requests of the item shops. Their replies carry the gems but no other balance, so each takes its price from the
/// player itself, once the server has agreed.
namespace ShopTrade {

struct Purchase {
    int shopID;
    Ref<Item> item; ///< with the count that is bought
    std::string moneyType;
    int price;
    bool isGift = false; ///< what the lesson gives away, which stands on no shelf of the server's
};

/// Buys the whole row that offers the item.
void Buy(const Purchase& purchase, const Completion& done);
/// Has new goods laid out in place of those from `goodsTime`, and puts them into the player's `Shopcontent`.
void Refresh(int shopID, std::int64_t goodsTime, ShopRefreshPrice price, const Completion& done);
/// Asks how often a currency has been bought today.
void CheckBuyMoney(CurrencyType currency, const Callback<void(int times)>& onAnswer, const Completion& done);

/// The stacks of the bag that are only good for selling: as many as one sale takes.
List<Ref<Item>> ItemsForSale();
std::int64_t SellPrice(const List<Ref<Item>>& stacks);
/// Sells what `ItemsForSale` has listed.
void SellAll(const List<Ref<Item>>& stacks, const Completion& done);

} // namespace ShopTrade
