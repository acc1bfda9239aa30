#pragma once

#include "platform/sdk/Receipt.h"
#include "server/Product.h"

/// A player's purchases, from the availability check to "collect_store". The record `purchases` has
/// `promised`, the offers that checks have allowed, by item; `held`, the orders that wait to be collected;
/// and `paid`, the ids of all orders.
namespace Orders {

enum Status { Refused = 1, Repeated = 2, Verified = 3 };

/// The part of the player's record with this name.
Value ledger(Call& call, const char* part);

/// Notes what the player was shown, which then holds for the payment.
void promise(Call& call, int64_t item, const Offer& offer);
bool isPromised(Call& call, int64_t item);

/// The request's `data`, when it is a true receipt of this player for a known item at its price.
std::optional<Receipt> readReceipt(Call& call);
/// An id for an order that no store has numbered.
std::string newId(Call& call);
/// Takes a payment, once for an order id, and returns the verification reply. An order that waits to be
/// collected gets its reply again, and one that has been collected the status Repeated.
Value accept(Call& call, const std::string& id, int64_t item, Order::Payment payment, const Value& request);

/// The block `disconnections`, whose `store` is the verification reply of the oldest order that waits.
Value disconnections(Call& call);
/// The block `payment_link_buy`: whether the player may pay on the web, and from which price on.
Value webTerms(Call& call);

} // namespace Orders
