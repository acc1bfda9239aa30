#pragma once

#include "src/Ports/Port.h"

/// The chest that a huge win brings.
namespace Ports::FortuneChest {

/// Shows the chest that waits, and returns whether there is one.
inline const Port<bool(const Once<>& next)> showWaitingChest{};

} // namespace Ports::FortuneChest
