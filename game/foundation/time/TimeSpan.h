#pragma once
#include "engine/core/maths/Numbers.h"

#include <compare>

/// A length of time, positive or negative.
struct TimeSpan {
    static constexpr std::int64_t ticksPerMillisecond = 10'000, ticksPerSecond = 1000 * ticksPerMillisecond,
                                  ticksPerMinute = 60 * ticksPerSecond, ticksPerHour = 60 * ticksPerMinute,
                                  ticksPerDay = 24 * ticksPerHour;

    std::int64_t ticks = 0; ///< of 100 nanoseconds

    /// A span longer than the calendar is cut to a length that still leaves it, so that sums never overflow.
    static constexpr TimeSpan fromSeconds(double seconds) {
        constexpr double longest = 4e11;
        seconds = seconds > longest ? longest : seconds < -longest ? -longest : seconds;
        const std::int64_t whole = engine::truncateToInt64(seconds);
        return {whole * ticksPerSecond +
                engine::truncateToInt64((seconds - whole) * ticksPerSecond + (seconds < 0 ? -0.5 : 0.5))};
    }
    static constexpr TimeSpan fromMinutes(double minutes) { return fromSeconds(minutes * 60); }
    static constexpr TimeSpan fromHours(double hours) { return fromSeconds(hours * 3600); }
    static constexpr TimeSpan fromDays(double days) { return fromSeconds(days * 86400); }

    // The parts, as a countdown shows them; all are negative or zero for a negative span.

    constexpr int days() const { return static_cast<int>(ticks / ticksPerDay); }
    constexpr int hours() const { return static_cast<int>(ticks / ticksPerHour % 24); }
    constexpr int minutes() const { return static_cast<int>(ticks / ticksPerMinute % 60); }
    constexpr int seconds() const { return static_cast<int>(ticks / ticksPerSecond % 60); }
    constexpr int milliseconds() const { return static_cast<int>(ticks / ticksPerMillisecond % 1000); }

    // The whole span in one unit

    constexpr double totalDays() const { return totalSeconds() / 86400; }
    constexpr double totalHours() const { return totalSeconds() / 3600; }
    constexpr double totalMinutes() const { return totalSeconds() / 60; }
    constexpr double totalSeconds() const {
        return wholeSeconds() + static_cast<double>(ticks % ticksPerSecond) / ticksPerSecond;
    }
    /// Cut toward zero.
    constexpr std::int64_t wholeSeconds() const { return ticks / ticksPerSecond; }

    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }
    friend constexpr TimeSpan operator-(TimeSpan a) { return {-a.ticks}; }
    constexpr TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    constexpr TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;
};
