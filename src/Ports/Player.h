#pragma once

#include "src/Ports/Port.h"

/// The player model.
namespace Ports::Player {

/// What an error report says about the player; nothing before the first login.
inline const Port<Value()> errorFields{};

} // namespace Ports::Player
