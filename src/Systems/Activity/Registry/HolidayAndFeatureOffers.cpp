/*
 * Declares the rows of holiday and feature offers: when each is visible, what a tap does and which
 * advert it shows. For the bulk of them that is a level, a store tap and a layout, put together
 * from shared building blocks. The functions above the table cover what these blocks do not: the
 * early access offer's lock, the union gift's sold-out test, and taps that act differently when
 * they come from the store.
 */
#include "src/Model/DataCenter.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/Systems/VIP/VIPController.h"

namespace ActivityRows {
namespace {

/// A VIP boost opens the new theme anyway.
bool isEarlyAccessOffered()
{
    // Either a VIP boost or the matching theme purchase is enough to withdraw the offer.
    return !VIPController::getInstance().isVipBoostAvailable() &&
           !Services::isTrue("acquisitionTheme.isBuyNewUserMatchingEarlyAccessTheme");
}

double earlyAccessLock(const Row& row)
{
    Value state = row.state();
    // The theme is show_feature, or tid where that gives no number; a barred theme hides the offer
    // even while it would otherwise stand.
    bool isBarred = isBarredTheme(state["show_feature"].toNumber(state["tid"].toNumber()));
    // until returns a rule, which is called at once with this row, so the purchased state is
    // weighed only when the offer stands.
    return isEarlyAccessOffered() && !isBarred ? until(is("purchased", 1), 2)(row) : kHidden;
}

bool isUnionGiftSoldOut()
{
    // The id is written out because the test gets no row; it must stay the same as that of
    // union_gift_offer, the row it is given to.
    return DataCenter::get("user.activity_data.40028.purchase_flag").placeOf(0) == 0;
}

void queueExceptFromStore(const Row& row, const TouchRequest& request)
{
    // A request from the store ends here with nothing opened; any other is passed to the tail tap.
    if (!request.isFrom(Origin::kStore)) tail("@_popup")(row, request);
}

void openTotemDeal(const Row& row, const TouchRequest& request)
{
    bool isInStore = request.isFrom(Origin::kStore);
    // Style and source must be in the data before openMainDialog receives it: 1 with the store, or
    // 2 with lobby_ad.
    request.data().set("style", isInStore ? 1 : 2);
    request.data().set("from", isInStore ? Origin::kStore : "lobby_ad");
    // Without a controller for the row the tap does nothing.
    if (auto* deal = controllerOf(row, Owner::Game)) deal->openMainDialog(request.data(), request.callback);
}

/// An offer that has a second advert, for festival slots.
Row festivalOffer(const char* name, int id, Tap tap, Advert advert)
{
    // Level 1 is fixed for these rows. The ordinary advert comes from the argument, the second one
    // from packageAd with FestivalAd.
    return Row(name, id, level(1), std::move(tap), std::move(advert))
        .with(&Row::showFestivalFunc, packageAd("FestivalAd"));
}

// Rows 40032 to 40035 and 40044 name the same skeletons and loops as kFestivalLoops does for the
// everyday deal, and the Node_Time rows stand in kFestivalTimeNodes too, so renaming a node or an
// animation may mean changing both places. The early access row uses isEarlyAccessOffered in its
// lock and again as its auto-pop test; the barred theme is checked only by the lock.
Rows featureOffers()
{
    // clang-format off
    return {
        festivalOffer("st_patricks_offer", 40046, storeDirect("@_popup"), layout("ggw")),
        Row("easter_offer_25", 40049, level(1), storeDirect("@_popup"), countdown(layout("adv"))),
        Row("daily_gift_offer", 40066, level(1), storeDirect("@_popup"), layout("ggw")),
        Row("balloon_day_offer", 40070, level(1), storeDirect("@_popup"), layout("ggw")),
        festivalOffer("cai_shen_offer", 40032, storeDirect("@_popup"), looping(layout("cai_shen_offer_adv"), {{"spine_title", "adx"}})),
        festivalOffer("new_year_offer", 40034, queueExceptFromStore, looping(layout("ggw"), {{"spine_ggw", "animation"}})),
        festivalOffer("new_years_eve_offer", 40033, storeDirect("@_popup"), looping(layout("ggw"), {{"spine_ggw", "animation"}})),
        festivalOffer("spring_festival_offer", 40035, storeDirect("@_popup"), looping(countdown(layout("ggw"), "countdown"), {{"moon", "yueliang"}, {"tree", "tree"}, {"title", "logo"}})),
        festivalOffer("new_catching_love_offer", 40044, storeDirect("@_popup"), looping(layout("ggw"), {{"xin_m", "animation_ggw"}, {"title", "title"}})),
        Row("maritime_day_offer", 40056, level(2), storeDirect("@_popup"), layout("adv")),
        Row("maritime_day_offer_2026", 40140, level(2), storeDirect("@_popup"), layout("adv")),
        Row("mother_day_offer", 40054, level(2), storeDirect("@_popup"), layout("lobby")),
        Row("father_day_offer", 40059, level(2), storeDirect("@_popup"), layout("lobby")),
        Row("independence_day_offer", 40064, level(2), storeDirect("@_popup"), layout("lobby")),
        Row("labor_day_offer", 40074, level(2), storeDirect("@_popup"), layout("lobby")),
        Row("moon_festival_offer", 40077, level(2), storeDirect("@_popup"), layout("adv")),
        Row("circus_offer", 40083, level(2), storeDirect("@_popup"), layout("adv")),
        Row("circus_offer_2026", 40187, level(2), storeDirect("@_popup"), layout("adv")),
        Row("father_day_offer_2026", 40145, level(2), storeDirect("@_popup"), countdown(layout("lobby"), "Node_Time")),
        Row("labor_day_offer_2026", 40177, level(2), storeDirect("@_popup"), countdown(layout("lobby"), "Node_Time")),
        Row("confetti_day_offer_2026", 40161, level(2), storeDirect("@_popup"), countdown(layout("lobby"), "Node_Time")),
        Row("independence_day_offer_2026", 40151, level(2), storeDirect("@_popup"), countdown(layout("lobby"), "Node_Time")),
        Row("christmas_offer_2025", 40099, level(2), storeDirect("@_popup"), countdown(layout("lobby"))),
        Row("mother_day_offer_2026", 40135, level(2), storeDirect("@_popup"), packageAd()),
        Row("xmax_july_offer_2026", 40155, level(2), storeDirect("@_popup"), packageAd()),
        Row("summer_offer_2026", 40167, level(2), storeDirect("@_popup"), packageAd()),
        Row("union_gift_offer", 40028, level(40), overStore("@"), packageAd()).with(&Row::not_c_activities_popup, isUnionGiftSoldOut),
        Row("stamp_rush", 40030, level(25), storeDirect("@"), countdown(layout("adv"))),
        Row("stamp_rush_offer", 40041, level(100), storeDirect("@"), countdown(layout("adv"))),
        Row("spin_boost", 40086, level(100), storeDirect("@_ad"), countdown(layout("adv"))),
        Row("early_access_offer", 40160, earlyAccessLock, tail("@")).needsTheme(11057).with(&Row::is_auto_pop_func, isEarlyAccessOffered),
        Row("totem_deal_2025", 40116, ifBuilt(level(100)), openTotemDeal, controllerAd()),
        Row("labor_day_spin_2026", 40180, until({}, 100), storeDirect("@_popup"), packageAd()),
        Row("santa_box_deal", 40158, level(100), storeDirect("@_popup"), packageAd()).needs({"tapPrizeBox"}),
        Row("black_friday_new", 40022, dealState(24, 2)),
        Row("c_act_40133", 40133, withData(Owner::PromoIfAll, 100, 100), styledPromo(Owner::PromoIfAll), controllerAd(Owner::PromoIfAll)),
        Row("c_act_40134", 40134, withData(Owner::PromoIfAll, 2, 2), styledPromo(Owner::PromoIfAll)).tapOpens(),
        Row("c_act_40139", 40139, withData(Owner::PromoIfAll, 2, 2), styledPromo(Owner::PromoIfAll), controllerAd(Owner::PromoIfAll)),
        Row("c_act_40166", 40166, withData(Owner::Promo, 100, 2), styledPromo(Owner::Promo), controllerAd(Owner::Promo)),
    };
    // clang-format on
}

const Family featureOfferFamily(110, featureOffers);

} // namespace
} // namespace ActivityRows
