#include "server/requests/shops/Restocking.h"

#include "game/rules/ShopRefresh.h"
#include "server/Ledger.h"
#include "server/Progress.h"
#include "server/Tables.h"

namespace server::shops {

namespace {

constexpr int shopHasNewGoods = 60037;

/// Every login looks at every shop, so shelves have a chance of their own and leave the shared one where it is.
void restock(Call& call, const Sheet& shop, int shopId, LayOut layOut) {
    std::uint64_t seed = 0;
    for (const std::int64_t part : {call.accountId(), std::int64_t{shopId}, call.now(), shop.number("manualupdate")})
        seed = Random(seed + part).draw();
    Random chance(seed);
    layOut(shop, shopId, chance);
}

} // namespace

Sheet goodsOf(Call& call, int shopId, LayOut layOut) {
    const Sheet shop = partOf(call, "shops").section(concat(shopId));
    const List<int> refreshMinutes = ShopRefreshMinutes(tables().mShopSettingTable, shopId);
    call.limitWait(shop, "lastupdatetime", 0);
    if (shop.empty() || AreNewGoodsDue(refreshMinutes, shop.number("lastupdatetime"), call.now())) {
        shop["manualupdate"] = 1;
        shop["lastupdatetime"] = call.now();
        restock(call, shop, shopId, layOut);
    }
    return shop;
}

Sheet refreshByHand(Call& call, int shopId, LayOut layOut) {
    const Sheet shop = goodsOf(call, shopId, layOut);
    // Later than that is what the player saw before the clock was set back, and it is the same goods.
    if (call.wideInteger("refreshtime") < shop.number("lastupdatetime")) refuse(shopHasNewGoods);
    const int number = static_cast<int>(shop.add("manualupdate", 1)) - 1;
    const ShopRefreshPrice price = PriceOfRefresh(tables().mShopSettingTable, shopId, number);
    take(call, price.currency, price.amount);
    restock(call, shop, shopId, layOut);
    reportUse(call, QuestSystem::RefreshShop);
    return shop;
}

} // namespace server::shops
