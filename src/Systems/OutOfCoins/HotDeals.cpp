/*
 * Picks one sale popup from a fixed table of activities. choosePopup() walks the table from the
 * top, and isOnOffer() checks a row against the activity hub and, for marked rows, against the
 * player's activity data. The first row that passes wins, and the rows below it are not looked at.
 * The winner is also prepared at the hub, so the call does more than look up a key and belongs
 * just before the popup is opened.
 */
#include "src/Systems/OutOfCoins/HotDeals.h"

#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/ActivityCenterControl.h"

namespace {

// One row of the table. The id serves both the hub and the path of the activity's data, so a wrong
// id ties the popup to another activity.
struct HotDeal {
    int activityId;
    // Handed to the caller as it stands. It points to a string literal, which lives as long as the
    // program, so nobody has to copy or free it.
    const char* popup;
    bool isUntilBought = false; // offered only while the activity's state has a `purchased` other than 1
};
constexpr bool kUntilBought = true;

// Position decides, not the number: while 40180 and 40138 both run, 40180 wins because it stands
// higher. A new row that must beat others goes above them, and moving a row changes what players
// see.
constexpr HotDeal kHotDeals[] = {
    // Single sales
    {40180, "labor_day_spin_2026_popup"},
    {40138, "butterfly_sale_popup"},
    {40185, "wish_ribbon_sale_popup"},
    {40170, "beach_ball_sale_popup"},
    // Buy all
    {40011, "pick_one_briefcase_popup"},
    {40018, "pick_one_moneybag"},
    {40023, "pick_one_medal"},
    {40027, "pick_one_pack"},
    {40036, "pick_one_ingot_pocket"},
    {40048, "st_patricks_buy_all"},
    {40051, "pick_one_easter_egg"},
    {40068, "daily_gift_pick_one"},
    {40055, "mother_day_all_popup"},
    {40058, "maritime_day_all_popup"},
    {40061, "father_day_all_popup"},
    {40065, "independence_day_all_popup"},
    {40072, "pick_one_cake"},
    {40076, "labor_day_all_popup"},
    {40079, "moon_festival_all_popup"},
    {40184, "moon_festival_all_2026_popup"},
    {40082, "beer_festival_all_popup"},
    {40085, "pick_one_clown_popup"},
    {40089, "halloween_buy_all_2025_popup"},
    {40092, "pick_one_medal_2025_popup"},
    {40095, "pick_one_pumpkin_2025_popup"},
    {40098, "pick_one_basket_popup"},
    {40101, "pick_one_snow_popup"},
    {40107, "pick_one_firework_popup"},
    {40110, "pick_one_ski_helmet_popup"},
    {40119, "pick_one_ingot_pocket_2026_popup"},
    {40114, "pick_one_wedding_ring_popup"},
    {40125, "pick_one_easter_egg_2026"},
    {40122, "pick_one_lucky_pot_popup"},
    {40132, "feast_buy_all_2026_popup"},
    {40137, "pick_one_perfume_popup"},
    {40142, "maritime_day_all_2026_popup"},
    {40147, "father_day_all_2026_popup"},
    {40153, "independence_day_all_2026_popup"},
    {40157, "pick_one_pinata_popup"},
    {40163, "pick_one_cake_2026_popup"},
    {40169, "pick_one_ice_cream_popup"},
    {40174, "pick_one_pretzel_popup"},
    {40189, "pick_one_clown_2026_popup"},
    // Pick one, build your offer
    {40149, "father_day_pick_2026_popup"},
    {40164, "confetti_day_build_offer_2026_popup"},
    {40148, "father_day_build_offer_2026_popup"},
    {40069, "pick_a_mirror_popup"},
    {40111, "pick_a_ball_popup"},
    {40109, "build_your_offer_popup"},
    {40025, "magic_deal_main_popup"},
    {40158, "santa_box_deal_popup"},
    {40038, "coin_boost_deal_main_popup"},
    {40073, "pick_bonus_popup"},
    {40144, "pick_a_spyglass_popup"},
    {40159, "pick_a_xmas_gift_popup"},
    {40165, "pick_a_surprise_box_popup"},
    {40171, "pick_a_watermelon_popup"},
    {40176, "pick_a_beer_glass_popup"},
    {40186, "pick_a_lantern_popup"},
    {40191, "pick_a_circus_carnival_popup"},
    // Coupons
    {40013, "summer_sale"},
    {40019, "autumn_sale"},
    {40024, "winter_sale"},
    {40045, "valentine_sale"},
    {40052, "spring_sale"},
    // Stamps and new themes
    {40041, "stamp_rush_offer"},
    {40160, "early_access_offer", kUntilBought},
    {40040, "new_game_sale", kUntilBought},
    // Holiday offers
    {40033, "new_years_eve_offer_popup"},
    {40034, "new_year_offer_popup"},
    {40035, "spring_festival_offer_popup"},
    {40044, "new_catching_love_offer_popup"},
    {40046, "st_patricks_offer_popup"},
    {40049, "easter_offer_25_popup"},
    {40066, "daily_gift_offer_popup"},
    {40054, "mother_day_offer_popup"},
    {40059, "father_day_offer_popup"},
    {40056, "maritime_day_offer_popup"},
    {40062, "memorial_day_offer_popup"},
    {40064, "independence_day_offer_popup"},
    {40070, "balloon_day_offer_popup"},
    {40074, "labor_day_offer_popup"},
    {40077, "moon_festival_offer_popup"},
    {40080, "beer_offer_popup"},
    {40083, "circus_offer_popup"},
    {40087, "halloween_offer_2025_popup"},
    {40093, "thanksgiving_offer_2025_popup"},
    {40096, "shopping_offer_popup"},
    {40099, "christmas_offer_2025_popup"},
    {40102, "boxing_offer_popup"},
    {40126, "mlk_day_offer_2026_popup"},
    {40105, "new_year_offer_2026_popup"},
    {40117, "spring_festival_offer_2026_popup"},
    {40133, "C_40133_PromoDialog"},
    {40112, "valentine_offer_2025_popup"},
    {40123, "easter_offer_2026_popup"},
    {40120, "sp_day_offer_2026_popup"},
    {40130, "feast_offer_2026_popup"},
    {40135, "mother_day_offer_2026_popup"},
    {40167, "summer_offer_2026_popup"},
    {40155, "xmax_july_offer_2026_popup"},
    {40140, "maritime_day_offer_2026_popup"},
    {40145, "father_day_offer_2026_popup"},
    {40150, "memorial_day_offer_2026_popup"},
    {40151, "independence_day_offer_2026_popup"},
    {40161, "confetti_day_offer_2026_popup"},
    {40177, "labor_day_offer_2026_popup"},
    {40182, "moon_festival_offer_2026_popup"},
    {40032, "cai_shen_offer_popup"},
};

// A plain row needs only a playable activity. A row marked kUntilBought, such as 40160, also needs
// a `purchased` in its data: 0 or 2 passes, 1 fails, and a missing field fails too.
bool isOnOffer(const HotDeal& deal)
{
    if (!ActivityCenterControl::getInstance().canPlay(deal.activityId)) return false;
    // For id 40160 the path is "user.activity_data.40160". Plain rows read the field as well, but
    // the next line ignores it for them.
    Value purchased = DataCenter::get("user.activity_data." + std::to_string(deal.activityId))["purchased"];
    // Existence is tested first, so that an absent field hides the deal whatever number it would
    // convert to.
    return !deal.isUntilBought || (purchased.exists() && purchased.toNumber() != 1);
}

} // namespace

const char* HotDeals::choosePopup()
{
    auto& hub = ActivityCenterControl::getInstance();
    for (const HotDeal& deal : kHotDeals) {
        if (!isOnOffer(deal)) continue;
        // The hub is given the activity's name here, not its id. This has to happen before the key
        // goes out, since the header promises a popup that is ready to open.
        hub.preparePopup(hub.getActivityName(deal.activityId), deal.popup);
        return deal.popup;
    }
    return nullptr;
}
