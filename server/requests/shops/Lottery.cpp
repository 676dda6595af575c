/*
 * Runs a ring of prizes that are bought strictly in slot order, for gems or as a free draw. The
 * ring is a stored sheet: layOutRing fills it, buyItem empties one slot after another, and a slot
 * with amount 0 is spent. Draws also count towards a bonus, and once it is due no further draw is
 * accepted until getReward has paid it and set the count back.
 */
#include "game/rules/LotteryRules.h"
#include "server/Locks.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Treasure.h"
#include "server/requests/shops/FreeDraws.h"
#include "server/requests/shops/Restocking.h"

namespace server::shops::lottery {

namespace {

using namespace LotteryRules;

constexpr int prizeList = 9011; // in the table "TreasureList"

/// By their weights, so that the rare ones tend to come late.
List<TableRow> drawPrizes(Random& chance) {
    // Drawn rows leave the list, so no row comes twice; the list needs at least prizeCount rows.
    List<TableRow> left = tables().mTreasureListTable.GetDataList(prizeList), prizes;
    while (prizes.size() < prizeCount) prizes.add(left.removeAt(drawTreasurePlace(left, chance)));
    // A card that came last would have nothing to multiply.
    while (IsMultiplierCard(idOfTreasure(prizes.back()))) prizes.insert(0, prizes.removeAt(prizeCount - 1));
    return prizes;
}

/// A slot's number is its place in the order of drawing.
void layOutRing(const Sheet& shop, int, Random& chance) {
    // The uids are the numbers from 1 to prizeCount in random order, independent of the order of
    // drawing.
    List<int> places;
    for (int uid = 1; uid <= prizeCount; ++uid) places.add(uid);
    shuffle(places, chance);
    const List<TableRow> prizes = drawPrizes(chance);
    for (int slot = 1; slot <= prizeCount; ++slot) {
        const TableRow& prize = prizes[slot - 1];
        shop[concat("oid", slot)] = slot;
        shop[concat("uid", slot)] = places[slot - 1];
        shop[concat("itemID", slot)] = idOfTreasure(prize);
        shop[concat("amount", slot)] = prize.Get("Drop_MaxCount", 0);
    }
    const List<int>& layouts = tables().mBlackShopSettingTable.GetIDList();
    shop["TypeID"] = chance.pick(layouts);
    // The way to the bonus goes on across sets.
    shop["rewardid"] = std::max<std::int64_t>(shop.number("rewardid"), 1);
    // Writes the old count back, so that a new sheet has the key too.
    shop["rewardtime"] = shop.number("rewardtime");
}

Sheet ringOf(Call& call) { return goodsOf(call, ShopIds::lottery, layOutRing); }

int bonusOf(const Sheet& ring) { return static_cast<int>(ring.number("rewardid")); }

// If a bonus needs 5 draws, it is due once the fifth has been counted.
bool isBonusDue(const Sheet& ring) {
    return ring.number("rewardtime") >= DrawsForBonus(tables().mBlackShopRewardTable, bonusOf(ring));
}

/// Whether the draw that the client names is the one that comes next.
bool isNextDraw(Call& call, const Sheet& ring) {
    requireOpen(call, "BlackShop");
    const int slot = call.amount("oid");
    // The slot before must be spent. Slot 1 asks for "amount0", which layOutRing never writes.
    // Item and amount must match what the client saw, so a ring laid out anew in between does not
    // sell it another prize.
    return !isBonusDue(ring) && ring.number(concat("amount", slot - 1)) == 0 &&
           ring.number(concat("amount", slot)) == call.amount("amount") &&
           ring.text(concat("itemID", slot)) == call.text("itemid");
}

/// The day's first needs no wait.
void useFreeDraw(Call& call) {
    const std::int64_t number = todayOf(call).add("blackshipFree", 1);
    // With a limit of 3, the second and third need the wait to be over, and the fourth is refused.
    if (number > setting("BlackShipNormalFree") || (number > 1 && !isWaitOver(call, FreeDraw::lottery)))
        refuse(noPlaysLeft);
    // Starts after the first draw too, and the second has to wait for it.
    startWait(call, FreeDraw::lottery);
}

// The IDs of all slots up to this one are gathered because cards drawn earlier may multiply the
// prize: an amount of 5 with a multiplier of 2 gives 10. A multiplier card gives nothing itself,
// but the slot's extra reward comes in either case.
void givePrize(Call& call, const Sheet& ring, int slot) {
    List<std::string> itemIds;
    for (int each = 1; each <= slot; ++each) itemIds.add(ring.text(concat("itemID", each)));
    if (!IsMultiplierCard(itemIds.back()))
        give(call, itemIds.back(), ring.number(concat("amount", slot)) * MultiplierOf(itemIds, slot - 1));
    const TableRow extra = tables().mBlackShopAddRewardTable.Row(slot);
    give(call, extra.Get("ItemID", 0), extra.Get("Amount", 0));
}

Value getBlackShop(Call& call) {
    return ValueMap{{"shopFree", todayOf(call).number("blackshipFree")}, {"shop2", toJson(ringOf(call).value())}};
}

Value checkItem(Call& call) { return ValueMap{{"bResult", isNextDraw(call, ringOf(call))}}; }

Value buyItem(Call& call) {
    const Sheet ring = ringOf(call);
    if (!isNextDraw(call, ring)) return ValueMap{{"bResult", false}};
    const int slot = call.integer("oid");
    // The mere presence of "isfree" counts, not its value. Otherwise the price depends on the
    // slot, with slot 1 at entry 0.
    if (call.has("isfree")) useFreeDraw(call);
    else take(call, ItemIds::gem, settingEntry("BlackShopCost", slot - 1));
    // Must come before the amount is set to 0, since the prize is read from the ring.
    givePrize(call, ring, slot);
    ring[concat("amount", slot)] = 0;
    ring.add("rewardtime", 1);
    reportUse(call, QuestSystem::BlackShop);
    return withGems(call, {{"bResult", true}});
}

Value getReward(Call& call) {
    const Sheet ring = ringOf(call);
    if (!isBonusDue(ring)) return ValueMap{{"bResult", false}};
    const TableRow bonus = tables().mBlackShopRewardTable.Row(bonusOf(ring));
    // Given before "rewardid" moves on to the next bonus.
    give(call, bonus.Get("ItemID", 0), bonus.Get("Amount", 0));
    ring["rewardid"] = BonusAfter(tables().mBlackShopRewardTable, bonusOf(ring));
    ring["rewardtime"] = 0;
    return ValueMap{{"bResult", true}, {"itemid", bonus.Get("ItemID", "0")}, {"amount", bonus.Get("Amount", 0)}};
}

Value refresh(Call& call) {
    requireOpen(call, "BlackShop");
    // The same layout function keeps the bonus and its count, so a bonus already due stays due
    // after a refresh.
    const Sheet ring = refreshByHand(call, ShopIds::lottery, layOutRing);
    return withGems(call, {{"shop2", toJson(ring.value())}});
}

const Routes routes{
    {"blackshop/getBlackShop", getBlackShop}, {"blackshop/checkitem", checkItem},      {"blackshop/buyitem", buyItem},
    {"blackshop/getreward", getReward},       {"blackshop/RefreshBlackShop", refresh},
};

} // namespace

} // namespace server::shops::lottery
