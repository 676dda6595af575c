#pragma once
#include "game/foundation/time/DateTime.h"

/// A wait as a countdown shows it: "01:02:05". Whole days are left out.
inline std::string ClockText(int seconds) {
    const TimeSpan span = TimeSpan::fromSeconds(seconds);
    return formatText("{0:D2}:{1:D2}:{2:D2}", span.hours(), span.minutes(), span.seconds());
}

/// A long wait: "49:02:05". The hours go past 23.
inline std::string HoursClockText(TimeSpan wait) {
    return formatText("{0:D2}:{1:D2}:{2:D2}", wait.wholeSeconds() / 3600, wait.minutes(), wait.seconds());
}

/// A short wait: "02:05". The minutes go past 59.
inline std::string MinutesAndSeconds(std::int64_t seconds) {
    return formatText("{0:D2}:{1:D2}", seconds / 60, seconds % 60);
}
