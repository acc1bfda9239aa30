#pragma once

#include "src/Ports/Port.h"

/// The player model.
namespace Ports::Player {

/// The player's fields of an error report; null before the first login.
inline const Port<Value()> errorFields{};

} // namespace Ports::Player
