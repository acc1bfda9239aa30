#pragma once

#include "src/Ports/Port.h"

/// The player's VIP record.
namespace Ports::VIP {

inline const Port<bool()> isHighLimitEnabled{};
/// Announces a boost that has run out. Returns whether it showed something.
inline const Port<bool(const Once<>& next)> checkVipBoostEnd{};

} // namespace Ports::VIP
