/*
 * Sets up the rows for coupons, build-your-own offers, seasonal sales and deals. Locks here mostly
 * ask the row's state whether something is left to buy, while taps lead to a store popup. Small
 * tap functions wrap the shared ones where the request must first be completed, the inbox left, or
 * an already finished sale answered without a popup. Treasure bank is the one row whose automatic
 * popup is held back by a stored time.
 */
#include "engine/text/Label.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/UI/Labels/CountDownLabel.h"

namespace ActivityRows {
namespace {

/// `usedUp` is the `coupon_flag` that says that neither coupon is valid any more.
Row couponSale(const char* name, int id, int usedUp, double from, Tap tap)
{
    // The used-up value differs between coupons, 2 for `summer_sale` but 4 for `xmas_coupon`, so a
    // new row must give the one that its own event sends.
    return {name, id, unless(is("coupon_flag", usedUp), from), std::move(tap), packageAd()};
}

bool areAllThreeBought(const Value& state)
{
    Value bought = state["purchase_flag"];
    // Purchases are indexed from 1. Flags of 1, 1, 0 leave the sale open; a missing entry does
    // too, as it is not equal to 1.
    return bought[1] == 1 && bought[2] == 1 && bought[3] == 1;
}

bool isDealUsedUp(const Value& state)
{
    // After three purchases the deal still lasts while its chest holds something.
    return areAllThreeBought(state) && state["chest"].empty();
}

void atOnceOutsideCenter(const Row& row, const TouchRequest& request)
{
    // Looked up at each tap, by row id, so the choice follows whether the activities center shows
    // the sale at that moment.
    bool hasPage = ActivityCenterControl::getInstance().isActivityShowInActivityCenter(row.id());
    (hasPage ? storeDirect("@_popup") : direct("@_popup"))(row, request);
}

/// Its time runs to the end in its state, not to that in the day's record.
Node* rechargeGiftsAd(const Row& row, Node& parent, const Value& slot)
{
    Node* advert = layout("lobby_ad")(row, parent, slot);
    // The end is copied into the function, which works out the rest anew at each call. The
    // countdown therefore needs neither the row nor its state to stay alive.
    auto left = [end = row.state()["end_ts"].number()] { return ServerClock::getTsLeftTime(end); };
    // An expired sale gets the plain advert, with no countdown started.
    if (left() <= 0) return advert;
    // If the layout has no label at this path, showTimeLeft handles the countdown by node name
    // instead.
    if (auto* label = advert->find<Label>("root.node_countdown.label_countdown"))
        CountDownLabel::start(*label, left);
    else
        showTimeLeft(*advert, "node_countdown", left);
    return advert;
}

void openRepeatWin(const Row& row, const TouchRequest& request)
{
    // The origin arrives in the params, and is copied to the data before storeDirect receives the
    // request.
    request.data().set("from", request.params["from"]);
    storeDirect("@_popup")(row, request);
}

void leaveInboxForOffer(const Row& row, const TouchRequest& request)
{
    // Sent before the offer is opened, and for every origin, not just for taps in the inbox.
    EventCenter::pushEvent(EVENTNAMES::INBOX::QUIT);
    storeDirect("@_popup")(row, request);
}

/// Also a login at which its popup is forced waits for the pause.
bool hasTreasureBankPaused()
{
    constexpr double kPause = 3600;
    // The id must match that of the `treasure_bank_xmas` row, whose last automatic popup is meant.
    double last = libMM::getTimeForKey(ActivityBaseDialogCreator::autoPopKey(40020));
    // Server time is in milliseconds and the stored time in seconds, hence the division. A popup
    // noted at 10000 allows the next at 13600, not at 13599.
    return ServerClock::getNewServerTime() / 1000 - last >= kPause;
}

double newGameSaleLock(const Row& row)
{
    Value state = row.state();
    // Three things hide the row: no state, a barred theme, or a collected task. Otherwise the lock
    // is 2.
    return state.empty() || isBarredTheme(state["tid"]) || state.at("task.collect") == 1 ? kHidden : 2;
}

void openNewGameSale(const Row& row, const TouchRequest& request)
{
    // The lock makes the same check, but an automatic popup is tested again here and answered with
    // an empty callback. Taps from elsewhere still open the sale.
    if (request.isFrom(Origin::kAutoPop) && row.state().at("task.collect") == 1) return request.callback({});
    tail("@")(row, request);
}

// The autumn, winter, spring and valentine sales also need the `summer_sale` package, so it must
// stay available while one of them is in use. `card_rush_sale` uses areAllThreeBought directly, as
// it has no chest to wait for.
Rows saleAndCoupons()
{
    // clang-format off
    return {
        couponSale("summer_sale", 40013, 2, 100, storeDirect("@")),
        couponSale("autumn_sale", 40019, 2, 100, storeDirect("@")).needs({"summer_sale"}),
        couponSale("winter_sale", 40024, 2, 100, storeDirect("@")).needs({"summer_sale"}),
        couponSale("spring_sale", 40052, 2, 100, storeDirect("@")).needs({"summer_sale"}),
        couponSale("valentine_sale", 40045, 2, 2, storeDirect("@")).needs({"summer_sale"}),
        couponSale("cyber_coupon", 40026, 2, 2, overStore("@")),
        couponSale("super_bowl_coupon", 40128, 3, 2, storeDirect("@")),
        couponSale("xmas_coupon", 40031, 4, 2, overStore("@")),
        couponSale("independence_day_coupon_2026", 40154, 3, 2, storeDirect("@_popup")),
        couponSale("halloween_coupon_2026", 40198, 3, 2, storeDirect("@_popup")),

        Row("build_your_offer", 40109, until(is("is_finish", 1), 100), storeDirect("@_popup"), packageAd()),
        Row("father_day_build_offer_2026", 40148, until(is("is_finish", 1), 100), storeDirect("@_popup"), packageAd()),
        Row("confetti_day_build_offer_2026", 40164, until(is("is_finish", 1), 100), storeDirect("@_popup"), packageAd()),
        Row("butterfly_sale", 40138, until(is("state", 2), 100), atOnceOutsideCenter, packageAd()),
        Row("beach_ball_sale", 40170, until(is("state", 2), 100), atOnceOutsideCenter, packageAd()),
        Row("wish_ribbon_sale", 40185, until(is("state", 2), 100), atOnceOutsideCenter, packageAd()),

        Row("veterans_day_sale", 40090, whilePrizesLast(100), thenNumberOrigin(storeDirect("@_popup")), layout("adv")).silent(),
        Row("snowy_sale", 40108, whilePrizesLast(100), thenNumberOrigin(storeDirect("@")), layout("adv")).silent(),
        Row("endless_sale_new_year", 20019, whilePrizesLast(0), thenNumberOrigin(storeDirect("@_popup")), packageAd()),

        Row("magic_deal", 40025, unless(isDealUsedUp, 100), storeDirect("@_main_popup"), packageAd()).tapOpens(),
        Row("coin_boost_deal", 40038, unless(isDealUsedUp, 100), storeDirect("@_main_popup"), packageAd()).tapOpens(),
        Row("card_rush_sale", 40012, unless(areAllThreeBought, 100), storeDirect("@_popup"), packageAd()).with(&Row::resource_key_func, albumSeasonPackage("card_rush_sale")),

        Row("recharge_gifts", 40008, until({}, 100), storeDirect("@_main_popup"), rechargeGiftsAd),
        Row("repeat_win", 20020, level(100), openRepeatWin, packageAd()),
        Row("pass_rush_offer_triple", 20009, until(is("purchase_flag", 1), 2), leaveInboxForOffer, packageAd()),
        Row("treasure_bank_xmas", 40020, until({}, 2), storeDirect("@"), packageAd()).needs({"treasure_bank_reward"}).with(&Row::is_auto_pop_func, hasTreasureBankPaused),
        Row("valentine_offer_2025", 40112, level(2), storeDirect("@_popup"), layout("lobby")),
        Row("new_game_sale", 40040, newGameSaleLock, openNewGameSale).pauses(3600),
        Row("thanksgiving_sale", 40016, dealState(25, 2)),
    };
    // clang-format on
}

const Family saleAndCouponFamily(130, saleAndCoupons);

} // namespace
} // namespace ActivityRows
