#pragma once

#include "server/Command.h"

/// Payments on the web: a payment link for an item of the game, and the web shop's bucks.
namespace WebPayment {

/// Opens an order for the item, in place of an unpaid one. Returns its `payment_link_info`, or null when the
/// player may not pay so.
Value openOrder(Call& call, int64_t item);

} // namespace WebPayment
