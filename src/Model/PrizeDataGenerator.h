#pragma once

#include "engine/core/Value.h"

/// Turns a prize's `cash`, in dollars, into the coins that it is worth for this player. The server pays by
/// the same rule. Both conversions write `coins` into the prize and return it; a prize without `cash` stays
/// as it is.
namespace PrizeDataGenerator {

/// `context` is a multiplier, or a block that may hold one as `wt_multi`.
Value getCommonCoins(const Value& prize, const Value& context = {});
/// For what the store sells: with the player's VIP multiplier.
Value getStoreCoins(const Value& benefits);
/// The coins that the store gives for a price without any offer.
double getStoreOriginCoins(double price);

} // namespace PrizeDataGenerator
