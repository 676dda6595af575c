#pragma once
#include "server/frame/Store.h"

namespace server {

/// The machine's time, as orders have moved it. The distance is kept, so that no ledger finds itself in the future
/// after a restart. Setting the machine's clock while the server runs moves nothing, as it doesn't in the game.
class ServerClock {
public:
    explicit ServerClock(Store& store) : store(store) {}

    /// Unix seconds.
    std::int64_t now() const {
        return stoppedAt ? *stoppedAt : machineTime() + store.read("clock")["ahead"].toInteger().value_or(0);
    }
    void set(std::int64_t unixSeconds) {
        store.open("clock")["ahead"] = unixSeconds - machineTime();
        if (stoppedAt) stoppedAt = unixSeconds;
    }
    /// From now on only `set` moves it.
    void stop() { stoppedAt = now(); }

private:
    std::int64_t machineTime() const { return truncateToInt64(startedAt + Clocks::real()); }

    const double startedAt = Clocks::device() - Clocks::real();
    Store& store;
    std::optional<std::int64_t> stoppedAt;
};

} // namespace server
