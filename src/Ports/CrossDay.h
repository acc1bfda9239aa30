#pragma once

#include "src/Ports/Port.h"

/// The change of the server's day.
namespace Ports::CrossDay {

/// The day has changed during a spin or feature, and the game has not been told yet.
inline const Port<bool()> hasPending{};
inline const Port<void(const Once<>& next)> tryFlushPending{};
inline const Port<void(double delay, bool withEvent)> startEndToday{};
inline const Port<void()> cancelEndToday{};

} // namespace Ports::CrossDay
