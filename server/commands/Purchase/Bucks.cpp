/*
 * Sells store items for bucks and offers the packs that fill the balance. The price is taken here,
 * and Orders::accept then handles the order like one paid in money.
 */
#include "rules/Store/StoreItems.h"
#include "server/commands/Purchase/Orders.h"

namespace {

/// Each payment needs an availability check of its own, so a request that comes twice is charged once.
Value consumeUserBucks(Call& call)
{
    int64_t item = call.fields["item_id"].integer();
    const Product* product = Product::ofItem(item);
    // Orders::accept clears the promise, so the same request sent again ends here.
    if (!product || !Orders::isPromised(call, item) || !product->offerOf(call, item))
        return call.refuse("not_on_sale");
    double left = call.player().data["bucks"].number() - STORE_ITEMS::bucksFor(STORE_ITEMS::priceOf(item));
    if (left < 0) return call.refuse("no_bucks");
    // Rounding to cents keeps binary remainders from piling up: 5.00 less 4.99 leaves 0.00999...,
    // which is stored as 0.01.
    call.player().data.set("bucks", std::round(left * 100) / 100);
    Value reply = Orders::accept(call, Orders::newId(call), item, Order::Payment::Bucks,
                                 {{"coupon_id", call.fields["coupon_id"]}});
    reply.set("bucks", call.player().data["bucks"]);
    return reply;
}

std::vector<Offer> bucksOffers(Call&)
{
    std::vector<Offer> packs;
    for (double price : STORE_ITEMS::kBucksPackPrices)
        packs.push_back({1, price, {{"bucks", STORE_ITEMS::bucksInPack(price)}}});
    // Each pack has the index 1, so the price tells them apart.
    return packs;
}

const Product bucksPack("bucks", STORE_ITEMS::kBucksProduct, {bucksOffers});
const Command consumeUserBucksCommand("consume_user_bucks", consumeUserBucks);

} // namespace
