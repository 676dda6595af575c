#include "game/data/DataTypes.h"
#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Treasure.h"
#include "server/Veteran.h"
#include "server/requests/shops/Restocking.h"

namespace server::shops {

namespace {

std::string itemIdOfRow(const TableRow& row) {
    const int tableId = row.Get("ItemID", 0);
    return idWithRank(tableId, itemRow(tableId).Get("Item_Rank", 0));
}

/// Two thirds of the shop's rows in the table, in the table's order and in whole columns of two.
void layOutShelf(const Sheet& shop, int shopId, Random& chance) {
    List<int> rows = tables().mShopTable.GetIDList();
    rows.removeIf([shopId](int row) { return !tables().mShopTable.HasKey(row, shopId); });
    shuffle(rows, chance);
    rows.resize(std::min({rows.size(), (rows.size() + 2) / 3 * 2, shopSlots}));
    std::ranges::sort(rows);
    for (int slot = 1; slot <= shopSlots; ++slot) {
        const int sortId = rows.valueOr(slot - 1);
        const TableRow row = tables().mShopTable.Row(sortId, shopId);
        shop[concat("uid", slot)] = sortId;
        shop[concat("itemID", slot)] = itemIdOfRow(row);
        shop[concat("amount", slot)] = row.Get("Amount", 0);
    }
}

int askedShop(Call& call) {
    const int shopId = call.integer("shop_id");
    if (shopId == ShopIds::lottery || !tables().mShopSettingTable.HasKey(shopId)) refuse(notAllowed);
    return shopId;
}

/// Anybody may look at a shop, but only trade with one that has opened. The gacha's is open to everybody, like the
/// gacha itself.
int askedOpenShop(Call& call) {
    const int shopId = askedShop(call);
    if (shopId != ShopIds::gacha) requireOpen(call, FeatureOfShop(shopId));
    return shopId;
}

Value getShopAll(Call& call) {
    ValueMap shops;
    for (const int id : tables().mShopSettingTable.GetIDList())
        if (id != ShopIds::lottery) shops[concat("shop", id)] = toJson(goodsOf(call, id, layOutShelf).value());
    return shops;
}

Value getShop(Call& call) {
    const int shopId = askedShop(call);
    return ValueMap{{"shopid", shopId}, {"shop", toJson(goodsOf(call, shopId, layOutShelf).value())}};
}

Value refreshShop(Call& call) {
    const int shopId = askedOpenShop(call);
    const Sheet shop = refreshByHand(call, shopId, layOutShelf);
    return withGems(call, {{"shopid", shopId}, {"shop", toJson(shop.value())}});
}

Value handOver(Call& call, const std::string& itemId, int amount) {
    give(call, itemId, amount);
    return withGems(call, {{"bResult", true}, {"itemid", itemId}, {"itemamount", amount}});
}

Value buyItem(Call& call) {
    const int shopId = askedOpenShop(call), amount = call.amount("amount");
    const std::string itemId = call.text("itemid");
    const Sheet shop = goodsOf(call, shopId, layOutShelf);
    for (int slot = 1; slot <= shopSlots; ++slot) {
        if (shop.text(concat("itemID", slot)) != itemId || shop.number(concat("amount", slot)) != amount) continue;
        const TableRow row = tables().mShopTable.Row(static_cast<int>(shop.number(concat("uid", slot))), shopId);
        const int unitPrice = DiscountedPrice(row.Get("Value", 0), shopDiscount(call, shopId));
        take(call, row.Get("MoneyType", 0), PriceOfRow(shopId, unitPrice, amount));
        shop[concat("amount", slot)] = 0;
        return handOver(call, itemId, amount);
    }
    return ValueMap{{"bResult", false}};
}

/// The lesson points at its first row, which is on the house. Whoever takes the lesson again gets on, but gets nothing.
Value buyLessonItem(Call& call) {
    const TableRow row = tables().mShopTable.Row(shopLessonRows[0].sortID, ShopIds::general);
    const bool isFirst = partOf(call, "records").add("shopLessons", 1) == 1;
    return handOver(call, itemIdOfRow(row), isFirst ? row.Get("Amount", 0) : 0);
}

Value sellAll(Call& call) {
    List<std::string> stacks = partOf(call, "bag").entries().keys();
    stacks.removeIf(
        [](const std::string& id) { return itemRow(id).Get("Item_Type", ItemType::None) != ItemType::OnSell; });
    if (stacks.empty()) refuse(tooFewItems);
    stacks.resize(std::min(stacks.size(), mostStacksInASale));
    for (const std::string& id : stacks) {
        const std::int64_t amount = amountOf(call, id);
        take(call, id, amount);
        give(call, ItemIds::coin, amount * itemRow(id).Get("Item_SellPrice", 0));
    }
    return ValueMap();
}

const Routes routes{
    {"shop/getShopAll", getShopAll},         {"shop/getShop", getShop},
    {"shop/RefreshShop", refreshShop},       {"shop/buyitem", buyItem},
    {"shop/buynewguideitem", buyLessonItem}, {"shop/sellallonsell", sellAll},
};

const VeteranShare veteranShare{[](Call& call) {
    constexpr std::int64_t savings = 3000;
    for (int shopId = ShopIds::aram; shopId <= ShopIds::gacha; ++shopId) {
        const int currency = CurrencyOfShop(shopId);
        give(call, currency, std::max<std::int64_t>(savings - amountOf(call, currency), 0));
    }
}};

} // namespace

} // namespace server::shops
