#pragma once

#include "src/Ports/Port.h"

/// The screen that lists the running events.
namespace Ports::EventsCenter {

inline const Port<void()> openCenter{};

} // namespace Ports::EventsCenter
