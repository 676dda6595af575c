/*
 * Sells currencies for others, at a price and up to a limit that go by how many exchanges of that
 * currency the day has seen.
 */
#include "server/Ledger.h"
#include "server/Routes.h"
#include "server/Tables.h"

namespace server::exchange {

namespace {

/// The price is that of the day's next exchange of the currency.
Value buyMoney(Call& call) {
    const int currency = call.integer("buytype");
    // The count is raised first and then reduced by one: the day's first exchange reads row 0, and
    // a limit of 3 lets 0, 1 and 2 pass.
    const int made = static_cast<int>(todayOf(call, "exchanges").add(concat(currency), 1)) - 1;
    const TableRow offer = tables().mBuyMoneyTable.Row(currency, made);
    if (!offer) refuse(notAllowed);
    if (made >= vipService(call, concat("CoinRecoveryTime", currency))) refuse(noPlaysLeft);
    take(call, offer.Get("MoneyTypeCost", 0), offer.Get("Cost", 0));
    give(call, currency, offer.Get("Amount", 0));
    return withGems(call, {{"result", true}});
}

Value checkBuyMoney(Call& call) {
    return withGems(call, {{"times", todayOf(call, "exchanges").number(concat(call.integer("buytype")))}});
}

const Routes routes{{"player/BuyMoney", buyMoney}, {"player/checkBuyMoney", checkBuyMoney}};

} // namespace

} // namespace server::exchange
