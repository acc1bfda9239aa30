/*
 * Lists the offers in which the player picks an item, with the two tests that end them and two
 * special cases. A lock is called with its row and returns a number, or kHidden; until() builds
 * most of them from one of the shared tests. Taps go to the store dialog, either directly or
 * through replacePickBonus(), which first clears an old popup. The Family object at the end takes
 * pickOffers(), which joins these parts into rows.
 */
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/UI/Popup/PopupController.h"

namespace ActivityRows {
namespace {

// Two ways for an offer to end: purchase_flag 1 after a single purchase, or pick_idx -1 for rows
// where picking goes on over several turns of the index. Take the test that matches the data the
// offer receives. Both must stay above pickOfferFamily, since globals in a file are initialised in
// order.
const StateTest kPickBought = is("purchase_flag", 1), kPicksUsed = is("pick_idx", -1);

// A lock written as a function because it also depends on another activity, 20021. If novice is 1
// there, the row is hidden whatever its own purchase_flag says; with any other value it behaves
// just like until(kPickBought, 2). pick_one_briefcase and pick_one_medal use it.
double unboughtAndNoNovice(const Row& row)
{
    // until() only builds a lock, so it is called with the row at once to get the number.
    return DataCenter::get("user.activity_data.20021.novice") == 1 ? kHidden : until(kPickBought, 2)(row);
}

/// A second tap in the store replaces the popup that is open.
void replacePickBonus(const Row& row, const TouchRequest& request)
{
    // The key is written out in full, which ties this tap to the pick_bonus row; another row would
    // need its own key.
    auto earlier = PopupController::getInstance().getDialogByKey("pick_bonus_popup");
    // The old popup has to go before the new one opens, or the two would be on screen together. A
    // request from outside the store leaves it alone.
    if (earlier && request.isFrom(Origin::kStore)) earlier->removeFromParent();
    storeDirect("@_popup")(row, request);
}

// Rows tested with kPicksUsed all pass 100, open "@_popup" through storeDirect() and use
// packageAd(). Rows tested with kPickBought vary more, so check the number: pick_one_moneybag has
// 100, pick_one_pack 0 and the others 2. overStore("@") is paired with packageAd() throughout. The
// name given to countdown() changes even between rows with the "ggw" layout, so don't copy it
// blindly.
Rows pickOffers()
{
    // clang-format off
    return {
        Row("pick_one_briefcase", 40011, unboughtAndNoNovice, storeDirect("@_popup"), countdown(layout("adv"))),
        Row("pick_one_moneybag", 40018, until(kPickBought, 100), overStore("@"), packageAd()),
        Row("pick_one_medal", 40023, unboughtAndNoNovice, storeDirect("@_popup"), countdown(layout("pick_one_medal_adv"))),
        Row("pick_one_pack", 40027, until(kPickBought, 0), overStore("@"), packageAd()),
        Row("pick_one_ingot_pocket", 40036, until(kPickBought, 2), overStore("@"), packageAd()),
        Row("pick_one_easter_egg", 40051, until(kPickBought, 2), overStore("@"), packageAd()),
        Row("daily_gift_pick_one", 40068, until(kPickBought, 2), overStore("@"), packageAd()),
        Row("pick_a_mirror", 40069, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("pick_one_cake", 40072, until(kPickBought, 2), overStore("@"), packageAd()),
        Row("pick_bonus", 40073, level(100), replacePickBonus, packageAd()),
        Row("pick_one_clown", 40085, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("pick_one_medal_2025", 40092, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("pick_one_pumpkin_2025", 40095, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("pick_one_basket", 40098, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("pick_one_snow", 40101, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("pick_one_firework", 40107, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("pick_one_ski_helmet", 40110, until(kPickBought, 2), storeDirect("@_popup"), layout("ggw")),
        Row("pick_a_ball", 40111, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("pick_one_perfume", 40137, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"))),
        Row("pick_a_spyglass", 40144, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("father_day_pick_2026", 40149, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("pick_one_pinata", 40157, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"), "countdown")),
        Row("pick_a_xmas_gift", 40159, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("pick_one_cake_2026", 40163, until(kPickBought, 2), storeDirect("@_popup"), packageAd()),
        Row("pick_a_surprise_box", 40165, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("pick_one_ice_cream", 40169, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"))),
        Row("pick_a_watermelon", 40171, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("pick_one_pretzel", 40174, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"), "countdown")),
        Row("pick_a_beer_glass", 40176, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("labor_day_pick_2026", 40181, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("pick_a_lantern", 40186, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("pick_one_clown_2026", 40189, until(kPickBought, 2), storeDirect("@_popup"), countdown(layout("ggw"), "node_time")),
        Row("pick_a_circus_carnival", 40191, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
        Row("pick_a_pumpkin_head", 40197, until(kPicksUsed, 100), storeDirect("@_popup"), packageAd()),
    };
    // clang-format on
}

// Last in the file so that the tests and taps used by the rows are defined before it.
const Family pickOfferFamily(100, pickOffers);

} // namespace
} // namespace ActivityRows
