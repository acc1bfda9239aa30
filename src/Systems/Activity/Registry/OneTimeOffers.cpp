/*
 * Lists offers that can be bought once: each lock ends when purchase_flag is 1, and the rows
 * differ in how they open and advertise.
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

// Only pick_one_easter_egg_2026 opens over the store, and it pairs that with packageAd().
Rows oneTimeOffers()
{
    // clang-format off
    return {
        Row("pick_one_ingot_pocket_2026", 40119, until(is("purchase_flag", 1), 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("feast_buy_all_2026", 40132, until(is("purchase_flag", 1), 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("labor_day_buy_all_2026", 40179, until(is("purchase_flag", 1), 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("pick_one_wedding_ring", 40114, until(is("purchase_flag", 1), 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("pick_one_easter_egg_2026", 40125, until(is("purchase_flag", 1), 2), overStore("@"), packageAd()),
        Row("pick_one_lucky_pot", 40122, until(is("purchase_flag", 1), 2), storeDirect("@_popup"), countdown(layout("ggw"))),
    };
    // clang-format on
}

// Takes the function; a new offer needs only a row above.
const Family oneTimeOfferFamily(201, oneTimeOffers);

} // namespace
} // namespace ActivityRows
