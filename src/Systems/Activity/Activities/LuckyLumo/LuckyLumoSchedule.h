#pragma once

#include "rules/LuckyLumo/LuckyLumoConfig.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"

#include <optional>

/// The part of the raffle's controller that knows when draws are. Their clock times count from the start of
/// the server's day. All times are in seconds since 1970, and places in the timetable count from 1.
class LuckyLumoSchedule : public MiniGameController {
public:
    using MiniGameController::MiniGameController;

    static const auto& getScheduleConfig() { return LuckyLumoConfig::scheduleConfig; }
    static int64_t getServerTime();
    /// The start of the server's current day, also when the client has not heard of it yet.
    static int64_t getLastDayTs();
    /// Empty for a place that the timetable does not have.
    static std::optional<int64_t> getScheduleTs(int index, std::optional<int64_t> day_begin = {});
    /// 0 when the event has no more draws, and when none has passed since yesterday.
    int64_t getNextRaffleTs() const;
    static int64_t getRecentRaffleTs();

    enum class DrawState { Finished = 1, Next, NotStarted };
    /// Of the shown day: today, and after its last draw tomorrow, unless the event is about to end.
    std::optional<DrawState> getScheduleState(int index) const;
    struct LocalTime {
        std::string time;      // "14:30" on the device's clock
        int64_t cross_day = 0; // from the device's midnight of today to that of the draw's day

        std::string day() const; // "TODAY"
    };
    static LocalTime toLocalTime(int64_t time);
    LocalTime getLocalScheduleTime(int index) const;

    /// The date of one of the event's 18 draws in Pacific time: "03/14/2027".
    std::string getYearMonthDayTime(int index = 1) const;
    /// "03/14/2027 01:59"; empty for anything but a positive number or its text.
    static std::string getPacificDateTime(const Value& ts);

private:
    int64_t runEnd() const { return state()["end_ts"].integer(); }
    int64_t shownDay() const;
};
