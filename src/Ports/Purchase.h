#pragma once

#include "src/Ports/Port.h"

/// Purchases.
namespace Ports::Purchase {

inline const Port<void()> restorePurchase{};
/// The player has left for the web store.
inline const Port<bool()> getOpenBonusCenterFlag{};
inline const Port<void()> bonusCenterCheck{};
/// The rewards of a purchase are being shown.
inline const Port<bool()> isProcessingSuccess{};
inline const Port<void(const Once<>& next)> afterSuccess{};
/// The bonus center wants its free, or its paid, advert shown.
inline const Port<bool()> isTriggerShow{};
inline const Port<bool()> isTriggerPaidShow{};

} // namespace Ports::Purchase
