#pragma once
#include "game/foundation/time/DateTime.h"

/// Another machine's clock: the time it last told, carried on by the real clock.
class RemoteDateTime {
public:
    explicit RemoteDateTime(OffsetDateTime time) : lastSynchronizedTime(time) {}

    OffsetDateTime LastSynchronizedTime() const { return lastSynchronizedTime; }
    void SetLastSynchronizedTime(OffsetDateTime time) { *this = RemoteDateTime(time); }
    TimeSpan UtcOffset() const { return lastSynchronizedTime.offset; }

    /// Seconds since it was last told.
    double Timepass() const { return Clocks::real() - lastSynchronizedTimestamp; }
    OffsetDateTime Now() const { return {lastSynchronizedTime.clock + TimeSpan::fromSeconds(Timepass()), UtcOffset()}; }
    /// `Now` in unix seconds.
    std::int64_t TimeStamp() const { return (Now().toUtc() - DateTime::unixEpoch()).wholeSeconds(); }
    /// As the other machine's clock shows that moment.
    OffsetDateTime ConvertUnixTime(std::int64_t unixSeconds) const {
        return OffsetDateTime::at(DateTime::unixEpoch() + TimeSpan::fromSeconds(unixSeconds), UtcOffset());
    }

private:
    OffsetDateTime lastSynchronizedTime;
    double lastSynchronizedTimestamp = Clocks::real();
};
