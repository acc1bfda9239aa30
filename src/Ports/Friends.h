#pragma once

#include "src/Ports/Port.h"

/// The player's friends.
namespace Ports::Friends {

inline const Port<void()> openFriends{};

} // namespace Ports::Friends
