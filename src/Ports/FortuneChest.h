#pragma once

#include "src/Ports/Port.h"

/// The chest that a huge win brings.
namespace Ports::FortuneChest {

/// Shows the chest that waits, and returns whether there is one.
inline const Port<bool(const Once<>& next)> showWaitingChest{};
/// For a tap: opens the chest that waits, or tells how one is won.
inline const Port<void()> openChest{};

} // namespace Ports::FortuneChest
