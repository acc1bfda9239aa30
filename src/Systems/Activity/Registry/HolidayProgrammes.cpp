/*
 * Gathers rows of several kinds for holidays that are not split over the other tables: entrances,
 * one shop, and passes with or without a countdown on the advert. The ids keep the usual endings,
 * so the feast day has 5006601 for its entrance, 5006602 for its shop and 5006603 for its pass.
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

/// Entrances of holidays, which have no advert of their own, with a shop and passes.
Rows holidayProgrammes()
{
    // clang-format off
    return {
        Row("new_year_enter_2025", 5005701, rookie(100), festivalDirect("@")),
        Row("shopping_enter", 5005401, rookie(100), festivalDirect("@")),
        Row("haunt_the_house_enter_2025", 5005101, rookie(100), festivalDirect("@")),
        Row("veterans_day_enter", 5005201, rookie(100), festivalDirect("@")),
        Row("boxing_enter", 5005601, level(100), festivalDirect("@")),
        Row("feast_day_enter_2026", 5006601, level(100), festivalDirect("@")),

        Row("feast_day_shop_2026", 5006602, level(100), storeDirect("@"), packageAd()).tapOpens().silent(),
        Row("boxing_pass", 5005603, level(100), fromAdv(tail("@")), layout("adv")).tapOpens(),
        Row("feast_day_pass_2026", 5006603, level(100), fromAdvUnlessAuto(tail("@")), layout("adv")).tapOpens(),
        Row("shell_bounty", 5007004, level(100), fromAdvUnlessAuto(tail("@")), countdown(layout("adv"))).tapOpens(),
        Row("xmax_long_pass_2026", 5007703, level(100), fromAdvUnlessAuto(tail("@")), countdown(layout("adv"))).tapOpens(),
    };
    // clang-format on
}

// The family has its own number, 31, beside 30 for the holiday promotions; the two lists are
// registered separately.
const Family holidayProgrammeFamily(31, holidayProgrammes);

} // namespace
} // namespace ActivityRows
