#pragma once

#include "src/Ports/Port.h"

/// Bucks, the tickets that pay for purchases.
namespace Ports::Tickets {

/// `from` tells the shop which feature has sent the player.
inline const Port<void(const std::string& from)> openWebShopWeb{};
/// The player is one of those to whom bucks are advertised.
inline const Port<bool()> isConversionTargetUser{};
inline const Port<bool(int64_t storeId, double price)> canUseForPayment{};

} // namespace Ports::Tickets
