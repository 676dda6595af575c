#include "game/rules/ShopRefresh.h"
#include "server/Ledger.h"
#include "server/Routes.h"
#include "server/Tables.h"

namespace server::shops {

namespace {

constexpr int blackShop = 2, shelfSize = 24;
constexpr int daySeconds = 24 * 3600;

/// The last of the shop's daily refresh times that has passed.
std::int64_t lastRefresh(int shopId, std::int64_t now) {
    std::int64_t last = 0;
    for (const int minute : ShopRefreshMinutes(tables().mShopSettingTable, shopId))
        last = std::max(last, now - (now - minute * 60) % daySeconds);
    return last;
}

void layOutGoods(const Sheet& shop, int shopId, std::int64_t now) {
    List<int> rows = tables().mShopTable.GetIDList();
    rows.removeIf([shopId](int row) { return !tables().mShopTable.HasKey(row, shopId); });
    for (int n = 1; n <= shelfSize; ++n) {
        const int row = rows.hasIndex(n - 1) ? rows[n - 1] : 0;
        shop[concat("uid", n)] = row;
        shop[concat("itemID", n)] = tables().mShopTable.GetValue(row, shopId, "ItemID", "0");
        shop[concat("amount", n)] = tables().mShopTable.GetValue(row, shopId, "Amount", 0);
    }
    shop["manualupdate"] = 1;
    shop["lastupdatetime"] = now;
}

/// As JSON in a text.
std::string contentOf(Call& call, int shopId) {
    if (shopId == blackShop || !tables().mShopSettingTable.HasKey(shopId)) refuse(notAllowed);
    const Sheet shop = partOf(call, "shops").section(concat(shopId));
    if (shop.empty() || shop.number("lastupdatetime") < lastRefresh(shopId, call.now()))
        layOutGoods(shop, shopId, call.now());
    return toJson(shop.value());
}

Value getShopAll(Call& call) {
    ValueMap shops;
    for (const int id : tables().mShopSettingTable.GetIDList())
        if (id != blackShop) shops[concat("shop", id)] = contentOf(call, id);
    return shops;
}

Value getShop(Call& call) {
    return ValueMap{{"shopid", call.integer("shop_id")}, {"shop", contentOf(call, call.integer("shop_id"))}};
}

Value getBlackShop(Call& call) { return ValueMap{{"shopFree", todayOf(call).number("blackshipFree")}}; }

/// The ledger keeps when each of the four kinds of draw is free again.
Value getCountdown(Call& call) {
    ValueMap waits;
    for (const char* kind : {"1", "2", "3", "4"})
        waits[kind] = std::max<std::int64_t>(0, partOf(call, "freeDraws").number(kind) - call.now());
    return waits;
}

const Routes routes{
    {"shop/getShopAll", getShopAll},
    {"shop/getShop", getShop},
    {"blackshop/getBlackShop", getBlackShop},
    {"gacha/getcountdown", getCountdown},
};

} // namespace

} // namespace server::shops
