#pragma once

#include "src/Ports/Port.h"

/// Purchases, and what a player out of coins is offered.
namespace Ports::Purchase {

inline const Port<void()> restorePurchase{};
/// The player has left for the web store.
inline const Port<bool()> getOpenBonusCenterFlag{};
inline const Port<void()> bonusCenterCheck{};
inline const Port<void(double minBet)> outOfCoins{};

} // namespace Ports::Purchase
