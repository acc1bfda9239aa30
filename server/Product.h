#pragma once

#include "server/Command.h"

#include <optional>

/// One thing that a player can buy now.
struct Offer {
    int index = 1;  // tells the offers of a product apart: 0 to 99
    double price;   // in US dollars, one of STORE_ITEMS::kCents
    Value benefits; // a reward descriptor, paid by "collect_store"; may be empty
};

/// The coins of a plain pack of this price, in dollars of prizes. The dearer a pack, the more it has for each
/// dollar. All that is sold for money is measured by it, so that it stays worth its price.
constexpr double packCash(double price)
{
    int dollars = static_cast<int>(price) + 1; // prices end in .99
    return dollars * (price < 4    ? 2.5
                      : price < 9  ? 3
                      : price < 19 ? 3.5
                      : price < 49 ? 4
                      : price < 99 ? 5
                                   : 6.25);
}

/// An offer with so many times the coins of a plain pack of its price, and these benefits on top.
Offer coinOffer(int index, double price, double packs = 1, const Value& more = {});

/// A purchase that has been paid.
struct Order {
    enum class Payment { Store, Link, WebShop, Bucks };

    std::string id, type;
    Offer offer;
    Payment payment = Payment::Store;
    bool isFirst = false; // of this player
    Value request;        // what the client added: `coupon_id`, `pay_tag`, its `optArgs`; not to be trusted
    /// Set by `verified` when the player has what he bought, also if the event ends before the collect.
    bool isDelivered = false;

    bool isPaidOnTheWeb() const { return payment == Payment::Link || payment == Payment::WebShop; }
};

/// How a feature sells for money: one line beside its commands.
///
///     std::vector<Offer> raffleOffers(Call& call)
///     {
///         Value state = call.activity(kRaffle);
///         if (!state || state["purchased"] == 1) return {};
///         return {coinOffer(1, 4.99, 1, {{"chips", 50}})};
///     }
///     const Product rafflePack("raffle_pack", kRaffle, {raffleOffers, [](Call& call, Order&, const Value&) {
///                                  call.activity(kRaffle).set("purchased", 1);
///                              }});
///
/// The feature tells the client `rafflePack.list(call)` in a block of its own. Whichever way the player pays,
/// each hook runs once for a purchase. An offer whose event ends before its payment arrives, or before it is
/// collected, runs no further hook, and pays all but what only the event could have used. Unless `verified`
/// has delivered it, its coins are then at least the price's worth.
class Product {
public:
    struct Hooks {
        /// What this player can buy now. An offer that is not listed is refused.
        std::function<std::vector<Offer>(Call& call)> offers;
        /// The payment is verified: marks the offer as bought, or unlocks it. It may change the order's
        /// benefits, and add to the verification reply, but not grant.
        std::function<void(Call& call, Order& order, const Value& reply)> verified = nullptr;
        /// The benefits have been granted: adds the feature's block to the reply of "collect_store".
        std::function<void(Call& call, const Order& order, const Value& reply)> collected = nullptr;
    };

    /// Hears every verified purchase, after the product's own hook: `const Product::Listener cashback(note);`
    struct Listener {
        using Hear = void (*)(Call& call, Order& order, const Value& reply);
        Listener(Hear hear);
    };

    /// `type` is that of the replies. `number` is the id of the event that sells it, whose state then goes
    /// out with both replies; for other products, one from 1 to 98 that no other has. `items` are the ids of
    /// the offers 1, 2 and so on, where they don't follow from the number.
    Product(const char* type, int number, Hooks hooks, std::vector<int64_t> items = {});

    /// The offers for the client, each {item_id, index, price, benefits}. The benefits also have
    /// `payment_link_coins`, the bonus in dollars for paying on the web.
    Value list(Call& call) const;
    Value describe(const Offer& offer) const;

    /// Null when no product has the item.
    static const Product* ofItem(int64_t item);
    /// The item's offer, when this player can buy it now.
    std::optional<Offer> offerOf(Call& call, int64_t item) const;
    static double webBonusOf(const Offer& offer);
    static void tellListeners(Call& call, Order& order, const Value& reply);

    const std::string type;
    const int number;
    const Hooks hooks;

private:
    int64_t itemOf(const Offer& offer) const;

    const std::vector<int64_t> items_;
};
