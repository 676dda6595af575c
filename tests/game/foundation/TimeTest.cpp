#include "game/foundation/time/GUtTime.h"
#include "game/foundation/time/GUtTimer.h"
#include "game/foundation/time/GameTimer.h"
#include "game/foundation/time/RemoteDateTime.h"
#include "tests/support/EngineTest.h"

#include "engine/assets/Folders.h"

namespace {

using GLib::GUtTime;

class TimeTest : public EngineTest {
protected:
    TimeTest() { setZone("Asia/Taipei"); }

    static void setZone(const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    }

    /// What the system's `date` says of each moment.
    static List<std::string> systemDatesOf(const List<std::int64_t>& moments) {
        std::string questions;
        for (const std::int64_t moment : moments) questions += concat("@", moment, "\n");
        const std::string file = Folders::data + "/moments";
        EXPECT_TRUE(writeFile(file, questions));
        EXPECT_EQ(std::system(concat("date -f ", file, " '+%F %T %w %-j' > ", file, ".out").c_str()), 0);
        return split(*readFile(file + ".out"), "\n", EmptyPieces::drop);
    }
};

TEST_F(TimeTest, DatesAgreeWithTheSystemAndConvertBack) {
    List<std::int64_t> moments = {
        0, -1, INT32_MAX, INT32_MAX + 1LL, 951'782'400, 4'107'542'400, 253'402'000'000, -2'000'000'000};
    // Every half hour of the days on which the clocks changed in America, Europe and Australia, and one such day in
    // 2040.
    for (const std::int64_t midnight : {1'710'028'800LL, 1'730'592'000LL, 1'711'843'200LL, 1'729'987'200LL,
                                        1'712'361'600LL, 1'728'086'400LL, 2'235'600'000LL})
        for (int half = 0; half < 48; ++half) moments.add(midnight + half * 1800);

    for (const char* zone :
         {"UTC", "Asia/Taipei", "America/New_York", "Europe/Dublin", "Australia/Lord_Howe", "Asia/Kathmandu"}) {
        setZone(zone);
        const List<std::string> expected = systemDatesOf(moments);
        for (int i = 0; i < moments.size(); ++i) {
            const DateTime date = GUtTime::UnixTimeToDateTime(moments[i]);
            ASSERT_EQ(concat(date.format(), " ", date.weekday(), " ", date.dayOfYear()), expected[i]) << zone;
            ASSERT_EQ(GUtTime::DataTimeToUnixTime(date), moments[i]) << zone << " " << expected[i];
        }
    }
}

TEST_F(TimeTest, TimesThatTheClocksSkipOrRepeatAreReadAsWinterTime) {
    setZone("America/New_York");
    EXPECT_EQ(DateTime(2024, 3, 10, 2, 30).toUtc().format("HH:mm"), "07:30");
    EXPECT_EQ(DateTime(2024, 11, 3, 1, 30).toUtc().format("HH:mm"), "06:30");
    EXPECT_EQ(DateTime(2024, 7, 1).deviceOffset(), TimeSpan::fromHours(-4));
}

TEST_F(TimeTest, UnixSecondsAreCutTowardZeroAndEndWithTheCalendar) {
    EXPECT_EQ(GUtTime::DataTimeToUnixTime(DateTime::unixEpoch() + TimeSpan::fromSeconds(1.9)), 1);
    EXPECT_EQ(GUtTime::DataTimeToUnixTime(DateTime::unixEpoch() - TimeSpan::fromSeconds(1.9)), -1);
    EXPECT_NO_THROW(GUtTime::DataTimeToUnixTime(DateTime()));
    for (const std::int64_t outside : {INT64_MIN, INT64_MAX, std::int64_t{253'402'300'800}})
        EXPECT_THROW(GUtTime::UnixTimeToDateTime(outside), Fault);
    EXPECT_THROW(DateTime(2023, 2, 29), Fault);

    DateTime date;
    EXPECT_FALSE(GUtTime::CTimeToLocalTime(0, date));
    EXPECT_EQ(date, DateTime());
    EXPECT_TRUE(GUtTime::CTimeToLocalTime(1, date));
    EXPECT_EQ(date, DateTime(1970, 1, 1, 8, 0, 1));
}

TEST_F(TimeTest, CalendarArithmetic) {
    Clocks::setDevice(1'706'716'800 - 1);
    const DateTime now = DateTime::now();
    EXPECT_EQ(now.format("yy/M/d hh:mm:ss.fff"), "24/1/31 11:59:59.000");
    EXPECT_EQ(now.plusMonths(1).format(), "2024-02-29 23:59:59");
    EXPECT_EQ(now.plusMonths(-2).date(), DateTime(2023, 11, 30));

    const TimeSpan left = DateTime(2024, 2, 3, 1, 2, 2) - now;
    EXPECT_EQ(concat(left.days(), " ", left.hours(), " ", left.minutes(), " ", left.seconds()), "2 1 2 3");
    EXPECT_EQ((-left).hours(), -1);
}

TEST_F(TimeTest, ReadsDatesFromTexts) {
    const std::pair<const char*, const char*> cases[] = {
        {"2024/3/9", "2024-03-09 00:00:00.000"},
        {" 2024-03-09 18:30 ", "2024-03-09 18:30:00.000"},
        {"2024-03-09T18:30:05.25", "2024-03-09 18:30:05.250"},
        {"2024-03-09T18:30:05Z", "2024-03-10 02:30:05.000"},
        {"2024-03-09T18:30:05-01:30", "2024-03-10 04:00:05.000"},
        {"0001-01-01 00:00:00", "0001-01-01 00:00:00.000"},
        {"0001-01-01 00:00:00+01:00", "none"},
        {"2023-02-29", "none"},
        {"2024-03-09 24:00", "none"},
        {"3/9/24", "none"},
        {"2024-03-09 junk", "none"},
        {"", "none"},
    };
    for (const auto& [text, expected] : cases) {
        const std::optional<DateTime> date = DateTime::parse(text);
        EXPECT_EQ(date ? date->format("yyyy-MM-dd HH:mm:ss.fff") : "none", expected) << text;
    }
}

TEST_F(TimeTest, TheStopwatchKeepsItsRhythmWhateverTheCalendarSays) {
    GLib::GUtTimer timer(2), endless, always(0);
    Clocks::setDevice(Clocks::device() + 3600);
    EXPECT_FALSE(timer.OnTime());
    EXPECT_TRUE(always.OnTime());

    Clocks::skip(2.5);
    EXPECT_TRUE(timer.OnTime());
    EXPECT_FALSE(endless.OnTime());
    EXPECT_FLOAT_EQ(timer.Percent(), 1.25f);
    timer.Reset(true);
    EXPECT_FLOAT_EQ(timer.Seconds(), 0.5f);
    always.Enable(false);
    EXPECT_FALSE(always.OnTime());
}

TEST_F(TimeTest, TheWatchdogElapsesAPeriodAfterItsLastReset) {
    GameTimer watchdog(1), stopped(1);
    stopped.Stop();
    for (int i = 0; i < 4; ++i) {
        Clocks::skip(0.6);
        EXPECT_FALSE(watchdog.Elapsed());
        watchdog.Reset();
    }
    Clocks::skip(1.01);
    EXPECT_TRUE(watchdog.Elapsed());
    EXPECT_FALSE(stopped.Elapsed());

    watchdog.Stop();
    EXPECT_TRUE(watchdog.Elapsed());
    watchdog.Reset();
    EXPECT_FALSE(watchdog.Elapsed());
    watchdog.Dispose();
    watchdog.Reset();
    Clocks::skip(5);
    EXPECT_FALSE(watchdog.Elapsed());
}

TEST_F(TimeTest, ARemoteClockRunsOnInItsOwnZone) {
    const RemoteDateTime remote({DateTime(2024, 1, 1, 12), TimeSpan::fromHours(-3)});
    Clocks::skip(10.5);
    EXPECT_EQ(remote.Now().clock.format(), "2024-01-01 12:00:10");
    EXPECT_EQ(remote.TimeStamp(), 1'704'121'210);
    EXPECT_EQ(remote.ConvertUnixTime(0).clock, DateTime(1969, 12, 31, 21));
}

} // namespace
