#pragma once

#include <cmath>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>

/// A product of the platforms' stores is this, followed by the item's suffix.
inline constexpr const char* PURCHASE_ITEM_PREFIX = "com.vexalumo.slots.";

/// What money buys, for client and server. The stores have one product for each price, so an item's id names
/// its price too: it is 10,000 x the number of its `Product` on the server, 100 x the index of the offer, and
/// the place of the price in kCents. The ids below 100 are plain coins.
namespace STORE_ITEMS {

/// Ids are stored with purchases, so a new price is added at the end.
inline constexpr int kCents[] = {99,   199,  299,  399,  499,  599,  699,  799,  899,  999,  1199, 1499,
                                 1999, 2499, 2999, 3999, 4999, 9999, 1299, 1599, 3499, 5999, 6999, 7999};
inline constexpr int kPrices = static_cast<int>(std::size(kCents));
/// Items that a store hands out for its loyalty points. They have products of their own.
inline constexpr int kFirstPlayPoints = 1450, kLastPlayPoints = 1459;
/// The higher bets of the lantern road (rules/FeatureRoad). They have ids of their own, but no products.
inline constexpr int kFirstRoadBet = 4000, kLastRoadBet = 4599;
/// What an offer sells that names no item of its own.
inline constexpr int kUnnamedOffer = 1510;
inline constexpr double kUnnamedOfferPrice = 4.99;

struct Item {
    std::string suffix;
    double price; // in US dollars

    std::string productId() const { return PURCHASE_ITEM_PREFIX + suffix; }
};

inline int64_t centsOf(double dollars)
{
    return std::llround(dollars * 100);
}

/// Throws for a price that the stores do not have.
inline int64_t idOf(int product, int index, double price)
{
    for (int place = 1; place <= kPrices; ++place)
        if (kCents[place - 1] == centsOf(price)) return product * int64_t{10'000} + index * 100 + place;
    throw std::logic_error("the stores have no product for $" + std::to_string(price));
}

inline std::optional<Item> find(int64_t id)
{
    if (id == kUnnamedOffer) id = idOf(0, 0, kUnnamedOfferPrice);
    if (id >= kFirstPlayPoints && id <= kLastPlayPoints)
        return Item{"points" + std::to_string(id), kCents[id - kFirstPlayPoints] / 100.0};
    int64_t place = id % 100;
    bool hasNoProduct = id >= 100 && id < 10'000 && (id < kFirstRoadBet || id > kLastRoadBet);
    if (place < 1 || place > kPrices || hasNoProduct) return std::nullopt;
    int cents = kCents[place - 1];
    return Item{(cents < 100 ? "0" : "") + std::to_string(cents), cents / 100.0};
}

/// 0 for an unknown item.
inline double priceOf(int64_t id)
{
    return find(id).value_or(Item{}).price;
}

/// Of the offer, among those of its product.
inline int indexOf(int64_t id)
{
    return static_cast<int>(id / 100 % 100);
}

/// Of the plain coins that are always on sale, the dearest first.
inline constexpr double kPlainCoinPrices[] = {99.99, 49.99, 19.99, 9.99, 4.99, 1.99};

/// A buck pays for a dollar.
inline double bucksFor(double price)
{
    return std::ceil(price);
}

/// The packs of bucks that the web shop sells, the cheapest first.
inline constexpr int kBucksProduct = 99;
inline constexpr double kBucksPackPrices[] = {4.99, 9.99, 19.99, 49.99, 99.99};

/// A tenth more than the price, in whole bucks.
inline double bucksInPack(double price)
{
    return std::floor(bucksFor(price) * 11 / 10);
}

} // namespace STORE_ITEMS
