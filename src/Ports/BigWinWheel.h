#pragma once

#include "src/Ports/Port.h"

/// The event "big_win_wheel".
namespace Ports::BigWinWheel {

/// Opens the wheel after a big win. Returns whether it opens.
inline const Port<bool(const Once<>& next)> onCheckFinish{};

} // namespace Ports::BigWinWheel
