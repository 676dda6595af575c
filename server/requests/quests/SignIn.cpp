#include "game/rules/SignInRules.h"
#include "server/Ledger.h"
#include "server/Routes.h"
#include "server/Tables.h"

#include <chrono>

// The sign-in calendar and the newcomer gifts. The ledger's part "signIn" holds by month the states "Date1" to
// "Date31", the paid signs "Count" and all signs "DateCount"; and "GuideGift", the newcomer gifts taken.
namespace server::signIn {

namespace {

/// The month of the game day.
struct Month {
    int year, month, today, dayCount;
    Sheet calendar;

    TableRow giftOf(int day) const { return SignInRules::GiftOf(tables(), year, month, day); }
};

Month monthOf(Call& call) {
    using namespace std::chrono;
    const year_month_day date{sys_days(days(call.today()))};
    const auto number = [](auto part) { return static_cast<int>(static_cast<unsigned>(part)); };
    const int year = static_cast<int>(date.year()), month = number(date.month());
    return {year, month, number(date.day()), number((date.year() / date.month() / last).day()),
            partOf(call, "signIn").section(formatText("{0}-{1:00}", year, month))};
}

Value dailyLogin(Call& call) {
    const Month month = monthOf(call);
    const Sheet today = todayOf(call, "signIn");
    ValueMap reply{{"State", "OK"},
                   {"LoginYear", month.year},
                   {"LoginMonth", month.month},
                   {"Count", month.calendar.number("Count")},
                   {"DateCount", month.calendar.number("DateCount")},
                   {"FirstLogin", today.number("FirstLogin")},
                   {"GuideGift", partOf(call, "signIn").number("GuideGift")},
                   {"GuideState", today.number("GuideState")},
                   {"NewGuidePic1", ""},
                   {"NewGuidePic2", ""}};
    for (int day = 1; day <= 31; ++day) reply[concat("Date", day)] = month.calendar.number(concat("Date", day));
    return reply;
}

/// The player has agreed to a free sign or to a paid one, and gets no other.
void payForSign(Call& call, const Month& month, int day) {
    const Sheet today = todayOf(call, "signIn");
    const bool isFree = today.number("FirstLogin") == 0, isAhead = day > month.today;
    if (call.text("state") != (isFree ? "Normal" : isAhead ? "PreSign" : "OldSign")) refuseAs("Error");
    today["FirstLogin"] = 1;
    if (!isFree)
        take(call, ItemIds::gem, SignInRules::PriceOfSign(tables(), month.calendar.add("Count", 1) - 1, isAhead));
}

Value sign(Call& call) {
    const Month month = monthOf(call);
    const int day = month.calendar.add("DateCount", 1);
    const TableRow gift = month.giftOf(day);
    if (call.integer("dayyear") != month.year || call.integer("daymonth") != month.month || day > month.dayCount ||
        !gift)
        refuseAs("Error");
    payForSign(call, month, day);
    // The client adds the gift to these balances.
    const ValueMap reply = ok(withGems(call));

    const bool hasVip = vipLevel(call) >= gift.Get("VIP", 0);
    month.calendar[concat("Date", day)] = hasVip ? SignInRules::signedInFull : SignInRules::signedWithoutVip;
    give(call, gift.Get("Gift", 0), gift.Get("Count", 0) * (hasVip ? SignInRules::VipRateOf(gift) : 1));
    return reply;
}

/// The VIP shares of the days that were signed before the player had their VIP level.
Value reissueGifts(Call& call) {
    const Month month = monthOf(call);
    ValueList reissued;
    for (int day = 1; day <= month.dayCount; ++day) {
        const TableRow gift = month.giftOf(day);
        const int vip = gift.Get("VIP", 0), share = gift.Get("Count", 0) * (SignInRules::VipRateOf(gift) - 1);
        if (!SignInRules::MayOweVipShare(month.calendar.number(concat("Date", day))) || vip == 0 ||
            vip > vipLevel(call))
            continue;
        month.calendar[concat("Date", day)] = SignInRules::signedInFull;
        give(call, gift.Get("Gift", 0), share);
        reissued.add(ValueMap{
            {"Date", day}, {"State", SignInRules::signedInFull}, {"Item", gift.Get("Gift", "")}, {"Count", share}});
    }
    return reissued;
}

Value giveNewcomerGift(Call& call) {
    const TableRow gift = tables().mnewguidegiftTable.Row(truncateToInt(partOf(call, "signIn").add("GuideGift", 1)));
    if (!gift || todayOf(call, "signIn").add("GuideState", 1) > 1) refuseAs("Already Get");
    giveReward(call, gift.Get("RewardID", 0));
    return ok();
}

const Routes routes{{"player/dailylogin", dailyLogin},
                    {"player/givedailygift", sign},
                    {"player/getreissuegift", reissueGifts},
                    {"player/givenewguidegift", giveNewcomerGift}};

} // namespace

} // namespace server::signIn
