/*
 * Pins down the raffle timetable of LuckyLumoController at fixed moments: local draw times, the
 * next and latest draw, the state of each draw, Pacific dates and the parsing of clock texts. The
 * timetable tests put wall clock, server clock, day start and event end in place through at() and
 * then ask the controller, so the answers hang on those shared settings and not on the real time.
 * Where a local zone matters it is set after the clock. The expected values amount to six draws a
 * day, the first 8:30 and the last 23:30 hours after the server's day starts.
 */
#include "engine/core/Clock.h"
#include "engine/core/TimeZone.h"
#include "src/Network/Keeper.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoController.h"
#include "tests/activity/Events.h"

#include <chrono>

namespace {

using namespace std::chrono;
using RaffleTimes = LuckyLumoController;

constexpr int64_t kRaffleTestDay = 86'400;

int64_t utc(int year, unsigned month, unsigned day, int hour = 0, int minute = 0)
{
    sys_seconds time = sys_days(std::chrono::year(year) / month / day) + hours(hour) + minutes(minute);
    return time.time_since_epoch().count();
}

struct RaffleTimetable : Events {
    // TZ belongs to the whole process and outlives the fixture, so it goes back to UTC for
    // whatever test runs next.
    ~RaffleTimetable() override { useZone("UTC", 0); }

    // Call this after at(), because the summer shift is taken for the moment that Clock::wall()
    // holds now. For New York on 14 March 2027 at 23:40 UTC the shift is an hour, so the offset
    // becomes -4 hours instead of -5.
    static void useZone(const char* name, int standard)
    {
        setenv("TZ", name, 1);
        Clock::setZone(standard * 3600 + TimeZone::summerShift(Clock::wall()));
    }
    /// The event ends after so many days, counted from the start of the server's day.
    static void at(int64_t now, int64_t dayStart, int64_t days = 3)
    {
        Clock::setWall(static_cast<double>(now));
        ServerClock::onReply({{"server_time_new", now}});
        // The day start is passed apart from now, so a case can leave the client one or more days
        // behind the clock.
        User::getInstance().setLastDayTs(static_cast<double>(dayStart));
        Keeper::replace({{"activity_data.50092", {{"end_ts", dayStart + days * kRaffleTestDay}}}});
    }
    RaffleTimes& raffle = RaffleTimes::getInstance();
};

TEST_F(RaffleTimetable, localTimesFollowTheZoneAcrossBothChangesOfSummerTime)
{
    const struct {
        const char* zone;
        int standard; // hours from UTC
        int64_t now;
        std::string first, last; // of the shown day's draws
        // Seconds from today's local midnight to that of the draw's day, so a change of summer
        // time shows in them. At 23:40 UTC on 14 March the shown draws are those of the 15th; New
        // York is still in the 14th, a day of 23 hours, hence 82'800. The day of the November
        // change has 25 hours, hence 90'000. Tokyo can already be a day ahead of the first draw,
        // hence -86'400.
        int64_t firstDay, lastDay;
    } cases[] = {
        {"America/New_York", -5, utc(2027, 3, 13, 12), "03:30", "18:30", 0, 0},
        {"America/New_York", -5, utc(2027, 3, 14, 3), "04:30", "19:30", 86'400, 86'400},
        {"America/New_York", -5, utc(2027, 3, 14, 23, 40), "04:30", "19:30", 82'800, 82'800},
        {"America/New_York", -5, utc(2027, 11, 7, 23, 40), "03:30", "18:30", 90'000, 90'000},
        {"Europe/Berlin", 1, utc(2027, 3, 27, 23, 40), "10:30", "01:30", 0, 82'800},
        {"Europe/Berlin", 1, utc(2027, 10, 30, 23, 40), "09:30", "00:30", 0, 90'000},
        {"Asia/Tokyo", 9, utc(2027, 3, 14, 23, 40), "17:30", "08:30", 0, 86'400},
        {"Asia/Tokyo", 9, utc(2027, 11, 7, 16), "17:30", "08:30", -86'400, 0},
    };
    for (const auto& [zone, standard, now, first, last, firstDay, lastDay] : cases) {
        // The integer division rounds now down to midnight UTC, which serves as the server's day
        // start here.
        at(now, now / kRaffleTestDay * kRaffleTestDay);
        useZone(zone, standard);
        auto firstDraw = raffle.getLocalScheduleTime(1), lastDraw = raffle.getLocalScheduleTime(6);
        EXPECT_EQ(std::pair(firstDraw.time, lastDraw.time), std::pair(first, last)) << zone << now;
        EXPECT_EQ(std::pair(firstDraw.cross_day, lastDraw.cross_day), std::pair(firstDay, lastDay))
            << zone << now;
    }
    EXPECT_EQ(raffle.getLocalScheduleTime(7).time, "");
}

TEST_F(RaffleTimetable, tellsNextAndLatestDrawAndTheStateOfEach)
{
    constexpr int64_t kHour = 3600, kHalf = 1800;
    const int64_t start = utc(2027, 5, 10);
    const struct {
        // Without a next draw the controller answers 0, written here as -start so that the sum
        // below comes to 0. A recent draw may lie before the event: -kHalf is 23:30 of the day
        // before.
        int64_t now, next, recent; // from the event's start
        // One digit for each draw: 1 is over, 2 comes next, 3 comes later. At exactly 11:30 the
        // second draw already counts as over, hence "112333". After the last draw of a day the row
        // is that of the next day, unless the event ends first, as at 71:40 of 72 hours.
        std::string states;
    } cases[] = {
        {7 * kHour, 8 * kHour + kHalf, -kHalf, "233333"},
        {11 * kHour + kHalf, 14 * kHour + kHalf, 11 * kHour + kHalf, "112333"},
        {23 * kHour + 2 * kHalf - 60, 32 * kHour + kHalf, 23 * kHour + kHalf, "233333"},
        {31 * kHour, 32 * kHour + kHalf, 23 * kHour + kHalf, "233333"},
        {71 * kHour + kHalf + 600, -start, 71 * kHour + kHalf, "111111"},
    };
    for (const auto& [now, next, recent, states] : cases) {
        // The client may not have heard of the new day.
        at(start + now, start);
        // The stored day start stays at the event's first day, so whole days have to be added: at
        // 31 hours the answer is start plus 24 hours.
        EXPECT_EQ(RaffleTimes::getLastDayTs(), start + now / kRaffleTestDay * kRaffleTestDay);
        EXPECT_EQ(raffle.getNextRaffleTs(), start + next) << now;
        EXPECT_EQ(RaffleTimes::getRecentRaffleTs(), start + recent) << now;
        std::string told;
        // The state is empty past the last draw, which ends the loop; the length of the text thus
        // checks the number of draws too.
        for (int index = 1; auto state = raffle.getScheduleState(index); ++index)
            told += std::to_string(static_cast<int>(*state));
        EXPECT_EQ(told, states) << now;
    }
    // The day goes on counting after the event's end, which at() puts at three days.
    at(start + 3 * kRaffleTestDay + 12 * kHour, start);
    EXPECT_EQ(RaffleTimes::getLastDayTs(), start + 3 * kRaffleTestDay);
}

TEST_F(RaffleTimetable, pacificDatesHaveTheirOwnSummerTime)
{
    // The change comes at 10:00 UTC in March and at 09:00 UTC in November, so 01:00 to 01:59
    // occurs twice on 7 November. The dates of 10 March and 3 November lie in a month of change
    // but before its Sunday, so the month alone cannot decide. Digits in a string count as a time;
    // zero, negative, wordy and null values give an empty text.
    const std::pair<Value, const char*> cases[] = {{utc(2027, 3, 14, 9, 59), "03/14/2027 01:59"},
                                                   {utc(2027, 3, 14, 10), "03/14/2027 03:00"},
                                                   {utc(2027, 3, 10, 12), "03/10/2027 04:00"},
                                                   {utc(2027, 11, 3, 8), "11/03/2027 01:00"},
                                                   {utc(2027, 11, 7, 8, 59), "11/07/2027 01:59"},
                                                   {utc(2027, 11, 7, 9), "11/07/2027 01:00"},
                                                   {std::to_string(utc(2027, 1, 1)), "12/31/2026 16:00"},
                                                   {0, ""},
                                                   {-5, ""},
                                                   {"soon", ""},
                                                   {Value(), ""}};
    for (const auto& [time, text] : cases) EXPECT_EQ(RaffleTimes::getPacificDateTime(time), text);

    // A server whose day starts at Pacific midnight.
    at(utc(2027, 5, 10, 12), utc(2027, 5, 10, 7));
    EXPECT_EQ(raffle.getYearMonthDayTime(), "05/10/2027");
    // Indexes run on over the days, six to each: 7 is the first draw of the second day, and 18 the
    // last of the third.
    EXPECT_EQ(raffle.getYearMonthDayTime(7), "05/11/2027");
    EXPECT_EQ(raffle.getYearMonthDayTime(18), "05/12/2027");
}

TEST(RaffleClockTimes, needHourAndMinute)
{
    using LuckyLumoConfig::secondsOf;
    // 8 * 3600 + 30 * 60 = 30'600. The hour may have one digit, but the minute needs two.
    EXPECT_EQ(secondsOf("08:30"), 30'600);
    EXPECT_EQ(secondsOf("8:30"), 30'600);
    EXPECT_EQ(secondsOf("23:59"), 86'340);
    for (const char* broken : {"24:00", "08:60", "0830", "08:3", "008:30", ":30", "a8:30", "08:-1", ""})
        EXPECT_FALSE(secondsOf(broken)) << broken;
}

} // namespace
