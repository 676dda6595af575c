/*
 * Serves the coin, gem and VIP draws, the day's guest and the countdowns. A draw finds the kind
 * asked for, takes the payment, draws the cards, adds the extras and reports to the quests, in
 * that order, so a refusal while paying comes before any card. Cards are booked as they are drawn,
 * and what is booked becomes an entry of the reply list. The waits for free draws are kept through
 * FreeDraws.h, whose waitSecondsOf is defined at the end because the lengths come from this plan.
 */
#include "game/data/DataTypes.h"
#include "game/rules/GachaRules.h"
#include "server/Calendar.h"
#include "server/Notices.h"
#include "server/Progress.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Treasure.h"
#include "server/requests/shops/FreeDraws.h"

// "Server/Gacha.json" names the lists of the table "TreasureList" that each gacha draws from. Its "sureList" gives one
// card of every ten-fold draw, and the guaranteed single gem draw. The VIP gacha has another guest each day, whose
// souls are one of its six cards.
namespace server::shops::gacha {

namespace {

// Read at the first call and then kept as long as the server runs, so a change to the file shows
// only after a restart.
const Value& plan() {
    static const Value loaded = readContentJson("Server/Gacha.json");
    return loaded;
}

// Whatever is neither coin nor gem gets the VIP plan.
const Value& planOf(GachaType type) {
    return plan()[type == GachaType::Coin ? "coin" : type == GachaType::Gem ? "gem" : "vip"];
}

// The day's number modulo the number of guests: with 3 guests, day 10 brings guests[1] and day 11
// guests[2]. The list must not be empty. The picture shown and the souls given agree because both
// come from here.
const Value& guestOfToday(Call& call) {
    const ValueList& guests = plan()["guests"].list();
    return guests[call.today() % guests.size()];
}

// FreeDraw::vip is never the answer: all but coin share the gem wait.
FreeDraw freeDrawOf(GachaType type) { return type == GachaType::Coin ? FreeDraw::coin : FreeDraw::gem; }

// The refusal is a list with one map, the outer shape of a successful reply, and carries the
// details beside its state.
[[noreturn]] void refuseDraw(std::string_view state, ValueMap details = {}) {
    details["State"] = state;
    throw Refusal{ValueList{details}};
}

// Type, count and the use of a ticket must all match one entry of the table. A "Free" request
// matches the kind without a ticket here, and pay tells it apart later.
const GachaKind& askedKind(Call& call, GachaType type) {
    for (const GachaKind& kind : GachaKinds::all)
        if (kind.type == type && kind.count == call.integer("count") &&
            kind.TakesTicket() == (call.text("state") == "Item"))
            return kind;
    refuse(notAllowed);
}

/// The others are open to everybody, as the lobby shows them.
void checkVipGacha(Call& call) {
    if (vipService(call, "LegendGacha") != 1) refuseDraw("A Big Error");
    // The client sends back the "index" it got from checkDailyHero. After a change of day the old
    // one is refused, since the guest on the screen is no longer the one whose souls would be
    // given.
    if (call.wideInteger("index") != call.today()) refuseDraw("Index Error");
}

// Only the coin gacha has a daily limit; the gem gacha is held back by its wait alone.
void useFreeDraw(Call& call, const GachaKind& kind) {
    if (!kind.IsPaidSingle()) refuse(notAllowed);
    const bool isCoin = kind.type == GachaType::Coin;
    // The count goes up first and the new total is compared: with a limit of 5, the fifth passes
    // and the sixth is refused.
    if (isCoin && todayOf(call).add("gachaFree", 1) > setting("GachaNormalFree")) refuseDraw("FreeNormal Error");
    const FreeDraw draw = freeDrawOf(kind.type);
    if (!isWaitOver(call, draw))
        refuseDraw(isCoin ? "FreeNormal TimeError" : "FreeGem TimeError", {{"Timer", secondsUntil(call, draw)}});
    // Must follow the check above, which would otherwise meet the new wait and refuse.
    startWait(call, draw);
}

void pay(Call& call, const GachaKind& kind) {
    if (call.text("state") == "Free") return useFreeDraw(call, kind);
    if (kind.TakesTicket()) return take(call, setting(kind.ticketSetting), 1);
    const int currency = kind.Currency(), price = setting(kind.priceSetting);
    // Asked before taking, so that the client gets this gacha's own state together with its
    // present balances.
    if (amountOf(call, currency) < price)
        refuseDraw(kind.type == GachaType::Coin ? "No Coin" : "No Gem",
                   withGems(call, {{"Coin", amountOf(call, ItemIds::coin)}}));
    take(call, currency, price);
}

/// Books it, and answers its entry of the reply.
Value grant(Call& call, std::string_view state, const std::string& itemId, std::int64_t count) {
    give(call, itemId, count);
    return ValueMap{{"State", state}, {"Item", itemId}, {"Count", count}};
}

Value grantHero(Call& call, const std::string& itemId, int heroId) {
    announce(call, {.kind = NoticeKind::Wish, .heroId = heroId});
    return grant(call, "Hero", itemId, 1);
}

/// A hero whom the player has already comes as souls, and such a skin as gems.
Value drawCard(Call& call, const Value& list) {
    // Ownership is looked up anew for each card, after the earlier cards of the same draw have
    // been booked.
    const TableRow treasure = drawTreasure(tables().mTreasureListTable.GetDataList(valueAs<int>(list)));
    const std::string itemId = idOfTreasure(treasure);
    const TableRow item = itemRow(itemId);
    switch (item.Get("Item_Type", ItemType::None)) {
    case ItemType::HeroCard:
        if (const int heroId = item.Get("Item_ExtentionValue", 0); !ownsHero(call, heroId))
            return grantHero(call, itemId, heroId);
        return grant(call, "HeroChip", item.Get("Item_Combinematerial1", "0"), item.Get("Item_MaterialCount1", 0));
    case ItemType::Skin:
        if (!ownsHero(call, item.Get("Item_SubType", 0))) return grant(call, "Skin", itemId, 1);
        give(call, ItemIds::gem, item.Get("Item_ExtentionValue", 0));
        return grant(call, "SkinChip", itemId, 1);
    default: return grant(call, "Item", itemId, treasure.Get("Drop_MaxCount", 1));
    }
}

// The VIP guest's souls are fixed for the day and come straight from the plan, without a draw from
// the table.
Value drawSureCard(Call& call, GachaType type) {
    if (type != GachaType::Vip) return drawCard(call, planOf(type)["sureList"]);
    const Value& guest = guestOfToday(call);
    return grant(call, "Item", guest["souls"].text(), guest["amount"].integer());
}

/// Counts a single gem draw, and says whether it is the guaranteed one.
bool reachesGuarantee(Call& call) {
    // The total after adding, less one, is the number of draws before this one. It lies in the
    // profile and not in the day's sheet, so the way to the guarantee goes on overnight. Calling
    // this counts a draw, so it may run only once for each.
    const int madeBefore = static_cast<int>(profileOf(call).add("Gachaone", 1)) - 1;
    return DrawsUntilGuarantee(tables().mGachaMoneySure.GetIDList(), madeBefore) == 1;
}

ValueList drawCards(Call& call, const GachaKind& kind) {
    // The order of the conditions matters: reachesGuarantee counts, and is reached for single gem
    // draws only.
    const bool hasSureCard = kind.count > 1 || (kind.IsGemSingle() && reachesGuarantee(call));
    // A place of -1 matches no card. Otherwise one card of the draw is replaced, not added: a
    // ten-fold draw has nine from "list" and one sure card.
    const int surePlace = hasSureCard ? Random::shared().range(0, kind.count) : -1;
    ValueList cards;
    for (int place = 0; place < kind.count; ++place)
        cards.add(place == surePlace ? drawSureCard(call, kind.type) : drawCard(call, planOf(kind.type)["list"]));
    return cards;
}

/// Every draw brings the gacha shop's currency.
void addExtras(Call& call, const GachaKind& kind, ValueList& reply) {
    // The currency's enum number, as text, serves as its item ID.
    const std::string star = concat(static_cast<int>(CurrencyType::GachaCoin));
    const int event = kind.type == GachaType::Vip ? ActivityKinds::VipGacha : ActivityKinds::Gacha, moreStars = 2;
    // Before the bonus it is the plan's number times the cards: 10 for each card makes 100 for
    // ten.
    const int stars =
        withBonus(call, {event, 0, moreStars}, valueAs<int>(planOf(kind.type)["starsForEach"]) * kind.count);
    reply.add(grant(call, kind.type == GachaType::Vip ? "Activity" : "Sure", star, stars));
    if (kind.type != GachaType::Gem || kind.count == 1) return;
    const Value& bonus = plan()["gemTenBonus"];
    reply.add(grant(call, "Activity", bonus["item"].text(), bonus["amount"].integer()));
    // The first entry carries the amount too, so the cards must already be in the reply when the
    // extras are added.
    reply[0].map()["gemTenBonusAmount"] = bonus["amount"];
}

// The type is fixed by the route, not by a field of the request.
template<GachaType type> Value draw(Call& call) {
    const GachaKind& kind = askedKind(call, type);
    if (type == GachaType::Vip) checkVipGacha(call);
    pay(call, kind);
    ValueList reply = drawCards(call, kind);
    addExtras(call, kind, reply);
    // Read after pay, so a free draw just made already shows its new wait and, for coins, the
    // raised count.
    if (kind.IsPaidSingle())
        reply.add(
            ValueMap{{"Time", secondsUntil(call, freeDrawOf(type))}, {"Free", todayOf(call).number("gachaFree")}});
    ReportDraw(kind, [&call](QuestType quest, QuestSystem system, int value) {
        reportProgress(call, quest, static_cast<int>(system), value);
    });
    // Done last because a card may itself have brought gems, which the balance must include.
    reply[0] = withGems(call, reply[0].map());
    return reply;
}

Value checkDailyHero(Call& call) {
    const auto untilDay = [&call](std::int64_t day) { return startOfDay(day) - call.now(); };
    // The setting's end is the next multiple of settingDays: with 7, day 100 gives 100 - 2 + 7 =
    // 105, and day 105 itself gives 112.
    const std::int64_t today = call.today(), settingDays = plan()["settingDays"].integer();
    const Value& guest = guestOfToday(call);
    // Times are sent as seconds from now, so the start of today is zero or negative. The client
    // must return "index" for a VIP draw.
    return ValueList{ValueMap{{"BigIcon", guest["souls"].text()},
                              {"SmallIcon", guest["souls"].text()},
                              {"BigContent", translated(guest["text"], call.text("Language"))},
                              {"BigStartTime", untilDay(today)},
                              {"BigEndTime", untilDay(today + 1)},
                              {"SettingEndTime", untilDay(today - today % settingDays + settingDays)},
                              {"index", today},
                              {"GachaSetting", call.serverUrl() + plan()["banner"].text()}},
                     ValueMap{{"Normal", 0}, {"NormalCount", 0}, {"Gem", plan()["gemTenBonus"]["item"]}}};
}

Value getCountdown(Call& call) {
    ValueMap waits;
    // The lottery's wait is sent here as well, under "4", although its draws are made elsewhere.
    for (const FreeDraw kind : {FreeDraw::coin, FreeDraw::gem, FreeDraw::vip, FreeDraw::lottery})
        waits[concat(static_cast<int>(kind))] = secondsUntil(call, kind);
    return waits;
}

const Routes routes{
    {"gacha/checkdailyhero", checkDailyHero},        {"gacha/getcountdown", getCountdown},
    {"gacha/usenormalgacha", draw<GachaType::Coin>}, {"gacha/usegemgacha", draw<GachaType::Gem>},
    {"gacha/usevipgacha", draw<GachaType::Vip>},
};

} // namespace

} // namespace server::shops::gacha

// The lottery has no part in the gacha plan and takes its wait from the settings. A plan without a
// readable number means no wait.
std::int64_t server::shops::waitSecondsOf(FreeDraw draw) {
    if (draw == FreeDraw::lottery) return setting("BlackShipNormalColddown");
    const engine::Value& plan = gacha::plan()[draw == FreeDraw::coin ? "coin" : draw == FreeDraw::gem ? "gem" : "vip"];
    return plan["freeWaitSeconds"].toInteger().value_or(0);
}
