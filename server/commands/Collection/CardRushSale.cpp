// The album's sale: three offers of card packs, each of which sells once in a run.

#include "server/EventRules.h"
#include "server/Product.h"

namespace {

constexpr int kCardRushSale = 40012;

std::vector<Offer> unsoldRushOffers(const Value& state)
{
    // Pairs of tier and count, as the grant `card_pack` takes them: packs(4, 1) gives [[1, 4], [2,
    // 1]], four normal packs and one golden.
    auto packs = [](int normal, int golden) {
        return Value::list({Value::list({1, normal}), Value::list({2, golden})});
    };
    std::vector<Offer> offers = {
        coinOffer(1, 2.99, 4 / 3.0, {{"card_pack", packs(4, 1)}}),
        coinOffer(2, 5.99, 4 / 3.0, {{"card_pack", packs(8, 3)}}),
        coinOffer(3, 11.99, 4 / 3.0, {{"card_pack", packs(15, 6)}, {"wild_card", 1}}),
    };
    // An offer's index is also its place in `purchase_flag`, so a new offer needs a further flag.
    std::erase_if(offers, [&](const Offer& offer) { return state["purchase_flag"][offer.index] != 0; });
    return offers;
}

// Declared ahead because the product's purchase listener calls it, while its body needs the
// product to describe the offers.
void listRushOffers(const Value& state);

const Product cardRushSale("card_rush_sale", kCardRushSale,
                           {[](Call& call) { return unsoldRushOffers(call.activity(kCardRushSale)); },
                            [](Call& call, Order& order, const Value&) {
                                Value state = call.activity(kCardRushSale);
                                // The flag must be set before the list is rebuilt, or the offer
                                // just sold would be listed again.
                                state["purchase_flag"].set(order.offer.index, 1);
                                listRushOffers(state);
                            }});

void listRushOffers(const Value& state)
{
    Value products = Value::table();
    for (const Offer& offer : unsoldRushOffers(state)) products.add(cardRushSale.describe(offer));
    state.set("product_info", products);
}

// A run begins with one zero for each of the three offers. The price rule rebuilds the list from
// the flags, so sold offers stay out of it.
const EventRules cardRushSaleRules(kCardRushSale,
                                   {.begin =
                                        [](Call&, const Value& state) {
                                            state.set("purchase_flag", Value::list({0, 0, 0}));
                                        },
                                    .price = [](Call&, const Value& state) { listRushOffers(state); }});

} // namespace
