#include "server/Call.h"

#include "server/Tables.h"
#include "server/frame/ServerState.h"

namespace server {

void refuse(int errorId) { refuseWith({{"error_id", errorId}}); }

void refuseWithMessage(std::string msg, int errorcode) {
    refuseWith({{"errorcode", errorcode}, {"msg", std::move(msg)}});
}

void refuseWith(ValueMap reply) { throw Refusal{std::move(reply)}; }

void refuseAs(std::string_view state, ValueMap reply) {
    reply["State"] = state;
    refuseWith(std::move(reply));
}

ValueMap ok(ValueMap reply) {
    reply["State"] = "OK";
    return reply;
}

int Call::integer(std::string_view key) const {
    const std::int64_t number = wideInteger(key);
    if (!std::in_range<int>(number)) throw Fault(concat("The parameter \"", key, "\" is out of range."));
    return static_cast<int>(number);
}

int Call::amount(std::string_view key) const {
    if (integer(key) < 1) throw Fault(concat("The parameter \"", key, "\" is below 1."));
    return integer(key);
}

Value Call::json(std::string_view key) const { return member(key).isText() ? *parseJson(text(key)) : member(key); }

Sheet Call::ledgerOf(std::int64_t accountId) const {
    if (accountId == 0) throw Fault("Nobody has logged in.");
    if (!state.accounts.exists(accountId)) throw Fault(concat("There is no account ", accountId, '.'));
    return state.store.open(concat("ledgers/", accountId));
}

Value Call::readLedger(std::int64_t accountId) const {
    return state.accounts.exists(accountId) ? state.store.read(concat("ledgers/", accountId)) : Value();
}

List<std::int64_t> Call::allAccountIds() const { return state.accounts.ids(); }

Sheet Call::shared(std::string_view topic) const { return state.store.open(concat("shared/", topic)); }

std::int64_t Call::now() const { return state.clock.now(); }

void Call::limitWait(const Sheet& part, std::string_view time, std::int64_t mostSeconds) const {
    if (part.number(time) > now() + mostSeconds) part[time] = now() + mostSeconds;
}

std::int64_t Call::today() const { return (now() - setting("DailyResetHour") * secondsPerHour) / secondsPerDay; }

const std::string& Call::serverUrl() const { return state.url; }

const Value& Call::member(std::string_view key) const {
    if (!has(key)) throw Fault(concat("The parameter \"", key, "\" is missing."));
    return params[key];
}

} // namespace server
