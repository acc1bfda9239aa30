/*
 * Turns the timetable's clock times into moments by adding them to the start of a server day, then
 * compares these with the server's time to find the next draw, the latest one and the state of
 * each place. Moments stay in plain seconds throughout, and are shifted to the device's or Pacific
 * time only to be shown. The result rests on getLastDayTs(), so an error there would move every
 * draw.
 */
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoSchedule.h"

#include "engine/core/Text.h"
#include "engine/core/TimeZone.h"
#include "src/Common/ServerClock.h"
#include "src/Model/User.h"

#include <chrono>
#include <cmath>

namespace {

constexpr int64_t kRaffleDay = 86'400;
constexpr int kTimesADay = static_cast<int>(LuckyLumoConfig::scheduleConfig.size());

// Expects a time already shifted to its zone. 52200 seconds into a day are 870 minutes, so
// "14:30".
std::string clockTimeOf(int64_t localTime)
{
    int64_t minutes = localTime % kRaffleDay / 60;
    return format("%02d:%02d", static_cast<int>(minutes / 60), static_cast<int>(minutes % 60));
}

std::string dateOf(int64_t localTime)
{
    using namespace std::chrono;
    year_month_day date(floor<days>(sys_seconds(seconds(localTime))));
    return format("%02u/%02u/%04d", static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()),
                  static_cast<int>(date.year()));
}

/// Summer time lasts from the second Sunday of March to the first of November, and changes at 2 o'clock.
int64_t toPacific(int64_t time)
{
    using namespace std::chrono;
    sys_seconds moment{seconds(time)};
    year year = year_month_day(floor<days>(moment)).year();
    // Both limits are in UTC. 2 o'clock is 10:00 UTC in March, when standard time is 8 hours
    // behind, but 9:00 UTC in November, when summer time is 7 behind.
    bool isSummer = moment >= sys_days(year / March / Sunday[2]) + hours(10) &&
                    moment < sys_days(year / November / Sunday[1]) + hours(9);
    return time - (isSummer ? 7 : 8) * 3600;
}

/// The device's midnight before this time. A zone may change its offset in between.
int64_t localMidnight(int64_t time)
{
    auto offsetAt = [](int64_t moment) { return TimeZone::offsetAt(static_cast<double>(moment)); };
    int64_t date = (time + offsetAt(time)) / kRaffleDay * kRaffleDay;
    // The offset is looked up again near midnight, since it may differ from the one at `time`. At
    // noon on the day Pacific summer time starts the offset is -7 hours, but midnight still had
    // -8, and that one must be used.
    return date - offsetAt(date - offsetAt(time));
}

} // namespace

int64_t LuckyLumoSchedule::getServerTime()
{
    return static_cast<int64_t>(ServerClock::getNewServerTime() / 1000);
}

int64_t LuckyLumoSchedule::getLastDayTs()
{
    auto told = static_cast<int64_t>(User::getInstance().getLastDayTs());
    int64_t passed = getServerTime() - told;
    if (std::abs(passed) < kRaffleDay) return told;
    // Moves the known start by whole days, rounding down also for negative values. With 200000
    // seconds passed the remainder is 27200, so the start moves by 172800, two days.
    return told + (passed - (passed % kRaffleDay + kRaffleDay) % kRaffleDay);
}

std::optional<int64_t> LuckyLumoSchedule::getScheduleTs(int index, std::optional<int64_t> day_begin)
{
    int64_t day = day_begin.value_or(getLastDayTs());
    // A day of 0 or less means that its start is not known, so no draw can be placed.
    if (index < 1 || index > kTimesADay || day <= 0) return {};
    auto seconds = LuckyLumoConfig::secondsOf(getScheduleConfig()[static_cast<size_t>(index - 1)]);
    return seconds ? std::optional(day + *seconds) : std::nullopt;
}

int64_t LuckyLumoSchedule::getNextRaffleTs() const
{
    for (int day = 0; day < LuckyLumoConfig::kDays; ++day)
        for (int index = 1; index <= kTimesADay; ++index) {
            auto time = getScheduleTs(index, getLastDayTs() + day * kRaffleDay);
            // The first match is returned, so the timetable must be in rising order. An end of 0
            // or less sets no limit, and a draw exactly at the end still counts.
            if (time && *time > getServerTime() && (runEnd() <= 0 || *time <= runEnd())) return *time;
        }
    return 0;
}

int64_t LuckyLumoSchedule::getRecentRaffleTs()
{
    int64_t latest = 0;
    // Yesterday is included because before today's first draw the latest one was yesterday's last.
    // A draw due at this very second counts here, and no longer as the next.
    for (int64_t day : {getLastDayTs() - kRaffleDay, getLastDayTs()})
        for (int index = 1; index <= kTimesADay; ++index)
            if (auto time = getScheduleTs(index, day); time && *time <= getServerTime())
                latest = std::max(latest, *time);
    return latest;
}

int64_t LuckyLumoSchedule::shownDay() const
{
    constexpr int64_t kClosing = 1800;
    auto last = getScheduleTs(kTimesADay);
    // With half an hour or less to the end of the event, or with no known end, the finished day
    // stays on show.
    bool isOver = last && getServerTime() > *last && getServerTime() < runEnd() - kClosing;
    return getLastDayTs() + (isOver ? kRaffleDay : 0);
}

std::optional<LuckyLumoSchedule::DrawState> LuckyLumoSchedule::getScheduleState(int index) const
{
    if (index < 1 || index > kTimesADay) return {};
    auto time = getScheduleTs(index, shownDay());
    if (time && *time <= getServerTime()) return DrawState::Finished;
    // A place whose time cannot be read counts as not started.
    return time && *time == getNextRaffleTs() ? DrawState::Next : DrawState::NotStarted;
}

LuckyLumoSchedule::LocalTime LuckyLumoSchedule::getLocalScheduleTime(int index) const
{
    auto time = getScheduleTs(index, shownDay());
    return time ? toLocalTime(*time) : LocalTime();
}

LuckyLumoSchedule::LocalTime LuckyLumoSchedule::toLocalTime(int64_t time)
{
    // The difference of two device midnights, so a draw earlier today gives 0, not a negative
    // number.
    return {clockTimeOf(time + TimeZone::offsetAt(static_cast<double>(time))),
            localMidnight(time) - localMidnight(getServerTime())};
}

std::string LuckyLumoSchedule::LocalTime::day() const
{
    // A day may be an hour shorter or longer.
    auto days = static_cast<int>(std::lround(static_cast<double>(cross_day) / kRaffleDay));
    if (days < -1) return format("%d DAYS AGO", -days);
    return days < 0 ? "YESTERDAY" : days == 0 ? "TODAY" : "TOMORROW";
}

std::string LuckyLumoSchedule::getYearMonthDayTime(int index) const
{
    int64_t day = getLastDayTs();
    int place = std::max(index, 1) - 1;
    // Days are counted back from the end, which is taken to be the start of a day. Index 1 falls
    // kDays days before it, and index kTimesADay + 1 one day later. Without an end the current day
    // is used.
    if (runEnd() > 0) day = runEnd() - (LuckyLumoConfig::kDays - place / kTimesADay) * kRaffleDay;
    auto time = getScheduleTs(place % kTimesADay + 1, day);
    return time ? dateOf(toPacific(*time)) : "";
}

std::string LuckyLumoSchedule::getPacificDateTime(const Value& ts)
{
    int64_t time = Value(ts.toNumber()).integer();
    return time > 0 ? dateOf(toPacific(time)) + " " + clockTimeOf(toPacific(time)) : "";
}
