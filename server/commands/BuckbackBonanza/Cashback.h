#pragma once

#include "server/Command.h"

/// The web store's cashback.
namespace Cashback {

/// For each payment in the web store, in dollars. Today's highest counts, while the promotion runs.
void onWebPayment(Call& call, double price);

} // namespace Cashback
