#pragma once
#include "game/foundation/time/DateTime.h"

namespace GLib {

/// Between the unix seconds in which the server speaks and the dates of the device.
class GUtTime {
public:
    /// Cut toward zero. A date that isn't UTC is read as the device's time.
    static std::int64_t DataTimeToUnixTime(DateTime dt) { return (dt.toUtc() - DateTime::unixEpoch()).wholeSeconds(); }

    /// In the device's time. Raises a `Fault` outside the years 1 to 9999.
    static DateTime UnixTimeToDateTime(std::int64_t t) {
        return (DateTime::unixEpoch() + TimeSpan::fromSeconds(t)).toLocal();
    }
    static DateTime TimeStampToLocalTime(std::int64_t t) { return UnixTimeToDateTime(t); }
    /// False for 0 and less, which records use for a time that isn't set; `locatime` then stays as it is.
    static bool CTimeToLocalTime(std::int64_t ctime, DateTime& locatime) {
        if (ctime > 0) locatime = UnixTimeToDateTime(ctime);
        return ctime > 0;
    }

    /// The device's time now, in milliseconds and in seconds since the year 1. These are not unix times.
    static std::int64_t GetTimeTickCount() { return DateTime::now().ticks() / TimeSpan::ticksPerMillisecond; }
    static std::int64_t GetTimeStamp() { return DateTime::now().ticks() / TimeSpan::ticksPerSecond; }
};

} // namespace GLib
