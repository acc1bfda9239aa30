#pragma once

#include "src/Ports/Port.h"

/// The web store's cashback.
namespace Ports::Cashback {

inline const Port<bool()> isAvailable{};

} // namespace Ports::Cashback
