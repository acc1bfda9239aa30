/*
 * Turns one timestamp into the season-length period that holds it, and derives the rest from that
 * period and the time itself. The start and end follow the unlimited period, while the season
 * number and the count of opened sets stop at the last season.
 */
#include "server/commands/Collection/CardSeason.h"

#include "engine/core/Text.h"
#include "rules/Collection/CollectionConfig.h"

#include <algorithm>
#include <chrono>

namespace {

std::string openingDate(int64_t time)
{
    using namespace std::chrono;
    year_month_day date{floor<days>(sys_seconds{seconds{time}})};
    return format("%d-%02u-%02u", int{date.year()}, unsigned{date.month()}, unsigned{date.day()});
}

} // namespace

CardSeason::CardSeason(int64_t time) : time_(time)
{
    // A time before the first season counts as 0 seconds into it, so the lowest period is 1.
    int64_t sinceFirst = std::max<int64_t>(0, time - CollectionConfig::seasonStart(1));
    period_ = 1 + static_cast<int>(sinceFirst / CollectionConfig::kSeasonLength);
}

int CardSeason::number() const
{
    return std::min(period_, kLast);
}

int64_t CardSeason::start() const
{
    return CollectionConfig::seasonStart(period_);
}

int64_t CardSeason::end() const
{
    return CollectionConfig::seasonStart(period_ + 1);
}

int CardSeason::setsAtStart() const
{
    return CollectionConfig::cardsOfSeason(number() - 1) / CollectionConfig::CARD_COUNT_EACH_SET;
}

int CardSeason::setCount() const
{
    int lines = 0;
    for (int line = 1; line <= CollectionConfig::kLinesEachSeason; ++line)
        lines += time_ >= CollectionConfig::pairedOpening(number(), line);
    return setsAtStart() + lines * CollectionConfig::SET_COUNT_EACH_LINE;
}

Value CardSeason::openInfo() const
{
    using namespace CollectionConfig;
    Value lines = Value::table();
    // Past the last season the loop never runs and the table stays empty.
    for (int line = 1; line <= kLinesEachSeason && period_ <= kLast; ++line) {
        int64_t time = pairedOpening(period_, line);
        lines.set(convertSetIdx(setsAtStart() + line * SET_COUNT_EACH_LINE),
                  Value::list({time, openingDate(time)}));
    }
    return lines;
}
