#pragma once
#include "game/foundation/time/DateTime.h"

/// The server's clock as dates. It runs on through a pause and ignores the device's calendar, so everything that the
/// player waits for is measured by it. `Main` offers it under the same names.
///
/// There are three calendars, and comparing two dates doesn't notice when they are of different ones. Most waits are
/// kept in UTC (`UtcTimeIn`, `UntilUtc`). Whatever an operator dates, such as an activity, a shop's new goods or the
/// game day, goes by the server's calendar (`ServerTime`). What the player reads is in the device's time zone
/// (`ToDeviceTime`).
class ServerClock {
public:
    /// Takes the two stamps of a login reply, in Unix seconds; the first is shifted into the server's time zone.
    static void SetServerTime(std::int64_t timeStamp, std::int64_t utcStamp);

    /// What the server's calendar shows.
    static DateTime ServerTime() { return ToServerTime(Clocks::server()); }
    static DateTime ServerUtcTime() { return ToUtcTime(Clocks::server()); }
    /// How far the server's calendar is ahead of UTC.
    static TimeSpan ServerUtcDiff() { return TimeSpan::fromSeconds(utcOffsetSeconds); }

    /// Dates from the numbers of a reply. Those out of range give the nearest date that there is.
    static DateTime ToUtcTime(double unixSeconds);
    static DateTime ToServerTime(double unixSeconds);
    static DateTime UtcTimeIn(double seconds) { return ToUtcTime(Clocks::server() + seconds); }
    static DateTime ServerTimeIn(double seconds) { return ToServerTime(Clocks::server() + seconds); }
    /// What the device's clock shows when the server's calendar shows `serverTime`.
    static DateTime ToDeviceTime(DateTime serverTime) { return (serverTime - ServerUtcDiff()).toLocal(); }

    /// Nothing once that time has come.
    static TimeSpan UntilUtc(DateTime end) { return std::max(end - ServerUtcTime(), TimeSpan()); }
    /// True once, when what was left of a time has run out. `lasted` belongs to whoever watches it.
    static bool HasJustEnded(TimeSpan left, bool& lasted) {
        const bool lasts = left > TimeSpan();
        return std::exchange(lasted, lasts) && !lasts;
    }
    /// A second that has begun counts whole, so it is 0 only once that time has come. The server refuses whatever is
    /// early.
    static int SecondsUntilUtc(DateTime end);
    /// The date of the game day, which begins at `resetHour`.
    static DateTime GameDayOf(DateTime time, int resetHour) { return (time - TimeSpan::fromHours(resetHour)).date(); }

private:
    static inline double utcOffsetSeconds = 0;
};
