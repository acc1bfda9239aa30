/*
 * Takes the purchase history and sale terms from the server's replies into plain fields. A login
 * overwrites nearly everything, while store news and verified purchases change only what their
 * reply carries, with the present value as the fallback.
 */
#include "src/Model/UserPurchases.h"

#include "engine/core/Clock.h"

#include <algorithm>
#include <cmath>

void UserPurchases::onLogin(const Value& reply)
{
    constexpr double kLongestSale = 30 * 86400, kHighestPrice = 100;

    // Copied deeply, so that later changes to the list do not reach the reply.
    saleRatio =
        reply["sale_ratio"].isTable() ? reply["sale_ratio"].deepCopy() : Value::list({30, 0, 0, 0, 0, 0, 20});
    sale_history =
        reply["sale_history"].isTable() ? reply["sale_history"].deepCopy() : Value::list({0, 0, 0});
    saleExpireTime = reply["sale_expire_time"].toNumber();
    // The field is a duration, and one above 2,592,000 seconds counts as no sale: 3600 stays,
    // 2,600,000 becomes 0.
    if (saleExpireTime > kLongestSale) saleExpireTime = 0;
    saleStartTime = std::floor(Clock::wall());

    last_purchase = reply["last_purchase"].toNumber();
    // The cap never goes below the last purchase, which must therefore be read first. A maximum of
    // 250 with a last purchase of 20 gives 100, with a last purchase of 150 it gives 150.
    max_purchase = std::max(std::min(reply["max_purchase"].toNumber(), kHighestPrice), last_purchase);
    // The time inside store_info wins; the one at the top level is the fallback.
    last_purchase_time =
        reply.at("store_info.last_purchase_time").toNumber(reply["last_purchase_time"].toNumber());
    total_purchase = reply.at("store_info.purchase_count").toNumber();
    user_total_purchase = reply["total_purchase"].toNumber();
    first_store_buy = reply["first_store_buy"].toNumber();
    rTag = reply["rtag"].toNumber(rTag);
}

void UserPurchases::onStore(const Value& store_info)
{
    total_purchase = store_info["purchase_count"].toNumber(total_purchase);
}

void UserPurchases::onVerified(const Value& reply)
{
    first_store_buy = reply["first_store_buy"].toNumber(first_store_buy);
    if (reply["last_purchase"].exists()) {
        last_purchase = reply["last_purchase"].toNumber();
        max_purchase = std::max(max_purchase, last_purchase);
        // Turned into 1 below, the mark of a purchase in this session. A reply without
        // last_purchase leaves an earlier positive time alone.
        last_purchase_time = 0;
    }
    if (last_purchase_time <= 0) last_purchase_time = 1;
    if (first_store_buy != 0) storeFirstPurchaseRatio = 0;
    rTag = reply["rtag"].toNumber(rTag);
}
