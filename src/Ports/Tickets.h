#pragma once

#include "src/Ports/Port.h"

/// Bucks, the tickets that pay for purchases.
namespace Ports::Tickets {

inline const Port<void()> openWebShopWeb{};

} // namespace Ports::Tickets
