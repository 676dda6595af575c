#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Routes.h"
#include "server/Tables.h"

// The activities that are always there: gifts for time online, the growth funds, and free stamina. The steps of a tab
// are taken in order, and the ledger keeps the target of the last: "growthFunds" by tab, and "online" for today.
namespace server::builtIn {

namespace {

constexpr int onlineTab = 1;

ValueMap claimRecord(int tab, const Value& lastTarget) { return {{"Type", tab}, {"Parma", 1}, {"Value", lastTarget}}; }

Value getClaims(Call& call) {
    ValueList online, funds;
    if (const Sheet today = todayOf(call, "online"); today.has("claimed"))
        online.add(claimRecord(0, today.get("claimed")));
    for (const auto& [tab, level] : partOf(call, "growthFunds").entries())
        funds.add(claimRecord(valueAs<int>(tab), level));
    return ValueList{Value(online), Value(funds)};
}

/// Pays the step that the request names, when it is the tab's next and `reached` meets its target.
Value claimStep(Call& call, int tab, const Sheet& claims, std::string_view key, std::int64_t reached) {
    const auto targetOf = [](int step) { return tables().mStaticActivityQuestTable.GetValue(step, "TargetValue", 0); };
    const List<int> steps = ActivityRules::StepsOf(tables().mStaticAcivityTabTable.GetValue(tab, "QuestList", ""));
    const auto next = std::ranges::find_if(steps, [&](int step) { return targetOf(step) > claims.number(key); });
    if (next == steps.end() || *next != call.integer("Quest") || reached < targetOf(*next)) refuse(notAllowed);
    claims[key] = targetOf(*next);

    const TableRow step = tables().mStaticActivityQuestTable.Row(*next);
    const int rate = vipLevel(call) >= step.Get("VIP", 0) ? std::max(step.Get("VIPAdditionGiftRate", 0), 1) : 1;
    ValueMap items;
    for (const auto& [itemId, amount] : rewardItems(step.Get("RewardID", 0))) items[itemId] = amount.integer() * rate;
    giveAll(call, items);
    return ValueList{Value(ok()), Value(items)};
}

// The client never tells its count, so all the time since the day's first visit is believed, and a minute more.
Value claimOnlineGift(Call& call) {
    constexpr int graceSeconds = 60;
    const Sheet today = todayOf(call, "online");
    const std::int64_t seconds = today.has("since") ? call.now() - today.number("since") + graceSeconds : 0;
    return claimStep(call, onlineTab, today, "claimed", seconds);
}

bool ownsFund(Call& call, int tab) {
    return partOf(call, "records").list("funds").contains(Value(ActivityRules::GrowthFundSwitch(tab)));
}

Value claimFundStep(Call& call) {
    const int tab = call.integer("Type");
    if (!ownsFund(call, tab)) refuse(notAllowed);
    return claimStep(call, tab, partOf(call, "growthFunds"), concat(tab), playerLevel(call));
}

Value takeStaminaPacks(Call& call) {
    const int packs = call.amount("amount");
    changeResource(call, Resource::freeStamina, -packs);
    const int gain = packs * truncateToInt(setting("FreeStaminaPerPack") * freeStaminaRate(call));
    giveWholeStamina(call, gain);
    return withResource(call, Resource::stamina, withResource(call, Resource::freeStamina, {{"add", gain}}));
}

const Routes routes{{"activity/getstaticactivity", getClaims},
                    {"activity/setonlinetime", claimOnlineGift},
                    {"activity/setgrowmoney", claimFundStep},
                    {"player/freestamina", takeStaminaPacks}};

} // namespace

} // namespace server::builtIn
