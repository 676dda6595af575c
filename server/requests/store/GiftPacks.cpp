#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Routes.h"
#include "server/Tables.h"

// The packs that are sold for gems: the calendar's list "packs", whose purchases count for one round, the VIP packs of
// the table "vip_gift", and the tutorial's. They share one range of ids. The ledger's "records.packs" counts the last
// two.
namespace server::store::packs {

namespace {

constexpr int newcomerPack = -1;

Sheet lastingCounts(Call& call) { return partOf(call, "records").section("packs"); }

Sheet countOfRound(Call& call, const Value& pack) {
    return recordOfRound(call, "packs", pack["Index"].integer(), roundOf(call, pack));
}

Value listPacks(Call& call) {
    ValueList record;
    ValueMap packs;
    for (const auto& [id, count] : lastingCounts(call).entries())
        record.add(ValueMap{{"GiftID", valueAs<int>(id)}, {"Count", count}});
    for (const Value& pack : calendarOf(call, "packs")) {
        const Round round = roundOf(call, pack);
        record.add(ValueMap{{"GiftID", pack["Index"]}, {"Count", countOfRound(call, pack).number("count")}});
        ValueMap sent{{"Name", pack["Name"][call.text("language").starts_with("zh") ? "zh" : "en"]},
                      {"Url", call.serverUrl() + pack["picture"].text()},
                      {"ADStart", round.start - call.now()},
                      {"ADTimer", round.start - call.now()},
                      {"ItemTimer", round.end - call.now()},
                      {"TotalTimer", round.end - round.start},
                      {"Item", attachmentsOf(pack["items"].map())}};
        for (const char* member : {"Index", "Price", "Amount", "VipRequest", "Icon"}) sent[member] = pack[member];
        packs[pack["Index"].text()] = sent;
    }
    return ValueMap{{"Record", record}, {"Gifts", packs}};
}

Value sell(Call& call, std::int64_t price, const ValueMap& items) {
    take(call, ItemIds::gem, price);
    // The client adds the items to these balances.
    const ValueMap reply = withGems(call, {{"ItemDic", items}});
    giveAll(call, items);
    return reply;
}

// The lesson must be able to go on: for a player who is short of gems, and for one who takes it a second time.
Value sellNewcomerPack(Call& call) {
    if (lastingCounts(call).add(concat(newcomerPack), 1) > 1) return sell(call, 0, {});
    return sell(call, std::min<std::int64_t>(setting("NewGuideGiftCost"), amountOf(call, ItemIds::gem)),
                {{settingText("NewGuideGiftReward"), 1}});
}

Value buyPack(Call& call) {
    if (call.integer("index") == newcomerPack) return sellNewcomerPack(call);
    for (const Value& pack : calendarOf(call, "packs")) {
        if (pack["Index"] != call.integer("index")) continue;
        if (!roundOf(call, pack).isRunning(call)) refuse(eventIsOver);
        const std::int64_t limit = pack["Amount"].integer(), count = countOfRound(call, pack).add("count", 1);
        if ((limit >= 0 && count > limit) || vipLevel(call) < pack["VipRequest"].integer()) refuse(notAllowed);
        return sell(call, pack["Price"].integer(), pack["items"].map());
    }
    refuse(notAllowed);
}

Value buyVipPack(Call& call) {
    const TableRow pack = tables().mVIPGiftPackTable.Row(call.integer("index"));
    const std::int64_t count = lastingCounts(call).add(concat(call.integer("index")), 1);
    if (count > pack.Get("Amount", 0) || vipLevel(call) < pack.Get("VIPRequest", 0)) refuse(notAllowed);
    return sell(call, pack.Get("Price", 0), rewardItems(pack.Get("GiftContent", 0)));
}

const Routes giftPackRoutes{
    {"gifts/getgift", listPacks}, {"gifts/buygift", buyPack}, {"gifts/buygiftLocal", buyVipPack}};

} // namespace

} // namespace server::store::packs
