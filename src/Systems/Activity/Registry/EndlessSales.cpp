/*
 * Builds the rows for sales with repeat purchases and hands the function that makes them to a
 * Family constant. One row carries the purchase-limit test, which reads its counts from the state
 * it is given; the others use whilePrizesLast with a number instead.
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

bool isPurchaseLimitReached(const Value& state)
{
    // A state without max_purchase_limit counts as having a limit of 1, so one purchase reaches
    // it; with a limit of 3, counts of 3 and above do.
    return state["purchased_count"].number() >= state["max_purchase_limit"].number(1);
}

/// Sales that can be bought again and again.
Rows endlessSales()
{
    // clang-format off
    return {
        Row("pass_rush_offer", 20006, until(isPurchaseLimitReached, 2), tail("@_popup"), packageAd()),
        Row("endless_sale", 20005, whilePrizesLast(0), thenNumberOrigin(storeDirect("@_popup")), packageAd()),
        Row("endless_sale_easter", 40002, whilePrizesLast(15), thenNumberOrigin(storeDirect("@_popup")), layout("endless_sale_adv")),
        Row("endless_sale_universal", 40003, whilePrizesLast(15), thenNumberOrigin(storeDirect("@_popup")), layout("endless_sale_adv")),
        Row("endless_sale_thanksgiving", 40017, whilePrizesLast(15), thenNumberOrigin(storeDirect("@_popup")), layout("endless_sale_adv")),
        Row("endless_sale_christmas", 40021, whilePrizesLast(15), thenNumberOrigin(storeDirect("@_popup")), layout("endless_sale_adv")),
    };
    // clang-format on
}

const Family endlessSaleFamily(41, endlessSales);

} // namespace
} // namespace ActivityRows
