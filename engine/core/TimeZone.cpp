/*
 * Splits the zone's offset into standard and summer time.
 */
#include "engine/core/TimeZone.h"

#include "engine/core/Clock.h"

#include <ctime>

int TimeZone::standard()
{
    return Clock::zone() - (Clock::isVirtual() ? 0 : summerShift(Clock::wall()));
}

int TimeZone::summerShift(double wall)
{
    tzset(); // sets `timezone`: the standard time's seconds west of UTC
    auto moment = static_cast<time_t>(wall);
    tm local{};
    localtime_r(&moment, &local);
    return local.tm_isdst > 0 ? static_cast<int>(local.tm_gmtoff + timezone) : 0;
}

int TimeZone::offsetAt(double wall)
{
    // Swaps the present summer shift for that of the moment: 7200 in summer gives 7200 + 0 - 3600
    // = 3600 for January.
    return Clock::zone() + summerShift(wall) - summerShift(Clock::wall());
}
