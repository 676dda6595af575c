/*
 * Sells coins for gems a limited number of times a day. The request is checked as a whole against
 * the day's offer, then carried out use by use, and the day's "goldHandCount" links the two: it
 * sets both what is left and the deal for the next use.
 */
#include "game/rules/GoldHandsOffer.h"
#include "server/Ledger.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Treasure.h"

namespace server::shops::goldHands {

namespace {

/// The list of the table "TreasureList" whose counts are the critical factors.
constexpr int factorList = 9021;

[[noreturn]] void refuseAs(std::string_view state) { throw Refusal{ValueList{ValueMap{{"State", state}}}}; }

Value useOnce(Call& call) {
    // Counts this use first: after 3 uses, the next gets deal number 4.
    const int use = static_cast<int>(todayOf(call).add("goldHandCount", 1));
    const GoldHandsOffer::Deal deal = GoldHandsOffer::DealOf(tables().mGoldHandsTable, use, playerLevel(call));
    if (amountOf(call, ItemIds::gem) < deal.gems) refuseAs("Not Enough Money");
    const int factor = drawTreasure(tables().mTreasureListTable.GetDataList(factorList)).Get("Drop_MaxCount", 1);
    take(call, ItemIds::gem, deal.gems);
    // A deal of 1000 coins with factor 2 brings 2000.
    give(call, ItemIds::coin, deal.coins * factor);
    return ValueMap{{"Gem", deal.gems}, {"Coin", deal.coins * factor}, {"Cri", factor}};
}

Value exchange(Call& call) {
    const int count = call.amount("count"), made = static_cast<int>(todayOf(call).number("goldHandCount"));
    const GoldHandsOffer offer(tables().mGoldHandsTable, made, vipService(call, "GoldHandCount"), playerLevel(call));
    if (count > offer.usesLeft) refuseAs("Daily Limit");
    // One use at a time needs no VIP service.
    if (count > 1 && (vipService(call, "ManyGoldHand") != 1 || count > offer.batchSize)) refuse(notAllowed);

    ValueList reply;
    for (int i = 0; i < count; ++i) reply.add(useOnce(call));
    reportUse(call, QuestSystem::GoldHands, count);
    // Put in front last, because the coins are known only after the uses.
    reply.insert(
        0, withGems(call,
                    {{"State", "OK"}, {"PlayerSliver", amountOf(call, ItemIds::coin)}, {"PlayerCount", made + count}}));
    return reply;
}

const Routes routes{{"player/goldhands", exchange}};

} // namespace

} // namespace server::shops::goldHands
