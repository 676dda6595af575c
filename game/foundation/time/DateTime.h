#pragma once
#include "game/foundation/Engine.h"
#include "game/foundation/time/TimeSpan.h"

enum class Weekday { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

/// A date and a time of day as a clock shows them, from the year 1 to 9999; leaving that range raises a `Fault`.
///
/// Comparing and subtracting go by what the clock shows and ignore the kind: to compare moments, bring both sides to
/// UTC or to unix seconds (`GLib::GUtTime`).
class DateTime {
public:
    /// Whose clock it is. A conversion to UTC reads `unspecified` as the device's.
    enum class Kind : std::uint8_t { unspecified, utc, local };

    /// The earliest date, which stands for "never".
    constexpr DateTime() = default;
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, Kind kind = Kind::unspecified);
    /// `ticks` of 100 nanoseconds since the earliest date.
    static DateTime fromTicks(std::int64_t ticks, Kind kind);
    /// 1970-01-01 00:00:00 UTC.
    static DateTime unixEpoch();
    static DateTime latest();

    /// By the device's calendar, which the player can change.
    static DateTime now() { return utcNow().toLocal(); }
    static DateTime utcNow();

    /// Reads "2024-03-09" or "2024/3/9", with or without " 18:30", " 18:30:05" or "T18:30:05.25". A text that ends in
    /// "Z" or in an offset such as "+08:00" names a moment, and gives it in the device's time.
    static std::optional<DateTime> parse(std::string_view text);
    /// Fills in `yyyy`, `yy`, `MM`, `dd`, `HH`, `hh` (1 to 12), `mm`, `ss` and `fff`; a single letter goes without the
    /// leading zero. Everything else stays as it is.
    std::string format(std::string_view pattern = "yyyy-MM-dd HH:mm:ss") const;

    int year() const;
    int month() const;
    int day() const;
    int hour() const { return timeOfDay().hours(); }
    int minute() const { return timeOfDay().minutes(); }
    int second() const { return timeOfDay().seconds(); }
    Weekday weekday() const { return static_cast<Weekday>((ticks_ / TimeSpan::ticksPerDay + 1) % 7); }
    /// From 1.
    int dayOfYear() const;
    static int daysInMonth(int year, int month);
    /// The midnight that begins the day.
    DateTime date() const { return *this - timeOfDay(); }
    TimeSpan timeOfDay() const { return {ticks_ % TimeSpan::ticksPerDay}; }
    std::int64_t ticks() const { return ticks_; }
    Kind kind() const { return kind_; }

    /// Of a local time that comes twice when the clocks go back, the later is meant, unless `toLocal` made it.
    DateTime toUtc() const;
    /// Reads `unspecified` as UTC.
    DateTime toLocal() const;
    /// How far the device's clock is ahead of UTC at this moment.
    TimeSpan deviceOffset() const;

    /// The day of the month stays, as far as the new month has it.
    DateTime plusMonths(int months) const;
    friend DateTime operator+(DateTime date, TimeSpan span) { return fromTicks(date.ticks_ + span.ticks, date.kind_); }
    friend DateTime operator-(DateTime date, TimeSpan span) { return date + -span; }
    friend TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks_ - b.ticks_}; }
    DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
    DateTime& operator-=(TimeSpan span) { return *this = *this - span; }
    friend bool operator==(DateTime a, DateTime b) { return a.ticks_ == b.ticks_; }
    friend auto operator<=>(DateTime a, DateTime b) { return a.ticks_ <=> b.ticks_; }

private:
    std::int64_t ticks_ = 0;
    Kind kind_ = Kind::unspecified;
    bool firstPass = false; ///< a local time that will come again within the hour
};

/// A moment together with the offset from UTC of the clock that shows it.
struct OffsetDateTime {
    DateTime clock;
    TimeSpan offset;

    static OffsetDateTime at(DateTime utc, TimeSpan offset) {
        return {DateTime::fromTicks(utc.ticks() + offset.ticks, DateTime::Kind::unspecified), offset};
    }
    DateTime toUtc() const { return DateTime::fromTicks(clock.ticks() - offset.ticks, DateTime::Kind::utc); }
};

/// Templates and tools see dates as texts.
template<> struct engine::TypeOf<DateTime> {
    static const ValueType value;
};
template<> struct engine::TypeOf<OffsetDateTime> {
    static const ValueType value;
};
