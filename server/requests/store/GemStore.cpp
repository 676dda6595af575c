#include "game/rules/PurchaseLimit.h"
#include "server/Ledger.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/requests/quests/LevelGifts.h"
#include "server/requests/store/Receipts.h"

#include <chrono>

// What is bought for money. "Server/Store.json" lists the products, and each of its "systems" sells all of them, under
// the id 100 × system + "Number". The ledger's list "records.purchases" holds the "item", "product" and "time" of each.
namespace server::store {

namespace {

/// What an entry may leave out.
ValueMap completed(const ValueMap& entry, int system) {
    const Sheet given(entry);
    ValueMap product{{"ID", 100 * system + given.number("Number")},
                     {"System", system},
                     {"Type", 1},
                     {"Open", 1},
                     {"AddVip", given.number("Amount")},
                     {"IconID", given.text("littleIcon")},
                     {"LimitUI", ""},
                     {"Price", "UI60005"},
                     {"First_Return", "UI60006"},
                     {"title", "StoreBuyTitle"},
                     {"content", "StoreBuyGems"},
                     {"detail", "StoreBuyDetail"}};
    for (const char* number : {"Amount_First", "Free", "VipID", "Version", "LimitType", "LimitCase", "LimitBonus"})
        product[number] = 0;
    for (const auto& [member, value] : entry) product[member] = value;
    return product;
}

/// By id.
const Value& catalogue() {
    static const Value products = [] {
        const Value plan = readContentJson("Server/Store.json");
        ValueMap byId;
        for (const Value& system : plan["systems"].list())
            for (const Value& entry : plan["products"].list()) {
                const Value product = completed(entry.map(), system.integer());
                byId[product["ID"].text()] = product;
            }
        return Value(byId);
    }();
    return products;
}

ValueList& purchasesOf(Call& call) { return partOf(call, "records").list("purchases"); }

std::chrono::sys_days dateOf(std::int64_t unixSeconds) {
    return std::chrono::floor<std::chrono::days>(std::chrono::sys_seconds(std::chrono::seconds(unixSeconds)));
}

std::string calendarText(std::time_t unixSeconds) {
    std::tm fields{};
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", gmtime_r(&unixSeconds, &fields))};
}

/// The first day of the week or month in which purchases count against the limit.
std::chrono::sys_days limitCountsFrom(const PurchaseLimit& limit, std::chrono::sys_days today) {
    if (limit.IsWeekly()) return today - (std::chrono::weekday(today) - std::chrono::Sunday);
    if (limit.IsMonthly()) return today - (std::chrono::year_month_day(today).day() - std::chrono::day(1));
    return {};
}

std::int64_t bonusOf(Call& call, const Sheet& product) {
    const auto term = [&product](const char* member) { return truncateToInt(product.number(member)); };
    const PurchaseLimit limit{term("LimitType"), term("LimitCase"), term("LimitBonus")};
    const int counted = std::ranges::count_if(purchasesOf(call), [&](const Value& purchase) {
        return purchase["item"].integer() == term("ID") &&
               dateOf(purchase["time"].integer()) >= limitCountsFrom(limit, dateOf(call.now()));
    });
    return term("Free") + (limit.StateAfter(counted) == LimitState::InLimit ? limit.bonus : 0);
}

// What has been paid for is handed over, also when it is sold out or its time has run out meanwhile.
ValueMap handOverProduct(Call& call, const Sheet& product) {
    const std::int64_t gems = product.number("Amount"), bonus = bonusOf(call, product);
    purchasesOf(call).add(
        ValueMap{{"item", product.get("ID")}, {"product", product.get("ProductID")}, {"time", call.now()}});
    changeBalance(call, EMoney::eGem, gems);
    give(call, ItemIds::gem, bonus);
    give(call, ItemIds::vipExp, product.number("AddVip"));
    profileOf(call).add("chargeMoney", gems);
    reportPurchase(call, gems);
    if (product.number("VipID") > 0) levelGifts::extendDailyPack(call, product.number("VipID"));
    if (product.number("Version") != 0) partOf(call, "records").list("funds").add(product.get("Version"));
    return {{concat(ItemIds::gem), gems + bonus}};
}

ValueMap handOverGift(Call& call, const Sheet& pack) {
    const ValueMap items = levelGifts::handOver(call, pack);
    reportPurchase(call, pack.number("AddVip"));
    return items;
}

Value getCatalogue(Call&) { return ValueMap{{"IAPData", catalogue()}}; }

Value getPurchases(Call& call) {
    const Sheet counts(ValueMap{});
    ValueList dated;
    for (const Value& purchase : purchasesOf(call)) {
        counts.add(purchase["product"].text(), 1);
        dated.add(
            ValueMap{{"ProductOrder", purchase["item"]}, {"purchasetime", calendarText(purchase["time"].integer())}});
    }
    ValueMap reply{{"buylist", counts.value()}, {"pnumber", dated.size()}, {"plist", dated}};
    int owned = 0;
    for (const auto& [product, count] : counts.entries()) reply[concat(owned++)] = product;
    reply["number"] = owned;
    return reply;
}

// "giftid" is a number for a product of the gem store, and a text for a level gift.
Value verify(Call& call) {
    const ValueMap turnedDown{{"success", false}};
    const std::optional<PracticeOrder> order = orderOf(Sheet(call.body()));
    const Sheet honoured = call.shared("orders");
    if (!order || order->productId.empty() || honoured.has(order->id)) return turnedDown;

    const bool isGift = call.body()["giftid"].isText();
    const Value item =
        isGift ? levelGifts::packOf(call, call.integer("giftid")).value() : catalogue()[call.text("giftid")];
    if (item[isGift ? "GoogleID" : "ProductID"].text() != order->productId) return turnedDown;

    honoured[order->id] = call.accountId();
    const ValueMap rewards = isGift ? handOverGift(call, Sheet(item)) : handOverProduct(call, Sheet(item));
    return withGems(call, {{"success", true},
                           {"productID", order->productId},
                           {"itemid", item["ID"]},
                           {"number", 0},
                           {"orderId", order->id},
                           {"rewardList", toJson(rewards)}});
}

const Routes gemStoreRoutes{
    {"store/getIAPData", getCatalogue}, {"store/getFTRP", getPurchases}, {"store/verify", verify}};

} // namespace

} // namespace server::store
