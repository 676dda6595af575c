#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Routes.h"
#include "server/requests/quests/Charges.h"

// The list of activities, and the shops that some of them open. The ledger's part "activityShops" holds by shop the
// purchases of its present activity.
namespace server::activities {

namespace {

/// A group shows several activities as one entry.
ValueList groupsOf(Call& call) {
    ValueList groups;
    for (const Value& group : calendarOf(call, "groups")) {
        const Round round = roundOf(call, group);
        groups.add(ValueMap{{"Icon", group["Icon"]},
                            {"Title", group["Title"]},
                            {"Content", group["Content"]},
                            {"StartTime", round.start},
                            {"EndTime", round.end},
                            {"ActivityList", toJson(group["ActivityList"])}});
    }
    return groups;
}

Value getActivities(Call& call) {
    return ValueMap{{"static", ValueList()},
                    {"dynamic", activitiesOf(call)},
                    {"charge", charges::chargesOf(call)},
                    {"chargeGroup", charges::groupsOf(call)},
                    {"group", groupsOf(call)}};
}

/// None when the calendar has no such shop.
Value shopOf(Call& call, std::int64_t shopId) {
    for (const Value& shop : calendarOf(call, "shops"))
        if (shop["ShopID"] == shopId) return shop;
    return {};
}

Sheet purchasesIn(Call& call, const Sheet& activity) {
    return recordOfRound(call, "activityShops", activity.number("Param"), {.number = activity.number("ActivityID")})
        .section("bought");
}

ValueMap offerToSend(std::int64_t shopId, int index, const Value& offer) {
    ValueMap sent{{"ShopID", shopId}, {"Index", index}};
    for (const char* member : {"ItemID", "Amount", "BuyCount"}) sent[member] = offer[member];
    for (int n = 1; const auto& [itemId, amount] : offer["price"].map()) {
        sent[concat("Money", n)] = itemId;
        sent[concat("Price", n++)] = amount;
    }
    return sent;
}

/// All that are open, whichever were asked for.
Value getShops(Call& call) {
    ValueMap names;
    ValueList offers, purchases;
    for (const Sheet& activity : runningActivities(call, {ActivityKinds::ActivityShop})) {
        const std::int64_t shopId = activity.number("Param");
        const Value shop = shopOf(call, shopId);
        if (shop.isNone() || !names.tryAdd(concat(shopId), shop["name"])) continue;
        for (int index = 1; const Value& offer : shop["offers"].list()) offers.add(offerToSend(shopId, index++, offer));
        for (const auto& [index, count] : purchasesIn(call, activity).entries())
            purchases.add(ValueMap{{"ShopID", shopId}, {"Index", valueAs<int>(index)}, {"BuyCount", count}});
    }
    return ValueMap{{"name", names}, {"shop", offers}, {"record", purchases}};
}

Value buyOffer(Call& call) {
    const int shopId = call.amount("shopID"), index = call.amount("index");
    const List<Sheet> running = runningActivities(call, {ActivityKinds::ActivityShop, shopId});
    const Value shop = shopOf(call, shopId);
    if (running.empty() || shop.isNone()) refuse(eventIsOver);
    if (!shop["offers"].list().hasIndex(index - 1)) refuse(notAllowed);

    const Value offer = shop["offers"].list()[index - 1];
    if (purchasesIn(call, running[0]).add(concat(index), 1) > offer["BuyCount"].integer()) refuse(notAllowed);
    for (const auto& [itemId, amount] : offer["price"].map()) take(call, itemId, amount.integer());
    give(call, offer["ItemID"].text(), offer["Amount"].integer());
    return ValueMap();
}

const Routes routes{{"activity/activityall", getActivities},
                    {"activity/activityshop", getShops},
                    {"activity/buyactivityshop", buyOffer}};

} // namespace

} // namespace server::activities
