#include "game/session/ServerClock.h"

void ServerClock::SetServerTime(std::int64_t timeStamp, std::int64_t utcStamp) {
    Clocks::setServer(utcStamp);
    utcOffsetSeconds = static_cast<double>(timeStamp) - utcStamp;
}

DateTime ServerClock::ToUtcTime(double unixSeconds) {
    constexpr double secondsToYear9000 = 2.2e11;
    return DateTime::unixEpoch() + TimeSpan::fromSeconds(std::clamp(unixSeconds, 0.0, secondsToYear9000));
}

DateTime ServerClock::ToServerTime(double unixSeconds) {
    return DateTime::fromTicks(ToUtcTime(unixSeconds + utcOffsetSeconds).ticks(), DateTime::Kind::unspecified);
}

int ServerClock::SecondsUntilUtc(DateTime end) {
    // Rounding may have added a hair to a wait that has just begun.
    constexpr double hair = 0.001;
    return ceilToInt((end - ServerUtcTime()).totalSeconds() - hair);
}
