#pragma once
#include "game/rules/ShopRules.h"
#include "server/Call.h"

// What the item shops and the lottery shop share. The ledger keeps each shop's goods under "shops", by its id and in
// the form in which they are sent.
namespace server::shops {

/// Fills a shop's slots.
using LayOut = void (*)(const Sheet& shop, int shopId, Random& chance);

/// The caller's goods in that shop, laid out anew when one of its refresh times has passed.
Sheet goodsOf(Call& call, int shopId, LayOut layOut);
/// Takes the price of a manual refresh, and lays them out anew. Refuses when the present goods are newer than the
/// parameter "refreshtime", since the player was then told another price.
Sheet refreshByHand(Call& call, int shopId, LayOut layOut);

template<class T> void shuffle(List<T>& items, Random& chance) {
    for (int i = items.size() - 1; i > 0; --i) std::swap(items[i], items[chance.range(0, i + 1)]);
}

} // namespace server::shops
