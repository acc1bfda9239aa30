/*
 * Lists the bundle offers that share one pattern: a rule on "purchase_flag", a popup opened from
 * the store, and an advert with a countdown. buyAllBundle fills in that pattern, and the family
 * object at the end hands over the function that makes the rows.
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

// `from` goes to the purchase rule, and `timeNode` names the countdown's node in the advert's
// layout, which differs between bundles: "node_time" or "countdown".
Row buyAllBundle(const char* name, int id, double from, const char* timeNode)
{
    return {name, id, until(is("purchase_flag", 1), from), storeDirect("@_popup"),
            countdown(layout("ggw"), timeNode)};
}

// The first row is written out because it opens over the store and uses its package's own advert.
Rows buyAllBundles()
{
    // clang-format off
    return {
        Row("st_patricks_buy_all", 40048, until(is("purchase_flag", 1), 2), overStore("@"), packageAd()),
        buyAllBundle("mother_day_all", 40055, 100, "node_time"),
        buyAllBundle("maritime_day_all", 40058, 2, "countdown"),
        buyAllBundle("father_day_all", 40061, 100, "node_time"),
        buyAllBundle("independence_day_all", 40065, 2, "node_time"),
        buyAllBundle("labor_day_all", 40076, 2, "node_time"),
        buyAllBundle("moon_festival_all", 40079, 2, "countdown"),
        buyAllBundle("beer_festival_all", 40082, 2, "node_time"),
        buyAllBundle("halloween_buy_all_2025", 40089, 2, "node_time"),
        buyAllBundle("maritime_day_all_2026", 40142, 2, "countdown"),
        buyAllBundle("father_day_all_2026", 40147, 2, "countdown"),
        buyAllBundle("independence_day_all_2026", 40153, 2, "countdown"),
        buyAllBundle("moon_festival_all_2026", 40184, 2, "countdown"),
    };
    // clang-format on
}

const Family buyAllBundleFamily(120, buyAllBundles);

} // namespace
} // namespace ActivityRows
