/*
 * Works out which events run at a given second. The programme is read and checked once,
 * followProgramme turns its rows into rhythms of start, length and period, and addTrial puts
 * others before them. runsAt computes each run from its rhythm and the asked time alone, so dates
 * can be asked in any order. Where ids repeat, the first rhythm that is running wins, so trials
 * must stay in front.
 */
#include "server/Calendar.h"

#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "engine/io/ProgramFolder.h"
#include "rules/Collection/CollectionConfig.h"
#include "server/Days.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>

namespace {

constexpr int64_t kFirstCycle = 1'767'571'200; // Monday, 5 January 2026
constexpr int kUsualDays = 3;

bool isMonthly(const Value& row)
{
    return row["every"] == "month";
}

Value readProgramme()
{
    auto text = Files::readPath(programFolder() + "../../server/calendar.json");
    auto parsed = json::parseRelaxed(text.value_or(""));
    if (!parsed.error.empty()) throw std::runtime_error("server/calendar.json: " + parsed.error);
    for (const Value& row : parsed.value.list()) {
        if (isMonthly(row)) continue;
        int64_t days = row["days"].integer(kUsualDays), every = row["every"].integer(Calendar::kCycleDays);
        // The order of the tests matters: once `days` is at least 1 and at most `every`, the
        // remainder cannot divide by 0. A period has to fit the 56 days: 14 passes, 10 leaves 6
        // and throws.
        if (row["id"].integer() < 1 || days < 1 || days > every || Calendar::kCycleDays % every != 0)
            throw std::runtime_error("server/calendar.json: no id, or wrong days, in " + json::write(row));
    }
    return parsed.value;
}

int64_t lengthOf(const Value& row)
{
    return row["days"].integer(kUsualDays) * Days::kSeconds;
}

struct Month {
    int64_t start, end;
};

Month monthAt(int64_t time)
{
    using namespace std::chrono;
    year_month_day date{floor<days>(sys_seconds(seconds(time)))};
    auto startOf = [](year_month month) {
        return sys_seconds(sys_days(month / 1)).time_since_epoch().count();
    };
    year_month month = date.year() / date.month();
    // December plus a month is January of the next year. The end is exclusive.
    return {startOf(month), startOf(month + months(1))};
}

} // namespace

const Value& Calendar::rows()
{
    static const Value programme = readProgramme();
    return programme;
}

void Calendar::followProgramme()
{
    // Trials survive, and a repeated call does not double the programme.
    std::erase_if(rhythms_, [](const Rhythm& rhythm) { return !rhythm.isTrial; });
    for (const Value& row : rows().list()) {
        int64_t first = kFirstCycle + (row["first"].integer(1) - 1) * Days::kSeconds;
        int64_t period = row["every"].integer(kCycleDays) * Days::kSeconds;
        if (row["season"]) {
            first = CollectionConfig::kSeason5Start;
            // With 3 days and a season that changes on the 20th at 10:00, this gives the 16th at
            // 10:00:01. runsAt rounds it up to midnight of the 17th and ends the run on the 20th
            // at 10:00.
            if (row["season"] == "end") first -= lengthOf(row) + Days::kSeconds - 1;
            period = CollectionConfig::kSeasonLength;
        }
        rhythms_.push_back({first, lengthOf(row), period, row, false});
    }
}

void Calendar::addTrial(int id, double now, int64_t seconds)
{
    std::erase_if(rhythms_, [id](const Rhythm& rhythm) { return rhythm.isTrial && rhythm.row["id"] == id; });
    // Searched only now, because the erasure invalidates iterators.
    auto end = std::ranges::find(rhythms_, false, &Rhythm::isTrial);
    Value row = {{"id", id}, {"advert", (end - rhythms_.begin()) % 2 + 1}, {"page", 1}};
    for (const Value& known : rows().list())
        if (known["id"] == id) row = known;
    // Without `seconds` the period equals the length, so one run follows the other without a gap.
    rhythms_.insert(end, {static_cast<int64_t>(now), seconds > 0 ? seconds : lengthOf(row),
                          seconds > 0 ? 0 : lengthOf(row), row, true});
}

std::vector<Calendar::Run> Calendar::runsAt(int64_t time) const
{
    std::vector<Run> runs;
    for (const auto& [first, length, period, row, isTrial] : rhythms_) {
        int id = static_cast<int>(row["id"].integer());
        if (!isTrial && isMonthly(row)) {
            Month month = monthAt(time);
            if (std::ranges::count(runs, id, &Run::id) == 0)
                runs.push_back({id, month.start, month.end, row, false});
            continue;
        }
        // C++ remainders can be negative, hence the second one: a day before `first`, with a
        // period of 56 days, -1 becomes 55, and the run found began 56 days before `first`.
        int64_t start = period == 0 ? first : time - ((time - first) % period + period) % period;
        // All begins at midnight. A card season changes during a day, and what runs until then ends with it.
        int64_t seasonEnd = start + length + Days::kSeconds - 1;
        if (!isTrial) start = (start + Days::kSeconds - 1) / Days::kSeconds * Days::kSeconds;
        int64_t end = !isTrial && row["season"] == "end" ? seasonEnd : start + length;
        if (time >= start && time < end && std::ranges::count(runs, id, &Run::id) == 0)
            runs.push_back({id, start, end, row, isTrial});
    }
    return runs;
}

std::vector<Calendar::Run> Calendar::activitiesAt(int64_t time) const
{
    std::vector<Run> runs = runsAt(time);
    std::erase_if(runs, [](const Run& run) { return run.row["switch"].boolean(); });
    return runs;
}
