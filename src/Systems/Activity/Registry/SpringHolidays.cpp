/*
 * Declares the sign-in, pass and offer rows for two spring holidays, wholly from shared locks,
 * taps and adverts. The sign-ins and passes use the rookie lock, the offers a plain level; the
 * Easter sign-in spells out its popup key because that does not follow the row's name.
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

/// Easter and St. Patrick's Day of 2026.
Rows springHolidays()
{
    // clang-format off
    return {
        Row("easter_day_sign_2026", 5006304, rookie(100), tail("easter_day_sign_main_2026_popup"), packageAd()).tapOpens(),
        Row("easter_pass_2026", 5006303, rookie(100), fromAdv(tail("@")), layout("adv")).tapOpens(),
        Row("easter_offer_2026", 40123, level(1), storeDirect("@_popup"), countdown(layout("adv"))),

        Row("sp_day_enter_2026", 5006201, rookie(100), festivalDirect("@_popup")),
        Row("sp_day_sign_2026", 5006204, rookie(100), tail("@")),
        Row("sp_day_pass_2026", 5006203, rookie(100), fromAdvUnlessAuto(tail("@")), layout("adv")).tapOpens(),
        Row("sp_day_offer_2026", 40120, level(2), storeDirect("@_popup"), packageAd()),
    };
    // clang-format on
}

const Family springHolidayFamily(202, springHolidays);

} // namespace
} // namespace ActivityRows
