/*
 * Makes the adverts for holiday entrances, whose taps lead to an offer, the money bank, a coupon
 * or just a banner. datedAdvert covers the bulk of the table: it wraps a row's tap with date
 * windows and a shake event, and names the entrance as the package. Window starts come from utc,
 * so they are fixed moments that do not move with the player's time zone. The four rows at the end
 * have no windows. One of them builds the Valentine coupon advert, which reads the coupon list
 * when built and again after a purchase dialog closes.
 */
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/UI/Banner.h"

#include <chrono>

namespace ActivityRows {
namespace {

/// Seconds since 1970.
double utc(int year, int month, int day, int hour)
{
    // No time zone or daylight saving is applied, so the hour must be given in UTC. For 29 January
    // 2025 the date is day 20117 since 1970.
    std::chrono::sys_days date = std::chrono::year(year) / month / day;
    // Days and hours add up to a count of hours, which the conversion turns into seconds: 20117
    // days and 8 hours are 482816 hours, or 1738137600 seconds.
    return std::chrono::duration<double>(date.time_since_epoch() + std::chrono::hours(hour)).count();
}

/// An advert from the package of a holiday's entrance, whose tap acts only on certain days.
Row datedAdvert(const char* name, int id, const char* entrance, const char* layoutName, Tap tap,
                std::vector<DateWindow> windows,
                const char* shakeEvent = EVENTNAMES::HOLIDAY_DAY_ENTER::SHAKE_LBL)
{
    // The empty braces stand where other rows pass a level rule; the windows go to dated together
    // with the tap, so they bear on the tap and not on the building of the advert. Windows and tap
    // are taken by value and moved on, since this function has no more use for them. A null shake
    // event is passed through as it is, which matching_loves_mb makes use of.
    return Row(name, id, {}, dated(std::move(windows), std::move(tap), shakeEvent), layout(layoutName))
        .package(entrance);
}

// The table hands this tap to dated, so the date windows and canPlay are two separate gates: on a
// matching day the coupon can still be unavailable.
void openIndependenceCoupon(const Row& row, const TouchRequest& request)
{
    // The popup's name is written out because the tapped row is called
    // independence_day_enter_coupon_2026, while the activity asked about and opened is another
    // one.
    if (ActivityCenterControl::getInstance().canPlay("independence_day_coupon_2026"))
        return direct("independence_day_coupon_2026_popup")(row, request);
    // This is the event that datedAdvert hands on by default, and this tap's row keeps that
    // default. If the row is ever given an event of its own, this line has to change with it.
    EventCenter::pushEvent(EVENTNAMES::HOLIDAY_DAY_ENTER::SHAKE_LBL);
}

// Takes the row and the request only to fit the Tap signature; the banner is the same whatever
// they hold.
void sayEventsAreOver(const Row&, const TouchRequest&)
{
    Banner::show("Events over!");
}

/// `arr1_node` has room for two coupons, or marks both as used; `arr2_node` shows a single one.
void showValentineCoupons(Node& advert)
{
    // Runs at build and again on refresh, so it sets parts both ways instead of only switching
    // them on: a node shown for two coupons has to be hidden when one remains.
    std::vector<std::string> multipliers;
    Value coupons = DataCenter::get("user.store_info.coupon.coupon_list");
    // Keeps the coupons tied to valentine_sale in list order, so the first of them fills lbl1 and
    // the second lbl2. A coins_multi of 2 becomes the text 2X.
    for (const Value& coupon : coupons.list())
        if (coupon["cp_type"] == ActivityQueries::getActivityID("valentine_sale"))
            multipliers.push_back(coupon["coins_multi"].toText("0") + "X");

    // The used marks sit in the pair node, so an empty list counts as a pair: no coupon shows
    // arr1_node with its marks, one shows arr2_node, and two show arr1_node with both texts.
    bool areUsed = multipliers.empty(), isPair = areUsed || multipliers.size() == 2;
    showPart(advert, "arr1_node", isPair);
    showPart(advert, "arr2_node", !isPair);
    if (multipliers.size() > 2) return;

    // The dot belongs to the prefix, so that adding lbl1 gives arr1_node.lbl1 or arr2_node.lbl1.
    std::string group = isPair ? "arr1_node." : "arr2_node.";
    // Both places are visited even when fewer coupons exist, since a spare label has to be hidden.
    // With one coupon of 3X, arr2_node.lbl1 is shown and set to 3X while arr2_node.lbl2 is hidden;
    // with none, both labels of arr1_node are hidden and both used marks appear.
    for (size_t i = 0; i < 2; ++i) {
        std::string number = std::to_string(i + 1);
        // The used and coins parts are looked up under arr1_node even when arr2_node is the one
        // shown; they then change inside a hidden node.
        showPart(advert, "arr1_node.used" + number, areUsed);
        showPart(advert, "arr1_node.coins" + number, !areUsed);
        showPart(advert, group + "lbl" + number, i < multipliers.size());
        // The bound is checked again because a label can exist for a place that has no coupon, and
        // multipliers[i] would then read past the end.
        if (auto* label = advert.find<Label>(group + "lbl" + number); label && i < multipliers.size())
            label->setText(multipliers[i]);
    }
}

// The layout is built first and filled afterwards, since the coupon parts are looked up inside the
// finished advert.
Node* valentineCouponAd(const Row& row, Node& parent, const Value& slot)
{
    Node* advert = layout("coupon_adv")(row, parent, slot);
    showValentineCoupons(*advert);
    // A purchase may change the coupon list, so the parts are worked out anew when the success
    // dialog closes: going from two coupons to one moves the display from arr1_node to arr2_node.
    // The listener is registered on the same advert whose pointer it captures.
    EventCenter::registerObjectEvent(
        EVENTNAMES::STORE::CLOSE_PURCHASE_SUCCESS_DIALOG,
        [advert](const Value&) { showValentineCoupons(*advert); }, *advert);
    return advert;
}

// A row may have several windows; enter_fake_father_day_sale has three. Rows that leave out the
// last argument use the HOLIDAY_DAY_ENTER event, so a holiday with an event of its own must name
// it. Ids do not follow the order of the table, as 1062 stands before 1061, so search the whole
// list before giving a new row its id.
Rows holidayAdverts()
{
    // clang-format off
    return {
        datedAdvert("spring_festival_promotion1", 1011, "new_year_enter", "adv3", direct("spring_festival_offer_popup"), {{utc(2025, 1, 29, 8), 1}}, EVENTNAMES::NEW_YEAR_ENTER::SHAKE_LBL),
        datedAdvert("spring_festival_promotion2", 1012, "new_year_enter", "adv3", direct("spring_festival_offer_popup"), {{utc(2025, 1, 31, 8), 1}}, EVENTNAMES::NEW_YEAR_ENTER::SHAKE_LBL),
        datedAdvert("spring_festival_mb_promotion1", 1013, "new_year_enter", "adv1", moneyBankTap, {{utc(2025, 1, 27, 8), 1}}, EVENTNAMES::NEW_YEAR_ENTER::SHAKE_LBL),
        datedAdvert("spring_festival_mb_promotion2", 1014, "new_year_enter", "adv1", moneyBankTap, {{utc(2025, 2, 2, 8), 1}}, EVENTNAMES::NEW_YEAR_ENTER::SHAKE_LBL),
        datedAdvert("matching_loves_mb", 1015, "valentine_day_enter", "mb_adv", moneyBankTap, {{utc(2025, 2, 17, 8), 1}}, nullptr),
        datedAdvert("enter_fake_sp_day_mb", 1020, "sp_day_enter", "mb_ad", moneyBankTap, {{utc(2025, 3, 17, 7), 1}}, EVENTNAMES::SP_DAY_ENTER::SHAKE_LBL),
        datedAdvert("enter_fake_sp_day_sale", 1021, "sp_day_enter", "sign_ad", directWithoutData("st_patricks_offer_popup"), {{utc(2025, 3, 14, 7), 2}, {utc(2025, 3, 18, 7), 1}}, EVENTNAMES::SP_DAY_ENTER::SHAKE_LBL),
        datedAdvert("enter_fake_easter_mb", 1022, "easter_enter", "mb_ad", moneyBankTap, {{utc(2025, 4, 21, 0), 1}}, EVENTNAMES::EASTER_ENTER::SHAKE_LBL),
        datedAdvert("enter_fake_easter_sale", 1023, "easter_enter", "sign_ad", directWithoutData("easter_offer_25_popup"), {{utc(2025, 4, 15, 0), 2}, {utc(2025, 4, 19, 0), 1}}, EVENTNAMES::EASTER_ENTER::SHAKE_LBL),
        datedAdvert("enter_fake_easter_mb_2026", 1065, "easter_enter_2026", "mb_ad", moneyBankTap, {{utc(2026, 4, 5, 7), 2}}, EVENTNAMES::EASTER_ENTER_2026::SHAKE_LBL),
        datedAdvert("enter_fake_easter_sale_2026", 1066, "easter_enter_2026", "sign_ad", directWithoutData("easter_offer_2026_popup"), {{utc(2026, 3, 31, 7), 2}, {utc(2026, 4, 4, 7), 2}}, EVENTNAMES::EASTER_ENTER_2026::SHAKE_LBL),
        datedAdvert("mother_day_enter_offer", 1024, "mother_day_enter", "adv_offer", direct("mother_day_offer_popup"), {{utc(2025, 5, 6, 7), 2}, {utc(2025, 5, 10, 7), 1}}, EVENTNAMES::MOTHER_DAY_ENTER::SHAKE_LBL),
        datedAdvert("mother_day_enter_mb", 1025, "mother_day_enter", "adv_mb", moneyBankTap, {{utc(2025, 5, 11, 7), 2}}, EVENTNAMES::MOTHER_DAY_ENTER::SHAKE_LBL),
        datedAdvert("enter_fake_father_day_sale", 1026, "father_day_enter", "sign_ad", direct("father_day_offer_popup"), {{utc(2025, 6, 10, 7), 1}, {utc(2025, 6, 11, 7), 1}, {utc(2025, 6, 14, 7), 1}}, EVENTNAMES::FATHER_DAY_ENTER::SHAKE_LBL),
        datedAdvert("enter_fake_father_day_mb", 1027, "father_day_enter", "mb_ad", moneyBankTap, {{utc(2025, 6, 16, 7), 1}}, EVENTNAMES::FATHER_DAY_ENTER::SHAKE_LBL),
        datedAdvert("maritime_day_enter_offer", 1028, "maritime_day_enter", "adv_offer", direct("maritime_day_offer_popup"), {{utc(2025, 5, 24, 7), 1}, {utc(2025, 5, 27, 7), 2}}, EVENTNAMES::MARITIME_DAY_ENTER::SHAKE_LBL),
        datedAdvert("maritime_day_enter_mb", 1029, "maritime_day_enter", "adv_mb", moneyBankTap, {{utc(2025, 5, 26, 7), 1}}, EVENTNAMES::MARITIME_DAY_ENTER::SHAKE_LBL),
        datedAdvert("independence_day_enter_mb_2026", 1067, "independence_day_enter_2026", "Node_Mb_Ad", moneyBankTap, {{utc(2026, 7, 5, 7), 2}}),
        datedAdvert("independence_day_enter_offer_2026", 1068, "independence_day_enter_2026", "Node_Offer_Ad", direct("independence_day_offer_2026_popup"), {{utc(2026, 6, 30, 7), 2}, {utc(2026, 7, 3, 7), 2}}),
        datedAdvert("independence_day_enter_coupon_2026", 1069, "independence_day_enter_2026", "Node_Coupon_Ad", openIndependenceCoupon, {{utc(2026, 7, 2, 7), 1}, {utc(2026, 7, 5, 7), 1}}),
        datedAdvert("summer_carnival_enter_mb", 1037, "summer_carnival_enter", "Node_Mb_Ad", moneyBankTap, {{utc(2025, 7, 21, 7), 1}}),
        datedAdvert("summer_carnival_enter_offer", 1038, "summer_carnival_enter", "Node_Offer_Ad", direct("daily_gift_offer_popup"), {{utc(2025, 7, 19, 7), 1}, {utc(2025, 7, 23, 7), 2}}),
        datedAdvert("balloon_day_enter_mb", 1039, "balloon_day_enter", "Node_Mb_Ad", moneyBankTap, {{utc(2025, 8, 10, 7), 1}}),
        datedAdvert("balloon_day_enter_offer", 1040, "balloon_day_enter", "Node_Offer_Ad", direct("balloon_day_offer_popup"), {{utc(2025, 8, 5, 7), 2}, {utc(2025, 8, 9, 7), 1}}),
        datedAdvert("labor_day_enter2_mb", 1041, "labor_day_enter2", "Node_Mb_Ad", moneyBankTap, {{utc(2025, 8, 31, 7), 2}}),
        datedAdvert("labor_day_enter2_offer", 1042, "labor_day_enter2", "Node_Offer_Ad", direct("labor_day_offer_popup"), {{utc(2025, 8, 26, 7), 2}, {utc(2025, 8, 30, 7), 2}}),
        datedAdvert("moon_festival_enter_mb", 1043, "moon_festival_enter", "Node_Mb_Ad", moneyBankTap, {{utc(2025, 9, 15, 7), 1}}),
        datedAdvert("moon_festival_enter_offer", 1044, "moon_festival_enter", "Node_Offer_Ad", direct("moon_festival_offer_popup"), {{utc(2025, 9, 13, 7), 1}, {utc(2025, 9, 16, 7), 2}}),
        datedAdvert("beer_enter_mb", 1045, "beer_enter", "Node_Mb_Ad", moneyBankTap, {{utc(2025, 10, 5, 7), 2}}),
        datedAdvert("beer_enter_offer", 1046, "beer_enter", "Node_Offer_Ad", direct("beer_offer_popup"), {{utc(2025, 9, 30, 7), 2}, {utc(2025, 10, 4, 7), 1}}),
        datedAdvert("matching_loves_mb_2025", 1062, "valentine_day_enter_2025", "Node_Mb_Ad", moneyBankTap, {{utc(2026, 2, 15, 8), 2}}),
        datedAdvert("matching_loves_offer_2025", 1061, "valentine_day_enter_2025", "Node_Offer_Ad", direct("valentine_offer_2025_popup"), {{utc(2026, 2, 10, 8), 2}, {utc(2026, 2, 14, 8), 1}}),
        datedAdvert("spring_festival_enter_mb_2026", 1063, "spring_festival_enter_2026", "Node_Mb_Ad", moneyBankTap, {{utc(2026, 2, 22, 8), 2}}),
        datedAdvert("spring_festival_enter_offer_2026", 1064, "spring_festival_enter_2026", "Node_Offer_Ad", direct("spring_festival_offer_2026_popup"), {{utc(2026, 2, 17, 8), 2}, {utc(2026, 2, 20, 8), 2}}),
        datedAdvert("circus_carnival_enter_mb", 1047, "circus_carnival_enter", "Node_Mb_Ad", moneyBankTap, {{utc(2025, 10, 19, 7), 2}}),
        datedAdvert("circus_carnival_enter_offer", 1048, "circus_carnival_enter", "Node_Offer_Ad", direct("circus_offer_popup"), {{utc(2025, 10, 14, 7), 2}, {utc(2025, 10, 18, 7), 1}}),
        datedAdvert("haunt_the_house_enter_2025_mb", 1049, "haunt_the_house_enter_2025", "Node_Mb_Ad", moneyBankTap, {{utc(2025, 11, 2, 7), 2}}),
        datedAdvert("haunt_the_house_enter_2025_offer", 1050, "haunt_the_house_enter_2025", "Node_Offer_Ad", direct("halloween_offer_2025_popup"), {{utc(2025, 10, 28, 7), 2}, {utc(2025, 11, 1, 7), 5}}),
        datedAdvert("thanksgiving_enter_2025_mb", 1053, "thanksgiving_enter_2025", "Node_Mb_Ad", moneyBankTap, {{utc(2025, 11, 24, 7), 1}}),
        datedAdvert("thanksgiving_enter_2025_offer", 1054, "thanksgiving_enter_2025", "Node_Offer_Ad", direct("thanksgiving_offer_2025_popup"), {{utc(2025, 11, 22, 7), 1}, {utc(2025, 11, 25, 7), 2}}),
        datedAdvert("shopping_enter_mb", 1051, "shopping_enter", "Node_Mb_Ad", moneyBankTap, {{utc(2025, 11, 30, 7), 2}}),
        datedAdvert("shopping_enter_offer", 1052, "shopping_enter", "Node_Offer_Ad", direct("shopping_offer_popup"), {{utc(2025, 11, 29, 7), 1}, {utc(2025, 12, 2, 7), 2}}),
        datedAdvert("new_year_enter_2025_mb", 1057, "new_year_enter_2025", "Node_Mb_Ad", moneyBankTap, {{utc(2026, 1, 11, 8), 2}}),
        datedAdvert("new_year_enter_2025_offer", 1058, "new_year_enter_2025", "Node_Offer_Ad", direct("new_year_offer_2026_popup"), {{utc(2026, 1, 10, 8), 1}, {utc(2026, 1, 13, 8), 2}}),
        datedAdvert("christmas_enter_2025_mb", 1055, "christmas_enter_2025", "Node_Mb_Ad", moneyBankTap, {{utc(2025, 12, 21, 7), 2}}),
        datedAdvert("christmas_enter_2025_offer", 1056, "christmas_enter_2025", "Node_Offer_Ad", direct("christmas_offer_2025_popup"), {{utc(2025, 12, 16, 7), 2}, {utc(2025, 12, 20, 7), 1}, {utc(2025, 12, 23, 7), 2}}),
        datedAdvert("sp_day_enter_2026_mb", 1060, "sp_day_enter_2026", "Node_Mb_Ad", moneyBankTap, {{utc(2026, 3, 15, 2), 2}}),
        datedAdvert("sp_day_enter_2026_offer", 1059, "sp_day_enter_2026", "Node_Offer_Ad", direct("sp_day_offer_2026_popup"), {{utc(2026, 3, 10, 2), 2}, {utc(2026, 3, 14, 2), 1}}),

        Row("matching_loves_sale", 1016, {}, direct("valentine_sale"), valentineCouponAd).package("valentine_day_enter"),
        Row("matching_loves_offer", 1017, {}, direct("new_catching_love_offer_popup"), layout("@")).package("valentine_day_enter"),
        Row("matching_loves_over", 1018, {}, sayEventsAreOver, layout("@")).package("valentine_day_enter"),
        Row("maritime_day_enter_over", 1030, {}, emptyTap, layout("adv_over")).package("maritime_day_enter"),
    };
    // clang-format on
}

// Nothing else here uses this constant by name; its work is done by being constructed during
// static initialization.
const Family holidayAdvertFamily(20, holidayAdverts);

} // namespace
} // namespace ActivityRows
