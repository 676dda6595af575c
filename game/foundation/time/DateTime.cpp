#include "game/foundation/time/DateTime.h"

#include <chrono>
#include <ctime>

namespace {

constexpr std::int64_t daysBeforeUnixEpoch = 719'162;
constexpr std::int64_t unixEpochTicks = daysBeforeUnixEpoch * TimeSpan::ticksPerDay;
constexpr std::int64_t lastCalendarTick = 3'652'059 * TimeSpan::ticksPerDay - 1;

[[noreturn]] void FailOutsideCalendar() { throw Fault("The date is not in the calendar."); }

std::chrono::year_month_day CalendarDayOf(std::int64_t ticks) {
    return std::chrono::sys_days(std::chrono::days(ticks / TimeSpan::ticksPerDay - daysBeforeUnixEpoch));
}

/// In ticks.
std::int64_t DeviceOffsetAt(std::int64_t utcTicks) {
    const std::time_t unixSeconds = utcTicks / TimeSpan::ticksPerSecond - unixEpochTicks / TimeSpan::ticksPerSecond;
    std::tm local{};
    localtime_r(&unixSeconds, &local);
    return local.tm_gmtoff * TimeSpan::ticksPerSecond;
}

/// The earliest and the latest date stand for "never" and "for ever", and stay convertible in every time zone.
DateTime NearestInCalendar(std::int64_t ticks, DateTime::Kind kind) {
    return DateTime::fromTicks(std::clamp<std::int64_t>(ticks, 0, lastCalendarTick), kind);
}

} // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, Kind kind) : kind_(kind) {
    if (day < 1 || day > daysInMonth(year, month)) FailOutsideCalendar();
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) FailOutsideCalendar();
    const std::chrono::sys_days days = std::chrono::year(year) / month / day;
    ticks_ = unixEpochTicks + days.time_since_epoch().count() * TimeSpan::ticksPerDay +
             (hour * 3600 + minute * 60 + second) * TimeSpan::ticksPerSecond;
}

DateTime DateTime::fromTicks(std::int64_t ticks, Kind kind) {
    if (ticks < 0 || ticks > lastCalendarTick) FailOutsideCalendar();
    DateTime date;
    date.ticks_ = ticks;
    date.kind_ = kind;
    return date;
}

DateTime DateTime::unixEpoch() { return fromTicks(unixEpochTicks, Kind::utc); }

DateTime DateTime::latest() { return fromTicks(lastCalendarTick, Kind::unspecified); }

// To the millisecond: the device's clock is a sum of doubles, and its last digits must not decide which second it is.
DateTime DateTime::utcNow() {
    return unixEpoch() + TimeSpan{truncateToInt64(std::round(Clocks::device() * 1000)) * TimeSpan::ticksPerMillisecond};
}

int DateTime::year() const { return static_cast<int>(CalendarDayOf(ticks_).year()); }

int DateTime::month() const { return static_cast<unsigned>(CalendarDayOf(ticks_).month()); }

int DateTime::day() const { return static_cast<unsigned>(CalendarDayOf(ticks_).day()); }

int DateTime::dayOfYear() const { return (*this - DateTime(year(), 1, 1)).days() + 1; }

int DateTime::daysInMonth(int year, int month) {
    if (year < 1 || year > 9999 || month < 1 || month > 12) FailOutsideCalendar();
    return static_cast<unsigned>((std::chrono::year(year) / month / std::chrono::last).day());
}

DateTime DateTime::toUtc() const {
    if (kind_ == Kind::utc) return *this;
    // The offsets of the day before and the day after differ only around a change of the clocks. A time that the
    // change skips is read with the earlier one.
    const std::int64_t before = DeviceOffsetAt(ticks_ - TimeSpan::ticksPerDay);
    const std::int64_t after = DeviceOffsetAt(ticks_ + TimeSpan::ticksPerDay);
    const bool isAfter = !firstPass && DeviceOffsetAt(ticks_ - after) == after;
    return NearestInCalendar(ticks_ - (isAfter ? after : before), Kind::utc);
}

DateTime DateTime::toLocal() const {
    if (kind_ == Kind::local) return *this;
    DateTime local = NearestInCalendar(ticks_ + DeviceOffsetAt(ticks_), Kind::local);
    local.firstPass = local.toUtc() > *this;
    return local;
}

TimeSpan DateTime::deviceOffset() const { return {DeviceOffsetAt(toUtc().ticks_)}; }

DateTime DateTime::plusMonths(int months) const {
    const std::int64_t total = std::int64_t{year()} * 12 + month() - 1 + months;
    const int newYear = static_cast<int>(total / 12), newMonth = static_cast<int>(total % 12) + 1;
    return DateTime(newYear, newMonth, std::min(day(), daysInMonth(newYear, newMonth)), 0, 0, 0, kind_) + timeOfDay();
}
