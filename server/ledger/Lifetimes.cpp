#include "server/Lifetimes.h"

#include "server/Ledger.h"

namespace server {

void startLifetimes(Call& call, std::string_view itemId, std::int64_t units) {
    const int lifetimeSeconds = itemRow(itemId).Get("Item_DeleteTime", 0);
    for (; lifetimeSeconds > 0 && units > 0; --units)
        partOf(call, "expiries").list(itemId).add(call.now() + lifetimeSeconds);
}

void endLifetimes(Call& call, std::string_view itemId, std::int64_t units) {
    const Sheet expiries = partOf(call, "expiries");
    if (!expiries.has(itemId)) return;
    ValueList& times = expiries.list(itemId);
    for (; units > 0 && !times.empty(); --units) times.removeAt(0);
    if (times.empty()) expiries.erase(itemId);
}

void chooseUnit(Call& call, std::string_view itemId, std::int64_t time) {
    if (expiriesOf(call, itemId).empty()) return;
    ValueList& times = partOf(call, "expiries").list(itemId);
    const auto distance = [time](const Value& expiry) { return std::abs(expiry.integer() - time); };
    const auto chosen = std::ranges::min_element(times, {}, distance) - times.begin();
    times.insert(0, times.removeAt(static_cast<int>(chosen)));
}

void clearExpired(Call& call) {
    const ValueMap expiries = partOf(call, "expiries").entries();
    for (const auto& [itemId, times] : expiries)
        take(call, itemId, std::ranges::count_if(times.list(), [&](const Value& time) {
                 return call.secondsUntil(time.integer()) == 0;
             }));
}

ValueList expiriesOf(Call& call, std::string_view itemId) {
    const Value& times = partOf(call, "expiries").get(itemId);
    return times.isNone() ? ValueList() : times.list();
}

} // namespace server
