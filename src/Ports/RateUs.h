#pragma once

#include "src/Ports/Port.h"

/// The dialog that asks the player for a rating.
namespace Ports::RateUs {

inline const Port<bool()> isCanShowRateUs{};
/// Returns whether the dialog opens.
inline const Port<bool(const Value& data, const Once<>& next)> popup_rate_us{};

} // namespace Ports::RateUs
