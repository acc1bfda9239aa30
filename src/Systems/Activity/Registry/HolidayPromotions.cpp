/*
 * Lists holiday sales and offers. Most rows open a store dialog and carry a lobby advert, often
 * with a countdown. The three sale rows at 40104, 40143 and 40175 instead hang their lock on the
 * "open" state being -1. Then come rows with a name and an id alone, and two whose lock is a
 * dealState(). mlk_day_offer is the exception among the offers: it opens with direct(), has a
 * looping advert and sets one more Row member through with().
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

/// The promotions without a tap and an advert are shown by the everyday deal's advert.
Rows holidayPromotions()
{
    // clang-format off
    return {
        Row("beer_offer", 40080, level(2), storeDirect("@_popup"), countdown(layout("lobby"))),
        Row("beer_festival_offer_2026", 40172, level(2), storeDirect("@_popup"), countdown(layout("lobby"))),
        Row("moon_festival_offer_2026", 40182, level(2), storeDirect("@_popup"), layout("lobby")),
        Row("boxing_offer", 40102, level(2), storeDirect("@_popup"), layout("lobby")),
        Row("mlk_day_offer_2026", 40126, level(2), storeDirect("@_popup"), countdown(layout("lobby"))),
        Row("new_year_offer_2026", 40105, level(2), storeDirect("@_popup"), countdown(layout("lobby"), "countdown")),
        Row("halloween_offer_2025", 40087, level(2), storeDirect("@_popup"), countdown(layout("lobby"))),
        Row("thanksgiving_offer_2025", 40093, level(2), storeDirect("@_popup"), countdown(layout("lobby"))),
        Row("shopping_offer", 40096, level(2), storeDirect("@_popup"), countdown(layout("lobby"))),
        Row("spring_festival_offer_2026", 40117, level(2), storeDirect("@_popup"), countdown(layout("lobby"))),
        Row("feast_offer_2026", 40130, level(2), storeDirect("@_popup"), countdown(layout("lobby"))),
        Row("memorial_day_offer", 40062, level(2), storeDirect("@_popup"), countdown(layout("adv"))),
        Row("memorial_day_offer_2026", 40150, level(2), storeDirect("@_popup"), countdown(layout("adv"))),
        Row("mlk_day_offer", 40037, level(1), direct("@_popup"), looping(layout("adv"), {{"zjm_title", "animation"}})).with(&Row::showFestivalFunc, packageAd("FestivalAd")),

        Row("box_sale", 40104, unless(is("open", -1), 100), storeDirect("@"), layout("ggw")).tapOpens(),
        Row("lucky_scoop_sale", 40143, unless(is("open", -1), 100), storeDirect("@"), layout("ggw")).tapOpens(),
        Row("champagne_sale", 40175, unless(is("open", -1), 100), storeDirect("@"), layout("ggw")).tapOpens(),

        Row("new_year_promotion_before", 20010),
        Row("new_year_promotion_after", 20015),
        Row("black_friday", 20004),
        Row("catching_love_offer", 20014),
        Row("president_day_offer", 20016),
        Row("saint_patricks_offer", 20022),
        Row("easter_offer", 40001),
        Row("labor_crazy_deal", 40010, dealState(22, 2)),
        Row("halloween_crazy_offer", 40014, dealState(23, 2)).package("halloween_deal_and_adv"),
    };
    // clang-format on
}

// Takes the function that builds the promotions. When adding one, compare the countdown() argument
// with the layout in use: new_year_offer_2026 passes "countdown" for the same "lobby" layout with
// which other rows pass no name at all.
const Family holidayPromotionFamily(30, holidayPromotions);

} // namespace
} // namespace ActivityRows
