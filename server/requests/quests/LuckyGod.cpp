#include "server/Calendar.h"
#include "server/Ledger.h"
#include "server/Notices.h"
#include "server/Routes.h"

// The calendar's "luckyGods": a few plays a round, in each of which a stake comes back with a random gain.
namespace server::luckyGod {

namespace {

enum Error { notRunning = 2, noPlayLeft, vipTooLow, tooPoor };

[[noreturn]] void decline(Error error) { refuseWith({{"result", false}, {"error", static_cast<int>(error)}}); }

/// Each round has an id of its own, so that the client counts its plays anew.
std::int64_t idOf(const Value& event, const Round& round) {
    constexpr int eventsPerRound = 100;
    return round.number * eventsPerRound + event["id"].integer();
}

Sheet playsIn(Call& call, const Value& event, const Round& round) {
    return recordOfRound(call, "luckyGod", event["id"].integer(), round);
}

ValueMap playsToSend(const Value& event) {
    ValueMap plays;
    for (int number = 1; const Value& play : event["plays"].list()) {
        ValueMap sent = play.map();
        sent["groupid"] = event["id"];
        sent["currencytype"] = event["currencytype"];
        sent["frequency"] = number;
        plays[concat(number++)] = sent;
    }
    return plays;
}

// Only a login loads these, so the next round is told as well.
Value getEvents(Call& call) {
    ValueMap schedules, groups, made;
    for (const Value& event : calendarOf(call, "luckyGods")) {
        const Round round = roundOf(call, event);
        for (const Round& told : {round, roundOf(call, event, 1)})
            schedules[concat(idOf(event, told))] = ValueMap{{"activityid", idOf(event, told)},
                                                            {"groupid", event["id"]},
                                                            {"starttime", told.start},
                                                            {"endtime", told.end}};
        groups[event["id"].text()] = playsToSend(event);
        made[concat(idOf(event, round))] = playsIn(call, event, round).number("plays");
    }
    return ValueMap{{"schedules", schedules}, {"groupdata", groups}, {"playerData", made}};
}

Value playRound(Call& call, const Value& event, const Round& round) {
    const int times = playsIn(call, event, round).add("plays", 1);
    if (times > event["plays"].list().size()) decline(noPlayLeft);
    const Sheet play(event["plays"].list()[times - 1]);
    const auto slot = static_cast<EMoney>(event["currencytype"].integer());
    if (vipLevel(call) < play.number("restrictionVIP")) decline(vipTooLow);
    const std::int64_t stake = play.number("useamount");
    if (amountOf(call, RuleOf(slot).itemID) < stake) decline(tooPoor);

    const int won =
        Random::shared().range(truncateToInt(play.number("returnmin")), truncateToInt(play.number("returnmax")) + 1);
    // Each balance in one step, as the client sees it: the stake that comes back doesn't count as spent.
    const std::int64_t fromBoughtGems =
        slot == EMoney::eGemfree ? std::max(stake - balance(call, slot), std::int64_t{}) : 0;
    changeBalance(call, EMoney::eGem, -fromBoughtGems);
    changeBalance(call, slot, won - (stake - fromBoughtGems));
    if (slot == EMoney::eGemfree) announce(call, {.kind = NoticeKind::Fortune, .number = won});
    return withGems(call, {{"result", true},
                           {"activityid", idOf(event, round)},
                           {"times", times},
                           {"currencytype", event["currencytype"]},
                           {"usecoin", stake},
                           {"getcoin", won},
                           {"nowcoin", balance(call, slot)}});
}

Value play(Call& call) {
    for (const Value& event : calendarOf(call, "luckyGods"))
        if (const Round round = roundOf(call, event);
            round.isRunning(call) && idOf(event, round) == call.integer("activityid"))
            return playRound(call, event, round);
    decline(notRunning);
}

const Routes routes{{"activity/getluckgoddata", getEvents}, {"activity/playluckgod", play}};

} // namespace

} // namespace server::luckyGod
